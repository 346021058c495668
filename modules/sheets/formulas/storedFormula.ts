import { columnIndex, columnLetters, isInGrid } from '~/modules/sheets/model/address'
import { areaBetween, linesBetween, nameOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { Workbook } from '~/modules/sheets/model/workbook'
import { functionNamed } from './functions/namesElsewhere'
import { type Reference, readReference, sheetNameOf, sheetPrefix, writeReference } from './references'
import { inLists, readTokens, type Token } from './tokens'

type Books = Pick<Workbook, 'sheets' | 'byName'>

const idPrefix = ({ id }: OpenSheet) => `[${id}]!`

const plain = (reference: Reference) => writeReference({ ...reference, isRowFixed: false, isColFixed: false })

const isCalled = (tokens: Token[], at: number) =>
  (tokens[at + 1]?.kind === 'space' ? tokens[at + 2] : tokens[at + 1])?.text === '('

/** Both ends of "A:C" or "$2:5" with other numbers; without any, nothing is left of them. */
function moveLines(
  text: string,
  move: (ends: [number, number], isRow: boolean) => [number, number] | undefined,
): string {
  const isRow = /\d/.test(text)
  const ends = text.toUpperCase().split(':')
  const [first = 0, last = 0] = ends.map((end) => {
    const name = end.replace('$', '')
    return isRow ? Number(name) - 1 : columnIndex(name)
  })
  const moved = move([first, last], isRow)
  if (!moved) return '#REF!'
  return moved
    .map((place, at) => (ends[at]?.startsWith('$') ? '$' : '') + (isRow ? place + 1 : columnLetters(place)))
    .join(':')
}

/** Whether a cell is the end of a range over several rows, which stays where it is when they are sorted. */
function isEndOfRange(tokens: Token[], at: number, { row }: Reference): boolean {
  const other =
    tokens[at + 1]?.text === ':' ? tokens[at + 2] : tokens[at - 1]?.text === ':' ? tokens[at - 2] : undefined
  return other?.kind === 'cell' && readReference(other.text).row !== row
}

/**
 * A formula as it is stored: its cells and sheets have their own numbers there, so that it stays as it is while rows and columns
 * come and go and sheets get other names.
 */
export function toStoredFormula(shown: string, home: OpenSheet, books: Books, hasDecimalComma = false): string {
  if (!shown.startsWith('=')) return shown
  const tokens = readTokens(shown, hasDecimalComma)
  const isListed = inLists(tokens)
  let sheet: OpenSheet | undefined = home
  const written = tokens.map((token, at) => {
    const { kind, text } = token
    if (kind === 'sheet') {
      sheet = books.byName(sheetNameOf(text))
      return sheet ? idPrefix(sheet) : text
    }
    const target = sheet
    // The second cell of a range lies in the sheet of the first.
    if (!(kind === 'cell' && tokens[at + 1]?.text === ':') && text !== ':') sheet = home
    if (kind === 'number') return hasDecimalComma ? text.replace(',', '.') : text
    if (text === ';' && !isListed[at]) return ','
    if (text === '\\') return ','
    if (kind === 'name') return isCalled(tokens, at) ? functionNamed(text) : text
    if (!target) return text
    if (kind === 'lines')
      return moveLines(text, ([first, last], isRow) => {
        const { idAt, slotAt } = isRow ? target.rows : target.cols
        return first === last ? [idAt(first), idAt(last)] : [slotAt(first), slotAt(last)]
      })
    if (kind !== 'cell') return text
    const found = readReference(text)
    if (!isInGrid(found)) return text
    const rowAt = isEndOfRange(tokens, at, found) ? target.rows.slotAt : target.rows.idAt
    return writeReference({ ...found, row: rowAt(found.row), col: target.cols.idAt(found.col) })
  })
  return `=${written.join('')}`
}

/** The signs of a cell with its place of today. */
const atPlace = (stored: Reference, row: number, col: number) => writeReference({ ...stored, row, col })

function showRange(first: Reference, last: Reference, sheet: OpenSheet): string {
  const area = areaBetween(sheet, plain(first), plain(last))
  if (area) return `${atPlace(first, area.startRow, area.startCol)}:${atPlace(last, area.endRow, area.endCol)}`
  // Somebody began at the lower end.
  const turned = areaBetween(sheet, plain(last), plain(first))
  return turned
    ? `${atPlace(first, turned.endRow, turned.endCol)}:${atPlace(last, turned.startRow, turned.startCol)}`
    : '#REF!'
}

function showCell(stored: Reference, { rows, cols }: OpenSheet): string {
  const [row, col] = [rows.indexOf(stored.row), cols.indexOf(stored.col)]
  return row === -1 || col === -1 ? '#REF!' : atPlace(stored, row, col)
}

/** The formula as a person reads it. */
export function toShownFormula(stored: string, home: OpenSheet, books: Books, hasDecimalComma = false): string {
  if (!stored.startsWith('=')) return stored
  const isPlain = home.rows.places.size === 0 && home.cols.places.size === 0 && !stored.includes('!')
  if (isPlain && !hasDecimalComma) return stored
  const tokens = readTokens(stored)
  const isListed = inLists(tokens)
  let written = '='
  let sheet: OpenSheet | undefined = home
  for (let at = 0; at < tokens.length; at++) {
    const token = tokens[at] as Token
    const { kind, text } = token
    if (kind === 'sheet') {
      const id = /^\[(.+)\]!$/.exec(text)?.[1]
      sheet = id === undefined ? books.byName(sheetNameOf(text)) : books.sheets.get(id)
      if (id !== undefined && !sheet?.settings.has('name')) {
        written += '#REF!'
        at += tokens[at + 2]?.text === ':' ? 3 : 1
        sheet = home
      } else written += id === undefined ? text : sheetPrefix(nameOf(sheet ?? home))
      continue
    }
    const target: OpenSheet | undefined = sheet
    sheet = home
    const last = tokens[at + 1]?.text === ':' && tokens[at + 2]?.kind === 'cell' ? tokens[at + 2] : undefined
    if (kind === 'number' && hasDecimalComma) written += text.replace('.', ',')
    else if (text === ',' && hasDecimalComma) written += isListed[at] ? '\\' : ';'
    else if (kind === 'cell' && target && last) {
      written += showRange(readReference(text), readReference(last.text), target)
      at += 2
    } else if (kind === 'cell' && target) written += showCell(readReference(text), target)
    else if (kind === 'lines' && target)
      written += moveLines(text, ([first, last], isRow) => {
        const axis = isRow ? target.rows : target.cols
        // Somebody may have begun at the other end.
        const [start, end] = linesBetween(axis, last, first) ?? []
        return linesBetween(axis, first, last) ?? (start === undefined || end === undefined ? undefined : [end, start])
      })
    else written += text
  }
  return written
}
