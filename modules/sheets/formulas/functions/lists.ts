import { FormulaError, NA, NUM, VALUE } from '~/modules/sheets/formulas/errors'
import {
  type Area,
  type Argument,
  compare,
  isTrue,
  toNumber,
  toText,
  type Value,
} from '~/modules/sheets/formulas/values'
import { single } from './conditions'
import { define, type Functions } from './definition'
import { areaOf, part } from './lookups'

/** More than anybody looks through. */
const most = 1_000_000

const turned = ({ rows, cols, values }: Area): Area => ({
  rows: cols,
  cols: rows,
  values: Array.from({ length: values.length }, (_, at) => values[(at % rows) * cols + Math.floor(at / rows)] ?? null),
})

const rowsOf = (area: Area) => Array.from({ length: area.rows }, (_, row) => part(area, row, 0, 1, area.cols).values)
const ofRows = (rows: Value[][], cols: number): Area => ({ rows: rows.length, cols, values: rows.flat() })

/** Works on rows, or on columns as if they were some. */
const byRows = (
  range: Argument | undefined,
  isAcross: boolean,
  work: (rows: Value[][]) => Value[][] | FormulaError,
) => {
  const area = isAcross ? turned(areaOf(range)) : areaOf(range)
  const rows = work(rowsOf(area))
  if (rows instanceof FormulaError) return rows
  if (rows.length === 0) return NA
  const found = ofRows(rows, area.cols)
  return isAcross ? turned(found) : found
}

const isSet = (value: Argument | undefined) => isTrue(single(value)) === true
const isDown = (order: Argument | undefined) => single(order) === false || toNumber(single(order)) === -1

/** Nothing comes last, whichever way. */
const inOrder = (one: Value, other: Value, isFalling: boolean) =>
  one === null || other === null
    ? Number(one === null) - Number(other === null)
    : compare(one, other) * (isFalling ? -1 : 1)

const keyOf = (row: Value[]) =>
  JSON.stringify(row.map((value) => (typeof value === 'string' ? value.toLowerCase() : [toText(value)])))

/** They give several results, for others to work on. */
export const lists: Functions = {
  FILTER: define('', ['range', 'range', 'one'], ([range, wanted, otherwise]) => {
    const [area, { rows, cols, values }] = [areaOf(range), areaOf(wanted)]
    const isAcross = rows === 1 && cols === area.cols && area.rows > 1
    if (values.length !== (isAcross ? area.cols : area.rows)) return VALUE
    const truths = values.map((value) => (value === null ? false : isTrue(value)))
    const error = truths.find((truth) => truth instanceof FormulaError)
    if (error !== undefined) return error
    const found = byRows(area, isAcross, (all) => all.filter((_, at) => truths[at] === true))
    return found === NA ? (otherwise ?? NA) : found
  }),
  SORT: define('', ['range', 'one'], ([range, index, order, across]) => {
    const place = index === undefined ? 1 : toNumber(single(index))
    if (typeof place !== 'number') return place
    return byRows(range, isSet(across), (rows) =>
      place < 1 || place > (rows[0]?.length ?? 0)
        ? VALUE
        : rows.toSorted((one, other) => inOrder(one[place - 1] ?? null, other[place - 1] ?? null, isDown(order))),
    )
  }),
  SORTBY: define('', ['range', 'range', 'one', 'range', 'one', 'range', 'one'], ([range, ...keys]) => {
    const orders = keys.flatMap((key, at) => (at % 2 === 0 ? [{ by: areaOf(key).values, order: keys[at + 1] }] : []))
    return byRows(range, false, (rows) => {
      if (orders.some(({ by }) => by.length !== rows.length)) return VALUE
      const places = [...rows.keys()].toSorted((one, other) => {
        for (const { by, order } of orders) {
          const difference = inOrder(by[one] ?? null, by[other] ?? null, isDown(order))
          if (difference !== 0) return difference
        }
        return 0
      })
      return places.map((place) => rows[place] ?? [])
    })
  }),
  UNIQUE: define('', ['range', 'one'], ([range, across, once]) =>
    byRows(range, isSet(across), (rows) => {
      const counts = new Map<string, number>()
      for (const row of rows) counts.set(keyOf(row), (counts.get(keyOf(row)) ?? 0) + 1)
      if (isSet(once)) return rows.filter((row) => counts.get(keyOf(row)) === 1)
      return rows.filter((row) => counts.delete(keyOf(row)))
    }),
  ),
  SEQUENCE: define('', ['one'], (args) => {
    const numbers = args.map((one) => toNumber(single(one)))
    const error = numbers.find((number) => number instanceof FormulaError)
    if (error !== undefined) return error
    const [rows = 1, cols = 1, start = 1, step = 1] = numbers.map(Number)
    const [down, across] = [Math.trunc(rows), Math.trunc(cols)]
    if (down < 1 || across < 1) return VALUE
    if (down * across > most) return NUM
    return { rows: down, cols: across, values: Array.from({ length: down * across }, (_, at) => start + at * step) }
  }),
  TRANSPOSE: define('', ['range'], ([range]) => turned(areaOf(range))),
}
