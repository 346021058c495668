import { detectDelimiter } from '~/shared/records/parseDelimitedText'

/**
 * The rows of a CSV file with each cell exactly as it was written: a password may begin with a blank or an equals sign, which the
 * reader for other tables takes away.
 */
export function parseCsv(text: string): string[][] {
  const rows: string[][] = []
  let cells: string[] = []
  let cell = ''
  let isQuoted = false
  const delimiter = detectDelimiter(text)
  const endRow = () => {
    rows.push([...cells, cell])
    cells = []
    cell = ''
  }
  for (let at = text.startsWith('\uFEFF') ? 1 : 0; at < text.length; at++) {
    const sign = text.charAt(at)
    const isPair = sign === '\r' && text.charAt(at + 1) === '\n'
    if (isQuoted) {
      if (sign === '"' && text.charAt(at + 1) !== '"') {
        isQuoted = false
        continue
      }
      // Of two quotes, or of both signs that end a line, the second one counts.
      if (sign === '"' || isPair) at++
      cell += text.charAt(at)
    } else if (sign === '"') isQuoted = true
    else if (sign === delimiter) {
      cells.push(cell)
      cell = ''
    } else if (sign === '\n' || sign === '\r') {
      if (isPair) at++
      endRow()
    } else cell += sign
  }
  if (cell || cells.length > 0) endRow()
  return rows.filter((row) => row.some((one) => one.trim()))
}
