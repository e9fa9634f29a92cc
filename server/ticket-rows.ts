import type { TextBlock } from '@/types/recognition'

/** What stands beside each other, from left to right. */
export interface Row {
  text: string
  /** What is printed as large as the largest of it, and how large that is. */
  large: string
  height: number
}

/** What is read wrongly again and again. */
const MENDS: [RegExp, string][] = [
  [/[1l|I]\s*MAX/gi, 'IMAX'],
  // The sign for yuan has many faces; "X2" and "*2" count tickets.
  [
    /(?<![\p{L}\d*]|\d\s)(?![X*]\s*\d+(?![\d.]))[￥兰半羊芊关圣圭土为闻平XYy#%*]{1,2}\s*(?=\d{1,4}(?:\.\d{1,2})?(?![\d.号厅排座年月日点]))/gu,
    '¥',
  ],
  [/(?<=\d)[^\s\d号楼A-Z](?=(?:IMAX|VIP|激光|杜比|巨幕)?厅)/g, '号'],
  [/[（(〈《<[【]\s*([^）〉》>)\]】]*店)\s*[）〉》>)\]】]/g, '（$1）'],
  [/(?<=\p{Script=Han})[.`'](?=\p{Script=Han})/gu, '·'],
  [/(?<=\d)\s*[：;；]\s*(?=\d\d(?!\d))/g, ':'],
]

const textOf = (blocks: TextBlock[]): string => {
  const text = blocks.map(({ words }) => words.trim()).join(' ')
  return MENDS.reduce((text, [wrong, right]) => text.replace(wrong, right), text).trim()
}

const LARGE = 0.75

function rowOf(blocks: TextBlock[]): Row {
  const sorted = [...blocks].sort((a, b) => a.location.left - b.location.left)
  const height = Math.max(...blocks.map(({ location }) => location.height))
  const large = sorted.filter(({ location }) => location.height >= LARGE * height)
  return { text: textOf(sorted), large: textOf(large), height }
}

export function rowsOf(blocks: TextBlock[]): Row[] {
  const rows: TextBlock[][] = []
  for (const block of [...blocks].sort((a, b) => a.location.top - b.location.top)) {
    const { top, height } = block.location
    const middle = top + height / 2
    const row = rows.find(([{ location: first }]) => {
      return middle > first.top && middle < first.top + first.height
    })
    if (row) row.push(block)
    else rows.push([block])
  }
  return rows.map(rowOf)
}
