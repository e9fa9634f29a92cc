/** Each bracket with the form that opens downwards. */
const FORMS = new Map(
  [
    '[﹇',
    '［﹇',
    ']﹈',
    '］﹈',
    '(︵',
    '（︵',
    ')︶',
    '）︶',
    '{︷',
    '｛︷',
    '}︸',
    '｝︸',
    '【︻',
    '】︼',
    '《︽',
    '》︾',
    '〈︿',
    '〉﹀',
    '「﹁',
    '」﹂',
    '『﹃',
    '』﹄',
    '〔︹',
    '〕︺',
  ].map(([plain = '', vertical = '']) => [plain, vertical]),
)

/** The character as it stands in an upright column. */
export const verticalForm = (character: string): string => FORMS.get(character) ?? character

const TURNED_SIGNS: Record<string, string> = {
  '—': '︱',
  ー: '︱',
  '…': '︙',
  '“': '﹃',
  '”': '﹄',
  '，': '︐',
  '、': '︑',
  '。': '︒',
}

/** Dashes, quotes and stops of a column as they are printed downwards. */
export const turnSigns = (column: string): string =>
  Array.from(column, (sign) => TURNED_SIGNS[sign] ?? sign).join('')
