import {
  boundsOf,
  type CellRange,
  columnIndex,
  columnLetters,
  isInGrid,
  MAX_COLS,
  MAX_ROWS,
  type CellPosition,
} from '~/modules/sheets/model/address'
import { readTokens, type Token } from './tokens'

/** A cell as a formula names it. What stands behind a "$" stays when the formula goes elsewhere. */
export type Reference = CellPosition & { isRowFixed: boolean; isColFixed: boolean }

export function readReference(text: string): Reference {
  const [, colSign, letters = 'A', rowSign, number] = /^(\$?)([A-Za-z]+)(\$?)(\d+)$/.exec(text) ?? []
  return {
    row: Number(number) - 1,
    col: columnIndex(letters.toUpperCase()),
    isRowFixed: Boolean(rowSign),
    isColFixed: Boolean(colSign),
  }
}

export const writeReference = ({ row, col, isRowFixed, isColFixed }: Reference): string =>
  `${isColFixed ? '$' : ''}${columnLetters(col)}${isRowFixed ? '$' : ''}${row + 1}`

/** The formula as it reads in another cell, so many rows and columns away: as after copying or filling. */
export function shiftFormulaReferences(formula: string, rowOffset: number, colOffset: number): string {
  if (!formula.startsWith('=')) return formula
  const moved = readTokens(formula).map(({ kind, text }) => {
    if (kind === 'lines') return shiftLines(text, rowOffset, colOffset)
    if (kind !== 'cell') return text
    const found = readReference(text)
    return writeReference({
      ...found,
      row: found.isRowFixed ? found.row : Math.max(0, found.row + rowOffset),
      col: found.isColFixed ? found.col : Math.max(0, found.col + colOffset),
    })
  })
  return `=${moved.join('')}`
}

/** Cells that a formula names, so many rows and columns away: also those with a "$", as they have moved themselves. */
export const moveReferences = (text: string, down: number, across: number): string =>
  readTokens(`=${text}`)
    .map(({ kind, text: written }) => {
      if (kind === 'lines') return shiftLines(written, down, across, true)
      if (kind !== 'cell') return written
      const found = readReference(written)
      return writeReference({ ...found, row: found.row + down, col: found.col + across })
    })
    .join('')

const shiftLines = (text: string, rowOffset: number, colOffset: number, isFixedMoved = false): string =>
  text
    .split(':')
    .map((end) => {
      const [, sign = '', line = ''] = /^(\$?)(.*)$/.exec(end.toUpperCase()) ?? []
      if (sign && !isFixedMoved) return sign + line
      if (/\d/.test(line)) return sign + Math.max(1, Number(line) + rowOffset)
      return sign + columnLetters(Math.max(0, columnIndex(line) + colOffset))
    })
    .join(':')

export type FormulaReference = {
  /** With its sheet and all signs. */
  text: string
  /** In the whole formula. */
  start: number
  end: number
  range: CellRange
  /** The name before "!", as it is written. */
  sheet?: string
  /** The same cells have the same colour. */
  colorIndex: number
}

/** How many colours tell references apart. */
export const referenceColors = 6

const endOf = (token: Token) => token.start + token.text.length

function linesOf(text: string): CellRange {
  const ends = text.replaceAll('$', '').toUpperCase().split(':')
  const places = ends.map((end) => (/\d/.test(end) ? Number(end) - 1 : columnIndex(end)))
  const [first = 0, last = 0] = places
  return /\d/.test(text)
    ? { start: { row: first, col: 0 }, end: { row: last, col: MAX_COLS - 1 } }
    : { start: { row: 0, col: first }, end: { row: MAX_ROWS - 1, col: last } }
}

/** All cells and ranges that a formula names, to be coloured while somebody types it. */
export function findFormulaReferences(formula: string, hasDecimalComma = false): FormulaReference[] {
  if (!formula.startsWith('=')) return []
  const tokens = readTokens(formula, hasDecimalComma)
  const found: FormulaReference[] = []
  const slots = new Map<string, number>()
  for (let at = 0; at < tokens.length; at++) {
    const token = tokens[at]
    if (token?.kind !== 'cell' && token?.kind !== 'lines') continue
    const before = tokens[at - 1]
    const sheet = before?.kind === 'sheet' ? before : undefined
    const [colon, other] = [tokens[at + 1], tokens[at + 2]]
    const hasSecond = token.kind === 'cell' && colon?.text === ':' && other?.kind === 'cell'
    const last = hasSecond ? other : token
    if (hasSecond) at += 2
    const range =
      token.kind === 'lines' ? linesOf(token.text) : { start: readReference(token.text), end: readReference(last.text) }
    if (!isInGrid(range.start) || !isInGrid(range.end)) continue
    const { startRow, startCol, endRow, endCol } = boundsOf(range)
    const key = [sheet?.text.toLowerCase(), startRow, startCol, endRow, endCol].join()
    const slot = slots.get(key) ?? slots.size
    slots.set(key, slot)
    const start = (sheet ?? token).start
    found.push({
      text: formula.slice(start, endOf(last)),
      start,
      end: endOf(last),
      range: { start: { row: range.start.row, col: range.start.col }, end: { row: range.end.row, col: range.end.col } },
      ...(sheet && { sheet: sheetNameOf(sheet.text) }),
      colorIndex: slot % referenceColors,
    })
  }
  return found
}

/** The name of a sheet out of "Prices!" or "'Autumn prices'!". */
export const sheetNameOf = (prefix: string): string => {
  const name = prefix.slice(0, -1)
  return name.startsWith("'") ? name.slice(1, -1).replaceAll("''", "'") : name
}

export const sheetPrefix = (name: string): string =>
  /^[\p{L}_][\p{L}\p{N}_]*$/u.test(name) ? `${name}!` : `'${name.replaceAll("'", "''")}'!`
