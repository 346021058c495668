export type DelimitedTable = {
  headers: string[]
  /** Each line by the names of the columns. Of two with the same name the later one counts. */
  rows: Record<string, string>[]
  /** The same lines as they stand there. */
  rawRows: string[][]
}

/** The sign that separates most in the first line. */
function detectDelimiter(text: string): string {
  const [line = ''] = text
    .replaceAll(/"[^"]*"/g, '')
    .trimStart()
    .split('\n', 1)
  const counts = [',', '\t', ';'].map((sign) => [line.split(sign).length, sign] as const)
  return counts.toSorted(([one], [other]) => other - one)[0]?.[1] ?? ','
}

function readCells(text: string, delimiter: string): string[][] {
  const table: string[][] = []
  const signs = new RegExp(`["\\r\\n${delimiter}]`, 'g')
  let row: string[] = []
  let cell = ''
  let at = 0
  let isQuoted = false
  const endCell = () => {
    row.push(cell)
    cell = ''
  }
  const endRow = () => {
    endCell()
    table.push(row)
    row = []
  }
  while (at < text.length) {
    if (isQuoted) {
      const end = text.indexOf('"', at)
      cell += text.slice(at, end === -1 ? undefined : end)
      if (end === -1) break
      isQuoted = text[end + 1] === '"'
      if (isQuoted) cell += '"'
      at = end + (isQuoted ? 2 : 1)
      continue
    }
    signs.lastIndex = at
    const end = signs.exec(text)?.index ?? text.length
    cell += text.slice(at, end)
    const sign = text[end]
    if (sign === '"') isQuoted = true
    else if (sign === '\n') endRow()
    else if (sign === delimiter) endCell()
    at = end + 1
  }
  if (cell !== '' || row.length > 0) endRow()
  return table
}

const isBlank = (row: string[]) => row.every((cell) => !cell.trim())

/** Reads what was copied from a table or saved as CSV or TSV. The first line names the columns. */
export function parseDelimitedText(text: string, delimiter?: string): DelimitedTable {
  const content = text.replace(/^\uFEFF/, '')
  const table = readCells(content, delimiter ?? detectDelimiter(content))
  while (table.length > 0 && isBlank(table.at(-1)!)) table.pop()
  const [first = [], ...rawRows] = table
  const headers = first.map((name) => name.trim())
  const rows = rawRows.map((row) => Object.fromEntries(headers.map((name, place) => [name, row[place]?.trim() ?? ''])))
  return { headers, rows, rawRows }
}
