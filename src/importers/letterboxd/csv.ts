/** The records of a CSV text, one after the other; empty lines are none. */
function* readCsv(text: string): Generator<string[]> {
  const ends = /[,\r\n]/g
  let at = text.startsWith('\ufeff') ? 1 : 0
  let field = ''
  let record: string[] = []
  while (at < text.length) {
    if (!field && text[at] === '"') {
      at += 1
      for (let open = true; open; ) {
        const quote = text.indexOf('"', at)
        const end = quote < 0 ? text.length : quote
        // A doubled quote is one quote of the text and leaves the field open: "a""b" gives a"b.
        // With no closing quote the field runs to the end.
        open = text[end + 1] === '"'
        field += text.slice(at, end) + (open ? '"' : '')
        at = end + (open ? 2 : 1)
      }
    }
    ends.lastIndex = at
    const end = ends.exec(text)?.index ?? text.length
    field += text.slice(at, end)
    at = end + 1
    if (end === text.length) break
    record.push(field)
    field = ''
    if (text[end] === ',') continue
    if (text[end] === '\r' && text[at] === '\n') at += 1
    // A line of nothing but commas and blanks is dropped as well.
    if (record.some((one) => one.trim())) yield record
    record = []
  }
  // Text without a final line break still holds its last field here; after a final break both are
  // empty.
  if (field || record.length > 0) record.push(field)
  if (record.some((one) => one.trim())) yield record
}

/** The field of a row by the name of its column; empty without one. */
export type CsvRow = (column: string) => string

/**
 * The first record that is not blank names the columns; of two with one name, the last counts.
 */
export function* readCsvRows(text: string): Generator<CsvRow> {
  let columns: Map<string, number> | undefined
  for (const record of readCsv(text)) {
    if (columns) {
      const places = columns
      yield (column) => record[places.get(column) ?? -1] ?? ''
    } else {
      columns = new Map(record.map((name, place) => [name.trim(), place]))
    }
  }
}
