import { readCriterion } from '~/modules/sheets/formulas/criteria'
import { DIV0, FormulaError, NUM, VALUE } from '~/modules/sheets/formulas/errors'
import { type Area, type Argument, compare, isArea, toNumber, type Value } from '~/modules/sheets/formulas/values'
import { writtenNumber } from '~/modules/sheets/formulas/writtenNumber'
import { single } from './conditions'
import { define, type Functions } from './definition'

const isEmpty = (value: Value) => value === null || value === ''
const rowOf = ({ cols, values }: Area, row: number) => values.slice(row * cols, (row + 1) * cols)

const orders: { [sign: string]: (order: number) => boolean } = {
  '=': (order) => order === 0,
  '<>': (order) => order !== 0,
  '<': (order) => order < 0,
  '>': (order) => order > 0,
  '<=': (order) => order <= 0,
  '>=': (order) => order >= 0,
}

/** What a cell among the conditions asks for. A word alone finds all that begin with it. */
function holdsFor(condition: Value): (value: Value) => boolean {
  if (typeof condition !== 'string') return (value) => value !== null && compare(value, condition) === 0
  const [, sign = '', rest = ''] = /^(<>|[<>]=?|=)?(.*)$/s.exec(condition) ?? []
  const limit = writtenNumber(rest) ?? rest
  if (sign === '' && typeof limit === 'string') return readCriterion(`${limit}*`)
  const holds = orders[sign || '='] ?? (() => false)
  if (rest === '') return (value) => holds(isEmpty(value) ? 0 : 1)
  const isPattern = typeof limit === 'string' && /[*?]/.test(limit) && /^(?:<>|=)$/.test(sign)
  if (isPattern) return (value) => holds(readCriterion(limit)(value) ? 0 : 1)
  return (value) => (typeof value === typeof limit ? holds(compare(value, limit)) : sign === '<>')
}

/** Conditions stand below names of columns: all in one row have to hold, and one row of them is enough. */
function chosenRows(list: Area, conditions: Area): Value[][] | undefined {
  const titles = rowOf(list, 0)
  const columns = rowOf(conditions, 0).map((name) => titles.findIndex((title) => compare(title, name) === 0))
  const ways: { col: number; holds: (value: Value) => boolean }[][] = []
  for (let row = 1; row < conditions.rows; row++) {
    const asked = rowOf(conditions, row).map((value, at) => ({ value, col: columns[at] ?? -1 }))
    const filled = asked.filter(({ value }) => !isEmpty(value))
    // One below another name is worked out for each row, which a cell of ours can't be.
    if (filled.some(({ col }) => col === -1)) return undefined
    ways.push(filled.map(({ value, col }) => ({ col, holds: holdsFor(value) })))
  }
  return Array.from({ length: list.rows - 1 }, (_, row) => rowOf(list, row + 1)).filter((record) =>
    ways.some((way) => way.every(({ col, holds }) => holds(record[col] ?? null))),
  )
}

/** Works on one column of a list, whose first row names its columns, in the rows for which conditions hold. */
const of = (work: (values: Value[]) => Value, mayCountRows = false) =>
  define('', ['range', 'one', 'range'], ([list, field, conditions]: Argument[]) => {
    if (!isArea(list) || !isArea(conditions)) return VALUE
    const name = single(field)
    if (name instanceof FormulaError) return name
    const chosen = chosenRows(list, conditions)
    if (!chosen) return VALUE
    if (name === null) return mayCountRows ? chosen.length : VALUE
    const number = typeof name === 'string' ? undefined : toNumber(name)
    const col =
      typeof number === 'number'
        ? Math.trunc(number) - 1
        : rowOf(list, 0).findIndex((title) => compare(title, name) === 0)
    return col < 0 || col >= list.cols ? VALUE : work(chosen.map((record) => record[col] ?? null))
  })

const numbersOf = (values: Value[]) => values.filter((value) => typeof value === 'number')
const ofNumbers = (work: (numbers: number[]) => Value) =>
  of((values) => values.find((value) => value instanceof FormulaError) ?? work(numbersOf(values)))

export const sumOf = (numbers: number[]): number => numbers.reduce((sum, number) => sum + number, 0)

/** How far numbers lie apart: of a sample they are one less than they are. */
export function varianceOf(numbers: number[], isSample = true): number {
  const middle = sumOf(numbers) / numbers.length
  return sumOf(numbers.map((number) => (number - middle) ** 2)) / (numbers.length - Number(isSample))
}
const spread = (isSample: boolean, work: (variance: number) => number) =>
  ofNumbers((numbers) => (numbers.length > Number(isSample) ? work(varianceOf(numbers, isSample)) : DIV0))
const asItIs = (variance: number) => variance

export const ofRecords: Functions = {
  DSUM: ofNumbers(sumOf),
  DAVERAGE: ofNumbers((numbers) => (numbers.length > 0 ? sumOf(numbers) / numbers.length : DIV0)),
  DCOUNT: of((values) => numbersOf(values).length, true),
  DCOUNTA: of((values) => values.filter((value) => value !== null).length, true),
  DMAX: ofNumbers((numbers) => numbers.reduce((most, one) => Math.max(most, one), numbers[0] ?? 0)),
  DMIN: ofNumbers((numbers) => numbers.reduce((least, one) => Math.min(least, one), numbers[0] ?? 0)),
  DPRODUCT: ofNumbers((numbers) => numbers.reduce((product, one) => product * one, numbers.length > 0 ? 1 : 0)),
  DGET: of((values) => (values.length > 1 ? NUM : values.length === 0 ? VALUE : (values[0] ?? 0))),
  DVAR: spread(true, asItIs),
  DVARP: spread(false, asItIs),
  DSTDEV: spread(true, Math.sqrt),
  DSTDEVP: spread(false, Math.sqrt),
}
