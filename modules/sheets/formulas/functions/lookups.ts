import { readCriterion } from '~/modules/sheets/formulas/criteria'
import { FormulaError, NA, REF, VALUE } from '~/modules/sheets/formulas/errors'
import {
  type Area,
  type Argument,
  compare,
  isArea,
  isTrue,
  toNumber,
  type Value,
} from '~/modules/sheets/formulas/values'
import { single } from './conditions'
import { define, type Functions } from './definition'

const valueAt = ({ cols, values }: Area, row: number, col: number): Value => values[row * cols + col] ?? null
export const areaOf = (value: Argument | undefined): Area =>
  isArea(value) ? value : { rows: 1, cols: 1, values: [value ?? null] }

export function part(area: Area, row: number, col: number, rows: number, cols: number): Area {
  const values: Value[] = []
  for (let r = row; r < row + rows; r++) for (let c = col; c < col + cols; c++) values.push(valueAt(area, r, c))
  return { rows, cols, values }
}

function exactly(values: Value[], wanted: Value): number {
  if (typeof wanted === 'string' && /[*?]/.test(wanted)) {
    const holds = readCriterion(wanted)
    return values.findIndex((value) => typeof value === 'string' && holds(value))
  }
  return values.findIndex((value) => value !== null && typeof value === typeof wanted && compare(value, wanted) === 0)
}

/** The last one of its kind that is not larger, in a list that goes upwards. */
function nearestBelow(values: Value[], wanted: Value): number {
  let [low, high] = [0, values.length]
  while (low < high) {
    const middle = (low + high) >> 1
    const value = values[middle] ?? null
    if (value !== null && compare(value, wanted) <= 0) low = middle + 1
    else high = middle
  }
  let found = low - 1
  while (found >= 0 && typeof values[found] !== typeof wanted) found--
  return found
}

function match(values: Value[], wanted: Value, mode: number): number {
  if (mode === 0) return exactly(values, wanted)
  if (mode > 0) return nearestBelow(values, wanted)
  const after = values.findIndex((value) => value === null || compare(value, wanted) < 0)
  const above = values.slice(0, after === -1 ? undefined : after)
  return above.findLastIndex((value) => typeof value === typeof wanted)
}

/** With a way of 1 or -1 also the next larger or smaller one. From the end on the last one counts, such as the latest price. */
function placeIn(values: Value[], value: Value, way: Value, isFromEnd: boolean): number {
  const place = exactly(isFromEnd ? values.toReversed() : values, value)
  if (place !== -1) return isFromEnd ? values.length - 1 - place : place
  if (way !== 1 && way !== -1) return -1
  const near = values.map((other, at) => ({ at, far: other === null ? 0 : compare(other, value) * way }))
  const beyond = near.filter(({ far, at }) => far > 0 && typeof values[at] === typeof value)
  return beyond.toSorted((one, other) => compare(values[one.at] ?? null, values[other.at] ?? null) * way)[0]?.at ?? -1
}

/** Looks for a value in the first column, or in the first row, and gives what stands beside it. */
const lookUp = (parameters: string, isAcross: boolean) =>
  define(parameters, ['one', 'range', 'one'], ([wanted, table, index, sorted = true]) => {
    const [value, area, place] = [single(wanted), areaOf(table), toNumber(single(index))]
    const isSorted = isTrue(single(sorted))
    if (value instanceof FormulaError) return value
    if (typeof place !== 'number') return place
    if (isSorted instanceof FormulaError) return isSorted
    const { rows, cols } = area
    if (place < 1) return VALUE
    if (place > (isAcross ? rows : cols)) return REF
    const { values } = isAcross ? part(area, 0, 0, 1, cols) : part(area, 0, 0, rows, 1)
    const found = match(values, value, isSorted ? 1 : 0)
    if (found === -1) return NA
    return isAcross ? valueAt(area, Math.trunc(place) - 1, found) : valueAt(area, found, Math.trunc(place) - 1)
  })

/** Where a range lies, row by row or column by column; without one, where the formula itself does. */
const placesOf = (line: 'row' | 'col', sizeOf: (area: Area) => [rows: number, cols: number]) =>
  define(
    '[cell]',
    ['range'],
    ([range], home) => {
      if (range === undefined) return home[line] + 1
      const start = isArea(range) ? (line === 'row' ? range.startRow : range.startCol) : undefined
      if (!isArea(range) || start === undefined) return range instanceof FormulaError ? range : VALUE
      const [rows, cols] = sizeOf(range)
      return { rows, cols, values: Array.from({ length: rows * cols }, (_, at) => start + at + 1) }
    },
    { isPlaced: true },
  )

export const lookups: Functions = {
  VLOOKUP: lookUp('value, range, column, [is sorted]', false),
  HLOOKUP: lookUp('value, range, row, [is sorted]', true),
  LOOKUP: define('value, search range, [result range]', ['one', 'range'], ([wanted, search, results]) => {
    const [value, area] = [single(wanted) ?? 0, areaOf(search)]
    if (value instanceof FormulaError) return value
    const { rows, cols } = area
    const isAcross = cols > rows
    const line = isAcross ? part(area, 0, 0, 1, cols) : part(area, 0, 0, rows, 1)
    // Errors and other kinds of values are passed over: "LOOKUP(2,1/(A1:A9<>""),B1:B9)" finds the last one that is filled.
    const places = Array.from(line.values.keys()).filter((at) => typeof line.values[at] === typeof value)
    const known = places.map((at) => line.values[at] ?? null)
    const found = places[nearestBelow(known, value)]
    if (found === undefined) return NA
    if (results !== undefined) return areaOf(results).values[found] ?? REF
    return isAcross ? valueAt(area, rows - 1, found) : valueAt(area, found, cols - 1)
  }),
  XLOOKUP: define(
    'value, search range, result range, [if missing], [mode], [direction]',
    ['one', 'range', 'range', 'one'],
    ([wanted, search, results, missing, mode, direction]) => {
      const value = single(wanted)
      if (value instanceof FormulaError) return value
      const [{ values }, area, way] = [areaOf(search), areaOf(results), toNumber(single(mode))]
      const found = placeIn(values, value, way, toNumber(single(direction)) === -1)
      if (found === -1) return missing ?? NA
      if (area.rows === values.length) return part(area, found, 0, 1, area.cols)
      return area.cols === values.length ? part(area, 0, found, area.rows, 1) : VALUE
    },
  ),
  INDEX: define('range, row, [column]', ['range', 'one'], ([range, row = 0, col]) => {
    const area = areaOf(range)
    const [first, second] = [toNumber(single(row)), toNumber(single(col))]
    if (typeof first !== 'number') return first
    if (typeof second !== 'number') return second
    const isLine = col === undefined && area.rows === 1
    const [r, c] = isLine ? [1, first] : [first, second]
    if (r > area.rows || c > area.cols || r < 0 || c < 0) return REF
    if (r === 0 || (c === 0 && area.cols > 1))
      return part(area, Math.max(0, r - 1), Math.max(0, c - 1), r === 0 ? area.rows : 1, c === 0 ? area.cols : 1)
    const [down, across] = [r - 1, Math.max(0, c - 1)]
    const { startRow, startCol } = area
    if (startRow === undefined || startCol === undefined) return valueAt(area, down, across)
    // It is the cell itself, with its place.
    return { ...part(area, down, across, 1, 1), startRow: startRow + down, startCol: startCol + across }
  }),
  MATCH: define('value, range, [type]', ['one', 'range', 'one'], ([wanted, range, type = 1]) => {
    const [value, mode] = [single(wanted), toNumber(single(type))]
    if (value instanceof FormulaError) return value
    if (typeof mode !== 'number') return mode
    const found = match(areaOf(range).values, value, mode)
    return found === -1 ? NA : found + 1
  }),
  XMATCH: define(
    'value, range, [mode], [direction]',
    ['one', 'range', 'one'],
    ([wanted, range, mode = 0, direction = 1]) => {
      const value = single(wanted)
      if (value instanceof FormulaError) return value
      const isFromEnd = toNumber(single(direction)) === -1
      const found = placeIn(areaOf(range).values, value, toNumber(single(mode)), isFromEnd)
      return found === -1 ? NA : found + 1
    },
  ),
  CHOOSE: define('number, value1, [value2], …', ['one'], ([number, ...choices]) => {
    const place = toNumber(single(number))
    return typeof place === 'number' ? (choices[Math.trunc(place) - 1] ?? VALUE) : place
  }),
  ROWS: define('range', ['range'], ([range]) => areaOf(range).rows, { isPlaced: true }),
  COLUMNS: define('range', ['range'], ([range]) => areaOf(range).cols, { isPlaced: true }),
  ROW: placesOf('row', ({ rows }) => [rows, 1]),
  COLUMN: placesOf('col', ({ cols }) => [1, cols]),
}
