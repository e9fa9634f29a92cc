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
