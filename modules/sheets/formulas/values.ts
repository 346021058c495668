import { FormulaError, VALUE } from './errors'

export type Value = number | string | boolean | null | FormulaError

/** The values of a range, row by row. */
export type Area = { rows: number; cols: number; values: Value[]; startRow?: number; startCol?: number }
export type Argument = Value | Area

export const isArea = (value: Argument | undefined): value is Area =>
  typeof value === 'object' && value !== null && !(value instanceof FormulaError)

/** Only numbers read as numbers: "12" in a cell is a text. */
export const toNumberOrNull = (value: Value | undefined): number | null => (typeof value === 'number' ? value : null)

/** For calculating with it: nothing counts 0, and a text that looks like a number counts as one. */
export function toNumber(value: Value): number | FormulaError {
  if (typeof value === 'number' || value instanceof FormulaError) return value
  if (value === null || value === false) return 0
  if (value === true || value === 'TRUE') return 1
  if (value === 'FALSE') return 0
  const read = value.trim() === '' ? NaN : Number(value)
  return Number.isNaN(read) ? VALUE : read
}

/** As it is written where the language of the person has no say. */
export function toText(value: Value): string {
  if (value === null) return ''
  if (value instanceof FormulaError) return value.code
  return typeof value === 'boolean' ? String(value).toUpperCase() : String(value)
}

export function isTrue(value: Value): boolean | FormulaError {
  if (value instanceof FormulaError) return value
  if (typeof value !== 'string') return Boolean(value)
  const word = value.toUpperCase()
  return word === 'TRUE' ? true : word === 'FALSE' || word === '' ? false : VALUE
}

const rankOf = (value: Value) => (typeof value === 'number' ? 0 : typeof value === 'string' ? 1 : 2)

/** Cells hold no truths: one that was typed is a text there, and one out of a file 1 or 0. */
function asTruth(value: Value): Value {
  const word = typeof value === 'string' ? value.toUpperCase() : value
  return word === 'TRUE' || word === 1 ? true : word === 'FALSE' || word === 0 ? false : value
}

/** Below 0 where the first comes first. Numbers come before texts, whose letters count whether large or small. */
export function compare(first: Value, second: Value): number {
  if ((typeof first === 'boolean') !== (typeof second === 'boolean')) {
    const [truth, other] = [asTruth(first ?? 0), asTruth(second ?? 0)]
    return rankOf(truth) - rankOf(other) || Number(truth) - Number(other)
  }
  const [one, other] = [first ?? (typeof second === 'string' ? '' : 0), second ?? (typeof first === 'string' ? '' : 0)]
  if (rankOf(one) !== rankOf(other)) return rankOf(one) - rankOf(other)
  if (typeof one === 'string') {
    const [a, b] = [one.toLowerCase(), toText(other).toLowerCase()]
    return a === b ? 0 : a < b ? -1 : 1
  }
  const difference = Number(one) - Number(other)
  // What the machine adds by itself is none: 0.1 + 0.2 is 0.3.
  return Math.abs(difference) < Math.abs(Number(one)) * 2 ** -50 ? 0 : difference
}

/** All values of the arguments, one after the other. */
export const flat = (args: Argument[]): Value[] => args.flatMap((one) => (isArea(one) ? one.values : [one]))

/**
 * The numbers among the arguments. In ranges texts are passed over; one that stands in the formula itself has to be a number.
 */
export function numbersIn(args: Argument[]): number[] | FormulaError {
  const numbers: number[] = []
  for (const one of args) {
    if (isArea(one)) {
      for (const value of one.values)
        if (typeof value === 'number') numbers.push(value)
        else if (value instanceof FormulaError) return value
    } else {
      const number = toNumber(one)
      if (typeof number !== 'number') return number
      numbers.push(number)
    }
  }
  return numbers
}
