import type { NumberLook } from '~/modules/sheets/model/sheet'
import type { Frame, Run } from './compile'
import { isArea, isTrue, toNumber, type Value } from './values'

/** A day has the usual form of the person where it names none, and may have its time behind it. */
export type ResultLook = NumberLook & { hasTime?: true }

/** What a formula is made of, as far as its result looks like that. */
export type Made =
  | { source: number }
  | { sign: string; parts: (Made | undefined)[] }
  | { call: string; args: (Made | undefined)[]; runs: Run[] }

/** One column or row of a range, from 0 on, or in that the cell which holds a value. */
export type Line = { row?: number; col?: number; value?: Value }
type Reading = { frame: Frame; result: Value; lookOfSource: (source: number, line?: Line) => ResultLook | undefined }

/** Known to be a number, and neither a day nor an amount. Of nothing but plain numbers nothing is known. */
const plain: ResultLook = { numberFormat: 'general' }
const day: ResultLook = { numberFormat: 'date' }
const share: ResultLook = { numberFormat: 'percent' }

type Sort = 'day' | 'time' | 'amount' | 'share' | 'number'
const sorts: { [kind: string]: Sort | undefined } = {
  date: 'day',
  time: 'time',
  currency: 'amount',
  accounting: 'amount',
  percent: 'share',
}
export const sortOf = (look: ResultLook | undefined): Sort => sorts[look?.numberFormat ?? ''] ?? 'number'

/** Times that were added up may be more than a day. */
function hours(look: ResultLook | undefined): ResultLook {
  if (look?.dateFormat?.startsWith('[')) return look
  return { numberFormat: 'time', dateFormat: look?.dateFormat?.includes('ss') ? '[h]:mm:ss' : '[h]:mm' }
}

/** Without its time; of a time alone no more than a number is left. */
function wholeDay(look: ResultLook | undefined): ResultLook | undefined {
  if (sortOf(look) === 'time') return plain
  if (sortOf(look) !== 'day') return look
  return { ...look, dateFormat: look?.dateFormat?.replace(/[\s,]*\[?h.*$/i, ''), hasTime: undefined }
}

function ofSum(isMinus: boolean, one?: ResultLook, other?: ResultLook): ResultLook | undefined {
  const [first, second] = [sortOf(one), sortOf(other)]
  const either = (sort: Sort) => (first === sort ? one : second === sort ? other : undefined)
  if (either('day')) {
    if (first === second || (isMinus && second === 'day')) return plain
    return first === 'time' || second === 'time' ? { ...either('day'), hasTime: true } : either('day')
  }
  if (either('amount')) return either('amount')
  if (either('time')) return hours(either('time'))
  return either('share') ?? (one?.numberFormat === 'general' ? (other ?? one) : (one ?? other))
}

function ofProduct(isDivided: boolean, one?: ResultLook, other?: ResultLook): ResultLook | undefined {
  const [first, second] = [sortOf(one), sortOf(other)]
  const isFactor = (sort: Sort) => sort === 'number' || sort === 'share'
  if (first === 'amount' && isFactor(second)) return one
  if (second === 'amount' && isFactor(first)) return isDivided ? plain : other
  if (first !== 'number' || second !== 'number') return plain
  return one?.numberFormat === 'number' ? one : other?.numberFormat === 'number' ? other : (one ?? other)
}

const names = (list: string) => new Set(list.split(' '))
const ofDays = names('TODAY DATE EDATE EOMONTH WORKDAY WORKDAY.INTL')
const ofMoney = names('PMT PV FV IPMT PPMT CUMIPMT CUMPRINC NPV XNPV SLN SYD DB DDB VDB')
const ofRates = names('RATE IRR MIRR XIRR EFFECT NOMINAL')
const counted = names(
  'COUNT COUNTA COUNTIF COUNTIFS COUNTBLANK YEAR MONTH DAY HOUR MINUTE SECOND WEEKDAY WEEKNUM ISOWEEKNUM DAYS DATEDIF ' +
    'NETWORKDAYS NETWORKDAYS.INTL YEARFRAC MATCH XMATCH ROW COLUMN ROWS COLUMNS LEN FIND SEARCH RANK RANK.EQ RANK.AVG CORREL',
)
/** Give one of their values, or what lies between them. */
const ofFirst = names(
  'AVERAGE AVERAGEA MIN MINA MAX MAXA MEDIAN MODE MODE.SNGL LARGE SMALL PERCENTILE PERCENTILE.INC PERCENTILE.EXC QUARTILE ' +
    'QUARTILE.INC QUARTILE.EXC TRIMMEAN ROUND ROUNDUP MROUND CEILING CEILING.MATH FLOOR FLOOR.MATH ABS MOD ' +
    'AVERAGEIFS MINIFS MAXIFS IFERROR IFNA FILTER SORT SORTBY UNIQUE TRANSPOSE TAKE DROP OFFSET',
)
/** What subtotals count: the function 9 is a sum, 1 an average, 4 and 5 the largest and smallest. */
const countingSubtotals = new Set([2, 3])

/** How the result of a formula looks by itself; nothing where that is not known. */
export function lookOfResult(made: Made | undefined, reading: Reading): ResultLook | undefined {
  const of = (part: Made | undefined) => lookOfResult(part, reading)
  if (!made) return undefined
  if ('source' in made) return reading.lookOfSource(made.source)
  if ('sign' in made) return ofSign(made.sign, made.parts.map(of))
  const { call: name, args, runs } = made
  const first = () => args.reduce<ResultLook | undefined>((found, one) => found ?? of(one), undefined)
  const amongFirst = () => args.map(of).find((look) => sortOf(look) === 'amount')
  const valueOf = (at: number): Value => {
    const value = runs[at]?.(reading.frame) ?? null
    return isArea(value) ? (value.values[0] ?? null) : value
  }
  /** A column or row of the range that comes first. */
  const lineOf = (range: number, line: (number: number) => Line) => {
    const [table, place] = [args[range], toNumber(valueOf(range + 1))]
    return table && 'source' in table && typeof place === 'number'
      ? reading.lookOfSource(table.source, line(Math.trunc(place) - 1))
      : of(table)
  }
  const ofSums = (look: ResultLook | undefined) =>
    sortOf(look) === 'day' ? plain : sortOf(look) === 'time' ? hours(look) : look

  if (ofDays.has(name)) return day
  if (counted.has(name)) return plain
  if (ofRates.has(name)) return share
  if (ofFirst.has(name)) return first()
  if (ofMoney.has(name)) return amongFirst() ?? { numberFormat: 'currency' }
  switch (name) {
    case 'INT':
    case 'TRUNC':
    case 'ROUNDDOWN':
      return wholeDay(first())
    case 'NOW':
      return { ...day, hasTime: true }
    case 'TIME':
      return { numberFormat: 'time' }
    case 'SUM':
    case 'SUMIFS':
      return ofSums(first())
    case 'SUMIF':
      return ofSums(of(args[2] ?? args[0]))
    case 'AVERAGEIF':
      return of(args[2] ?? args[0])
    case 'SUMPRODUCT':
      return ofSums(args.map(of).reduce((one, other) => ofProduct(false, one, other), undefined))
    case 'SUBTOTAL':
    case 'AGGREGATE': {
      const kind = Number(toNumber(valueOf(0))) % 100
      const look = of(args.at(name === 'SUBTOTAL' ? 1 : 2))
      return countingSubtotals.has(kind) ? plain : kind === 9 ? ofSums(look) : look
    }
    case 'IF': {
      const [taken, other] = isTrue(valueOf(0)) === true ? [args[1], args[2]] : [args[2], args[1]]
      return of(taken) ?? of(other)
    }
    case 'IFS':
    case 'SWITCH':
    case 'CHOOSE': {
      const isResult = (at: number) => at > 0 && (name === 'CHOOSE' || at % 2 === Number(name === 'IFS'))
      return args.filter((_, at) => isResult(at)).reduce<ResultLook | undefined>((f, one) => f ?? of(one), undefined)
    }
    case 'VLOOKUP':
      return lineOf(1, (col) => ({ col }))
    case 'HLOOKUP':
      return lineOf(1, (row) => ({ row, value: reading.result }))
    case 'INDEX':
      return runs.length > 2 ? indexLook() : lineOf(0, (row) => ({ row }))
    case 'XLOOKUP':
    case 'LOOKUP':
      return of(args[2] ?? args[1])
    default:
      return undefined
  }

  function indexLook(): ResultLook | undefined {
    const [table, row, col] = [args[0], toNumber(valueOf(1)), toNumber(valueOf(2))]
    if (!table || !('source' in table) || typeof row !== 'number' || typeof col !== 'number') return of(table)
    return reading.lookOfSource(table.source, { ...(row > 0 && { row: row - 1 }), ...(col > 0 && { col: col - 1 }) })
  }
}

function ofSign(sign: string, [one, other]: (ResultLook | undefined)[]): ResultLook | undefined {
  switch (sign) {
    case '+':
    case '-':
      return ofSum(sign === '-', one, other)
    case '*':
    case '/':
      return ofProduct(sign === '/', one, other)
    case 'of a hundred':
      return share
    case '%':
      return one
    default:
      return plain
  }
}

/** Fewer places than a number needs would make another one of it: 1,250 and 2.5 are 1,252.50. */
export function withPlaces<Look extends ResultLook>(look: Look, value: Value): Look {
  const { numberFormat = 'general', numberCode } = look
  const isShare = numberFormat === 'percent'
  const places = look.decimalPlaces ?? (isShare ? 0 : 2)
  const isCounted = isShare || numberFormat === 'number' || numberFormat === 'general'
  if (typeof value !== 'number' || !isCounted || numberCode || places >= 2) return look
  const steps = value * 10 ** (places + (isShare ? 2 : 0))
  return Math.abs(steps - Math.round(steps)) < 1e-9 * Math.max(1, Math.abs(steps))
    ? look
    : { ...look, decimalPlaces: 2 }
}
