import { BETA, F, GAMMALN, T } from '@formulajs/formulajs'
import { DIV0, FormulaError, NA, NUM, VALUE } from '~/modules/sheets/formulas/errors'
import { type Argument, flat, isArea, isTrue, numbersIn, toNumber, type Value } from '~/modules/sheets/formulas/values'
import { single } from './conditions'
import { ofDays, workdayAfter, workdaysBetween } from './days'
import { define, type Functions } from './definition'
import { ofNumbers } from './mathematics'
import { sumOf, varianceOf } from './ofRecords'
import { valueAtShare } from './ranks'

/** How much the usual estimate of a factorial is off, in its logarithm. */
function missingIn(number: number): number {
  if (number > 15) return (1 / 12 - (1 / 360 - 1 / 1260 / number ** 2) / number ** 2) / number
  let factorial = 1
  for (let factor = 2; factor <= number; factor++) factorial *= factor
  return Math.log(factorial) - (number + 0.5) * Math.log(number) + number - Math.log(2 * Math.PI) / 2
}

/** "count * log(count / mean) + mean - count", also where both are large and close to each other. */
function distance(count: number, mean: number): number {
  if (Math.abs(count - mean) > 0.1 * (count + mean)) return count * Math.log(count / mean) + mean - count
  const share = (count - mean) / (count + mean)
  let [sum, part] = [(count - mean) * share, 2 * count * share]
  for (let at = 3; Math.abs(part) > Math.abs(sum) * 1e-17; at += 2) {
    part *= share ** 2
    sum += part / at
  }
  return sum
}

function exactly(count: number, mean: number): number {
  if (mean === 0) return Number(count === 0)
  if (count === 0) return Math.exp(-mean)
  return Math.exp(-missingIn(count) - distance(count, mean)) / Math.sqrt(2 * Math.PI * count)
}

/** Adds from the count towards the nearer end: with large numbers only those beside it weigh anything. */
function upTo(count: number, mean: number): number {
  const isBelow = count < mean
  let [at, sum] = [isBelow ? count : count + 1, 0]
  for (let part = exactly(at, mean); part > sum * 1e-17;) {
    sum += part
    part *= isBelow ? at-- / mean : mean / ++at
  }
  return isBelow ? sum : 1 - sum
}

/** Beyond it too many would have to be added. */
const largestMean = 1e12

const poisson = define('', ['one'], ([events = null, mean = null, isSum = null]) => {
  const [number, expected, isWhole] = [toNumber(single(events)), toNumber(single(mean)), isTrue(single(isSum))]
  if (typeof number !== 'number') return number
  if (typeof expected !== 'number') return expected
  if (typeof isWhole !== 'boolean') return isWhole
  if (number < 0 || expected < 0 || expected > largestMean) return NUM
  return (isWhole ? upTo : exactly)(Math.trunc(number), expected)
})

const isNumber = (value: Value) => typeof value === 'number'

const ofTwoLists = (work: (one: Value[], other: Value[], more: number[]) => Value) =>
  define('', ['range', 'range', 'one'], ([one = null, other = null, ...rest]) => {
    const [first, second, more] = [flat([one]), flat([other]), numbersIn(rest.map(single))]
    const error = [...first, ...second].find((value) => value instanceof FormulaError)
    if (error) return error
    return more instanceof FormulaError ? more : work(first, second, more)
  })

/** Whether two lists differ by chance: in pairs, with one spread for both, or each with its own. */
function tTest(first: Value[], second: Value[], [tails = 0, kind]: number[]): Value {
  if (tails !== 1 && tails !== 2) return NUM
  const chance = (gap: number, spread: number, freedom: number): Value =>
    spread > 0 && freedom >= 1 ? tails * Number(T.DIST.RT(Math.abs(gap) / Math.sqrt(spread), freedom)) : DIV0
  if (kind === 1) {
    if (first.length !== second.length) return NA
    const gaps = first.flatMap((value, at) => {
      const other = second[at]
      return typeof value === 'number' && typeof other === 'number' ? value - other : []
    })
    return chance(sumOf(gaps) / gaps.length, varianceOf(gaps) / gaps.length, gaps.length - 1)
  }
  const [one, other] = [first.filter(isNumber), second.filter(isNumber)]
  const gap = sumOf(one) / one.length - sumOf(other) / other.length
  const [oneLess, otherLess] = [one.length - 1, other.length - 1]
  if (kind === 2) {
    const freedom = oneLess + otherLess
    const spread = (oneLess * varianceOf(one) + otherLess * varianceOf(other)) / freedom
    return chance(gap, spread * (1 / one.length + 1 / other.length), freedom)
  }
  const [own, others] = [varianceOf(one) / one.length, varianceOf(other) / other.length]
  const freedom = (own + others) ** 2 / (own ** 2 / oneLess + others ** 2 / otherLess)
  return kind === 3 ? chance(gap, own + others, freedom) : NUM
}

/** Whether the spread of two lists differs by chance. */
function fTest(first: Value[], second: Value[]): Value {
  const [one, other] = [first.filter(isNumber), second.filter(isNumber)]
  const share = varianceOf(one) / varianceOf(other)
  if (!(share > 0 && share < Infinity)) return DIV0
  const beyond = Number(F.DIST.RT(share, one.length - 1, other.length - 1))
  return 2 * Math.min(beyond, 1 - beyond)
}

/** The yearly rate at which payments on different days are worth nothing together. Some have none that could be found. */
function rateOfPayments(amounts: Value[], days: Value[], [guess]: number[]): Value {
  const payments = amounts.flatMap((amount, at) => {
    const day = days[at]
    return typeof amount === 'number' && typeof day === 'number' ? [{ amount, day: Math.floor(day) }] : []
  })
  const start = payments[0]?.day ?? 0
  if (!payments.some(({ amount }) => amount > 0) || !payments.some(({ amount }) => amount < 0)) return NUM
  let rate = guess || 0.1
  for (let step = 0; step < 100; step++) {
    let [sum, slope] = [0, 0]
    for (const { amount, day } of payments) {
      const years = (day - start) / 365
      const worth = amount / (1 + rate) ** years
      sum += worth
      slope -= (years * worth) / (1 + rate)
    }
    const change = sum / slope
    rate -= change
    if (!Number.isFinite(rate)) return NUM
    if (Math.abs(change) <= 1e-10 || Math.abs(sum) <= 1e-10) return rate
  }
  return NUM
}

/** Multiplied one by one, as factorials would soon be too large. */
function waysToChoose(all: number, chosen: number): number {
  if (chosen < 0 || all < chosen) return NaN
  const fewer = Math.min(chosen, all - chosen)
  let ways = 1
  for (let at = 1; at <= fewer && ways < Infinity; at++) ways = (ways * (all - fewer + at)) / at
  return Math.round(ways)
}

/** How often a value lies below that one, or how dense they are there. */
function shareOfT(value: number, freedom: number, isSum: number): number {
  if (freedom < 1) return NaN
  if (isSum) {
    const beyond = Number(T.DIST.RT(Math.abs(value), freedom))
    return value < 0 ? beyond : 1 - beyond
  }
  const scale = Number(GAMMALN((freedom + 1) / 2)) - Number(GAMMALN(freedom / 2)) - Math.log(freedom * Math.PI) / 2
  return Math.exp(scale - ((freedom + 1) / 2) * Math.log1p(value ** 2 / freedom))
}

function sharedMultiple(args: Argument[]): Value {
  const numbers = numbersIn(args)
  if (numbers instanceof FormulaError) return numbers
  if (numbers.some((number) => number < 0)) return NUM
  let all = 1
  for (const number of numbers) {
    const one = Math.trunc(number)
    let [shared, rest] = [all, one]
    while (rest > 0) [shared, rest] = [rest, shared % rest]
    all = one === 0 ? 0 : (all / shared) * one
  }
  return Number.isFinite(all) ? all : NUM
}

/** Of a short loan to a state, which pays back 100 within a year. */
const ofBill = (work: (days: number, amount: number) => number) =>
  ofDays('', (from, until = 0, amount = 0) => {
    const days = Math.floor(until) - Math.floor(from)
    return days > 0 && days <= 366 && amount > 0 ? work(days, amount) : NaN
  })

function yieldOfBill(days: number, discount: number): number {
  if (days <= 182) return (365 * discount) / (360 - discount * days)
  // As of a loan that pays interest after half a year.
  const [share, price] = [days / 365, 1 - (discount * days) / 360]
  return (2 * Math.sqrt(share ** 2 - (2 * share - 1) * (1 - 1 / price)) - 2 * share) / (2 * share - 1)
}

/** By the number with which a subtotal names it. From 101 on they mean the same. */
const totals: { [kind: number]: (numbers: number[]) => Value } = {
  1: (numbers) => (numbers.length > 0 ? sumOf(numbers) / numbers.length : DIV0),
  4: (numbers) => numbers.reduce((most, one) => Math.max(most, one), numbers[0] ?? 0),
  5: (numbers) => numbers.reduce((least, one) => Math.min(least, one), numbers[0] ?? 0),
  6: (numbers) => numbers.reduce((product, one) => product * one, numbers.length > 0 ? 1 : 0),
  7: (numbers) => (numbers.length > 1 ? Math.sqrt(varianceOf(numbers)) : DIV0),
  8: (numbers) => (numbers.length > 0 ? Math.sqrt(varianceOf(numbers, false)) : DIV0),
  9: sumOf,
  10: (numbers) => (numbers.length > 1 ? varianceOf(numbers) : DIV0),
  11: (numbers) => (numbers.length > 0 ? varianceOf(numbers, false) : DIV0),
}

function totalOf(which: number, values: Value[]): Value {
  const numbers = values.filter(isNumber)
  if (which === 2) return numbers.length
  if (which === 3) return values.filter((value) => value !== null).length
  const error = values.find((value) => value instanceof FormulaError)
  return error ?? totals[which]?.(numbers) ?? VALUE
}

const valuesIn = (ranges: Argument[], hasSubtotals: boolean): Value[] =>
  ranges.flatMap((range) =>
    isArea(range) ? range.values.filter((_, at) => hasSubtotals || !range.subtotals?.has(at)) : [range],
  )

/** Leaves out the subtotals within its ranges, so that the last one of a list counts nothing twice. */
function subtotal([kind = null, ...ranges]: Argument[]): Value {
  const number = toNumber(single(kind))
  return typeof number === 'number' ? totalOf(Math.trunc(number) % 100, valuesIn(ranges, false)) : number
}

/** As SUBTOTAL, and may pass over errors. From 14 on a number behind the range says which value is meant. */
function aggregate([kind = null, option = null, ...ranges]: Argument[]): Value {
  const [number, passesOver] = [toNumber(single(kind)), toNumber(single(option))]
  if (typeof number !== 'number') return number
  if (typeof passesOver !== 'number') return passesOver
  const which = Math.trunc(number)
  const wanted = which >= 14 ? toNumber(single(ranges[1])) : 0
  if (typeof wanted !== 'number') return wanted
  const all = valuesIn(which >= 14 ? ranges.slice(0, 1) : ranges, passesOver >= 4)
  const values = [2, 3, 6, 7].includes(passesOver) ? all.filter((value) => !(value instanceof FormulaError)) : all
  if (which < 12) return totalOf(which, values)
  const error = values.find((value) => value instanceof FormulaError)
  if (error) return error
  const numbers = values.filter(isNumber).toSorted((one, other) => one - other)
  if (which === 12) return valueAtShare(numbers, 0.5)
  if (which === 14) return numbers.at(-Math.trunc(wanted)) ?? NUM
  if (which === 15) return numbers[Math.trunc(wanted) - 1] ?? NUM
  return which === 16 || which === 17 ? valueAtShare(numbers, wanted / (which === 17 ? 4 : 1)) : VALUE
}

/** What the library lacks, has only for small numbers, or works out in another way than all spreadsheets. */
export const statistics: Functions = {
  SUBTOTAL: define('', ['one', 'range'], subtotal),
  AGGREGATE: define('', ['one', 'one', 'range'], aggregate),
  'POISSON.DIST': poisson,
  POISSON: poisson,
  'T.TEST': ofTwoLists(tTest),
  TTEST: ofTwoLists(tTest),
  'F.TEST': ofTwoLists(fTest),
  FTEST: ofTwoLists(fTest),
  'T.DIST': ofNumbers('', (value, freedom = 0, isSum = 0) => shareOfT(value, Math.trunc(freedom), isSum)),
  'BETA.DIST': ofNumbers('', (value, alpha = 0, beta = 0, isSum = 0, from = 0, to = 1) => {
    const share = Number(BETA.DIST(value, alpha, beta, isSum !== 0, from, to))
    return isSum ? share : share / (to - from)
  }),
  COMBIN: ofNumbers('', (all, chosen = 0) => waysToChoose(Math.trunc(all), Math.trunc(chosen))),
  XIRR: ofTwoLists(rateOfPayments),
  LCM: define('', ['numbers'], sharedMultiple),
  'NETWORKDAYS.INTL': define('', ['one', 'one', 'one', 'range'], ([start, end, weekend, holidays]) =>
    workdaysBetween(start, end, weekend, holidays),
  ),
  'WORKDAY.INTL': define('', ['one', 'one', 'one', 'range'], ([start, count, weekend, holidays]) =>
    workdayAfter(start, count, weekend, holidays),
  ),
  TRIMMEAN: define('', ['numbers', 'one'], ([list = null, left = null]) => {
    const [numbers, share] = [numbersIn([list]), toNumber(single(left))]
    if (numbers instanceof FormulaError) return numbers
    if (typeof share !== 'number') return share
    if (share < 0 || share >= 1 || numbers.length === 0) return NUM
    // What stands so close to a whole number is one that the machine could not write.
    const cut = Math.floor((numbers.length * share) / 2 + 1e-9)
    const kept = numbers.toSorted((one, other) => one - other).slice(cut, numbers.length - cut)
    return sumOf(kept) / kept.length
  }),
  TBILLPRICE: ofBill((days, discount) => 100 * (1 - (discount * days) / 360)),
  TBILLYIELD: ofBill((days, price) => ((100 - price) / price) * (360 / days)),
  TBILLEQ: ofBill(yieldOfBill),
}
