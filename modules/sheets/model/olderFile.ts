import { isInGrid, parseCellKey } from './address'
import { packed } from './packedCells'
import type { CellsByName, PackedCell, PackedRow, Sheet } from './sheet'
import type { Design } from '~/shared/drawing/stored/design'

const named = '"cells":{'
/** In characters. Smaller ones are read before anybody notices. */
const large = 1_000_000
const atOnce = 200_000

/** Whether a stored workbook holds its cells by their names, and so many that the page would stand still while it reads them. */
export const isLargeAndOlder = (text: string): boolean => text.length > large && text.includes(named)

/** Where the text ends that begins there. */
function endOfText(text: string, start: number): number {
  for (let end = text.indexOf('"', start + 1); end !== -1; end = text.indexOf('"', end + 1)) {
    let slashes = 0
    while (text[end - 1 - slashes] === '\\') slashes++
    if (slashes % 2 === 0) return end
  }
  return text.length
}

/** The places between members of an object, `step` characters apart or more, and at last its end. */
function* cutObject(text: string, start: number, step: number): Generator<number> {
  let depth = 0
  let last = start
  for (let at = start; at < text.length; at++) {
    const sign = text[at]
    if (sign === '"') at = endOfText(text, at)
    else if (sign === '{' || sign === '[') depth++
    else if (sign === '}' || sign === ']') {
      depth--
      if (depth === 0) return yield at
    } else if (sign === ',' && depth === 1 && at - last > step) yield (last = at)
  }
  throw new SyntaxError('The file breaks off')
}

function addCells(rows: Map<number, PackedCell[]>, cells: CellsByName): void {
  for (const name in cells) {
    const [place, cell] = [parseCellKey(name), cells[name]]
    if (!place || !cell || !isInGrid(place)) continue
    let row = rows.get(place.row)
    if (!row) rows.set(place.row, (row = []))
    while (row.length < place.col) row.push(null)
    row[place.col] = packed(cell)
  }
}

/**
 * Reads a project with such a workbook a piece at a time, and gives its content the form of today: the cells row by row. Says how
 * far it is, from 0 to 1.
 */
export function* readOlder(text: string, step = atOnce): Generator<number, Design> {
  const found: PackedRow[][] = []
  const rest: string[] = []
  let read = 0
  for (let at = text.indexOf(named); at !== -1; at = text.indexOf(named, read)) {
    const start = at + named.length - 1
    const rows = new Map<number, PackedCell[]>()
    rest.push(text.slice(read, start), '[]')
    read = start + 1
    for (const cut of cutObject(text, start, step)) {
      addCells(rows, JSON.parse(`{${text.slice(read, cut)}}`))
      read = cut + 1
      yield read / text.length
    }
    found.push([...rows].toSorted(([one], [other]) => one - other))
  }
  const project = JSON.parse(rest.join('') + text.slice(read))
  const { sheets, ...book }: { sheets?: Sheet[] } = project.content ?? {}
  // Where something else has cells, too, all of it is read as it stands.
  if (sheets?.length !== found.length || !sheets.every(({ cells }) => Array.isArray(cells))) return JSON.parse(text)
  const sheetsByRow = sheets.map((sheet, at): Sheet => ({ ...sheet, cells: found[at] ?? [] }))
  return { ...project, content: { ...book, sheetsByRow } }
}
