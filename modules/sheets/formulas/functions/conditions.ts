import { readCriterion } from '~/modules/sheets/formulas/criteria'
import { DIV0, errorOf, FormulaError, NA, VALUE } from '~/modules/sheets/formulas/errors'
import {
  type Area,
  type Argument,
  compare,
  flat,
  isArea,
  isTrue,
  isTruth,
  toNumber,
  toText,
  type Value,
} from '~/modules/sheets/formulas/values'
import { writtenNumber } from '~/modules/sheets/formulas/writtenNumber'
import { define, type Functions, type Kind } from './definition'

export const single = (value: Argument | undefined): Value =>
  isArea(value) ? (value.values[0] ?? null) : (value ?? null)

const isEmpty = (value: Value) => value === null || value === ''

/** Of the truths in ranges and lists; nothing and texts in ranges do not count. */
const ofTruths = (work: (truths: boolean[]) => boolean) =>
  define('condition1, [condition2], …', ['range'], (args) => {
    const truths: boolean[] = []
    for (const one of args)
      for (const value of isArea(one) ? one.values : [one]) {
        const truth = isEmpty(value) ? VALUE : isTrue(value)
        if (typeof truth === 'boolean') truths.push(truth)
        else if (value instanceof FormulaError || !(isArea(one) || isEmpty(value))) return truth
      }
    return truths.length > 0 ? work(truths) : VALUE
  })

/** Numbers are written in a condition as people write them: ">1,5", "12 %", "2026-05-14" or ">=14/05/2026". Texts stay texts. */
function readCondition(criterion: string): (value: Value) => boolean {
  const holds = readCriterion(criterion)
  const [, sign = '', written = ''] = /^(<>|!=|[<>]=?|=)?(.*)$/s.exec(criterion) ?? []
  const limit = writtenNumber(written)
  if (limit === undefined) return holds
  const holdsForNumber = readCriterion(sign + String(limit))
  const isOrder = /^[<>]=?$/.test(sign)
  return (value) => (typeof value === 'number' ? holdsForNumber(value) : !isOrder && holds(value))
}

/** The places at which all pairs of a range and a condition hold. */
function placesWhere(pairs: Argument[]): number[] | FormulaError {
  let places: number[] | undefined
  let length = 0
  for (let at = 0; at < pairs.length; at += 2) {
    const range = pairs[at]
    const { values }: Pick<Area, 'values'> = isArea(range) ? range : { values: [single(range)] }
    if (places && values.length !== length) return VALUE
    length = values.length
    const wanted = single(pairs[at + 1])
    const holds =
      typeof wanted === 'boolean'
        ? (value: Value) => value !== null && compare(value, wanted) === 0
        : typeof wanted === 'number'
          ? readCriterion(toText(wanted))
          : readCondition(toText(wanted))
    places = places
      ? places.filter((place) => holds(values[place] ?? null))
      : Array.from(values.keys()).filter((place) => holds(values[place] ?? null))
  }
  return places ?? []
}

const ofOne: Kind[] = ['range', 'one', 'range']

/** Works on the numbers of a range where conditions hold. */
const where = (
  parameters: string,
  kinds: Kind[],
  split: (args: Argument[]) => [Argument | undefined, Argument[]],
  work: (numbers: number[]) => Value,
) =>
  define(
    parameters,
    kinds,
    (args) => {
      const [range, pairs] = split(args)
      const places = placesWhere(pairs)
      if (places instanceof FormulaError) return places
      const values = isArea(range) ? range.values : [single(range)]
      const numbers: number[] = []
      for (const place of places) {
        const value = values[place]
        if (value instanceof FormulaError) return value
        if (typeof value === 'number') numbers.push(value)
      }
      return work(numbers)
    },
    kinds === ofOne ? { sized: 2 } : {},
  )

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
const average = (numbers: number[]) => (numbers.length > 0 ? sum(numbers) / numbers.length : DIV0)
/** "SUMIF(range, condition, [sums])": without its own range it adds the one that it looks through. */
const one = (args: Argument[]): [Argument | undefined, Argument[]] => [args[2] ?? args[0], args.slice(0, 2)]
const many = (args: Argument[]): [Argument | undefined, Argument[]] => [args[0], args.slice(1)]
const pairs = 'range1, condition1, [range2], [condition2], …'
const ofPairs = Array.from({ length: 127 }, (): Kind[] => ['range', 'one']).flat()
const ofMany: Kind[] = ['range', ...ofPairs]

const choose = (args: Argument[]): Argument => {
  for (let at = 0; at + 1 < args.length; at += 2) {
    const truth = isTrue(single(args[at]))
    if (truth instanceof FormulaError) return truth
    if (truth) return args[at + 1] ?? null
  }
  return NA
}

export const conditions: Functions = {
  IF: define('condition, then, [else]', ['one'], ([condition, then = null, otherwise = false]) => {
    const truth = isTrue(single(condition))
    return truth instanceof FormulaError ? truth : truth ? then : otherwise
  }),
  IFS: define('condition1, result1, [condition2], [result2], …', ['one'], choose),
  SWITCH: define('value, case1, result1, [case2], [result2], …, [else]', ['one'], ([value, ...cases]) => {
    for (let at = 0; at + 1 < cases.length; at += 2)
      if (compare(single(value), single(cases[at])) === 0) return cases[at + 1] ?? null
    return cases.length % 2 === 1 ? (cases.at(-1) ?? null) : NA
  }),
  IFERROR: define('value, otherwise', ['one'], ([value = null, otherwise = null]) =>
    single(value) instanceof FormulaError ? otherwise : value,
  ),
  IFNA: define('value, otherwise', ['one'], ([value = null, otherwise = null]) => {
    const found = single(value)
    return found instanceof FormulaError && found.code === NA.code ? otherwise : value
  }),
  AND: ofTruths((truths) => truths.every(Boolean)),
  OR: ofTruths((truths) => truths.some(Boolean)),
  XOR: ofTruths((truths) => truths.filter(Boolean).length % 2 === 1),
  NOT: define('condition', ['one'], ([condition]) => {
    const truth = isTrue(single(condition))
    return truth instanceof FormulaError ? truth : !truth
  }),
  TRUE: define('', [], () => true),
  FALSE: define('', [], () => false),
  NA: define('', [], () => errorOf(NA.code)),
  ISBLANK: define('value', ['one'], ([value]) => single(value) === null),
  ISNA: define('value', ['one'], ([value]) => {
    const found = single(value)
    return found instanceof FormulaError && found.code === NA.code
  }),
  ISERR: define('value', ['one'], ([value]) => {
    const found = single(value)
    return found instanceof FormulaError && found.code !== NA.code
  }),
  ISERROR: define('value', ['one'], ([value]) => single(value) instanceof FormulaError),
  ISNUMBER: define('value', ['one'], ([value]) => typeof single(value) === 'number'),
  ISTEXT: define('value', ['one'], ([value]) => typeof single(value) === 'string' && !isTruth(single(value))),
  COUNT: define('value1, [value2], …', ['range'], (args) => {
    const counts = (one: Value) => typeof toNumber(one) === 'number'
    return args.flatMap((one) =>
      isArea(one) ? one.values.filter((value) => typeof value === 'number') : counts(one) ? one : [],
    ).length
  }),
  COUNTA: define('value1, [value2], …', ['range'], (args) => flat(args).filter((value) => value !== null).length),
  COUNTBLANK: define('range', ['range'], (args) => flat(args).filter(isEmpty).length),
  COUNTIF: define('range, condition', ofPairs, (args) => {
    const places = placesWhere(args.slice(0, 2))
    return places instanceof FormulaError ? places : places.length
  }),
  COUNTIFS: define(pairs, ofPairs, (args) => {
    const places = placesWhere(args)
    return places instanceof FormulaError ? places : places.length
  }),
  SUMIF: where('range, condition, [sums]', ofOne, one, sum),
  SUMIFS: where(`sums, ${pairs}`, ofMany, many, sum),
  AVERAGEIF: where('range, condition, [values]', ofOne, one, average),
  AVERAGEIFS: where(`values, ${pairs}`, ofMany, many, average),
  MINIFS: where(`values, ${pairs}`, ofMany, many, (numbers) =>
    numbers.reduce((least, next) => Math.min(least, next), numbers[0] ?? 0),
  ),
  MAXIFS: where(`values, ${pairs}`, ofMany, many, (numbers) =>
    numbers.reduce((most, next) => Math.max(most, next), numbers[0] ?? 0),
  ),
}
