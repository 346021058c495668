import { FormulaError, NA, NUM } from '~/modules/sheets/formulas/errors'
import { type Argument, numbersIn, toNumber, type Value } from '~/modules/sheets/formulas/values'
import { single } from './conditions'
import { define, type Functions } from './definition'
import { ofList } from './mathematics'

const sorted = (numbers: number[]) => numbers.toSorted((one, other) => one - other)

/** The value below which that share of the numbers lies, between two of them where none does. */
export function valueAtShare(numbers: number[], share: number): Value {
  if (numbers.length === 0 || !(share >= 0 && share <= 1)) return NUM
  const all = sorted(numbers)
  const place = share * (all.length - 1)
  const [low = 0, high = low] = [all[Math.floor(place)], all[Math.ceil(place)]]
  return low + (high - low) * (place % 1)
}

const ofNumbers = (work: (numbers: number[], one: number) => Value) =>
  define('', ['numbers', 'one'], ([list = null, wanted = null]) => {
    const [numbers, one] = [numbersIn([list]), toNumber(single(wanted))]
    if (numbers instanceof FormulaError) return numbers
    return typeof one === 'number' ? work(numbers, one) : one
  })

const rank = (isMiddle: boolean) =>
  define('', ['one', 'numbers', 'one'], ([wanted = null, list = null, order = null]: Argument[]) => {
    const [one, numbers, way] = [toNumber(single(wanted)), numbersIn([list]), toNumber(single(order))]
    if (typeof one !== 'number') return one
    if (numbers instanceof FormulaError) return numbers
    const alike = numbers.filter((number) => number === one).length
    if (alike === 0) return NA
    const before = numbers.filter((number) => (way ? number < one : number > one)).length
    return before + 1 + (isMiddle ? (alike - 1) / 2 : 0)
  })

/** The number that comes most often, if any comes twice. */
const mostCommon = ofList('', (numbers) => {
  const counts = new Map<number, number>()
  for (const number of numbers) counts.set(number, (counts.get(number) ?? 0) + 1)
  const most = Math.max(...counts.values())
  return most > 1 ? (numbers.find((number) => counts.get(number) === most) ?? NA) : NA
})

const quarter = ofNumbers((numbers, which) =>
  which >= 0 && which < 5 ? valueAtShare(numbers, Math.trunc(which) / 4) : NUM,
)

/** Where numbers stand among others. */
export const ranks: Functions = {
  MODE: mostCommon,
  'MODE.SNGL': mostCommon,
  QUARTILE: quarter,
  'QUARTILE.INC': quarter,
  RANK: rank(false),
  'RANK.EQ': rank(false),
  'RANK.AVG': rank(true),
}
