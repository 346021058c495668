import * as library from '@formulajs/formulajs'
import { serialNow, toSerial } from '~/modules/sheets/formats/dates'
import { errorOf, FormulaError, NA, NUM, VALUE } from '~/modules/sheets/formulas/errors'
import { type Argument, isArea, toNumber, toWords, type Value } from '~/modules/sheets/formulas/values'
import { readTime } from '~/packages/core/time/times'
import { define, type Kind, kindAt, type SheetFunction } from './definition'
import { kinds as kindsOfValues } from './kinds'
import { lists } from './lists'
import { ofRecords } from './ofRecords'
import { places } from './places'
import { ranks } from './ranks'
import { statistics } from './statistics'
import { steps } from './steps'
import { yearParts } from './yearParts'

/** Which one of a family is meant where a formula names the family alone. */
const usualMembers = {
  STDEV: 'S',
  VAR: 'S',
  PERCENTILE: 'INC',
  QUARTILE: 'INC',
  PERCENTRANK: 'INC',
  RANK: 'EQ',
  MODE: 'SNGL',
  CONFIDENCE: 'NORM',
  WEIBULL: 'DIST',
  // What the library has under these names is another function.
  TINV: 'T.INV.2T',
  CHIDIST: 'CHISQ.DIST.RT',
  CHIINV: 'CHISQ.INV.RT',
  FDIST: 'F.DIST.RT',
  FINV: 'F.INV.RT',
}

/** What they take their arguments for, where that is not always one value. */
const kindsOf: [names: RegExp, ...kinds: Kind[]][] = [
  [
    /^(?:SUMSQ|GEOMEAN|HARMEAN|AVEDEV|DEVSQ|KURT|SKEW(?:\.?P)?|GCD|MULTINOMIAL|MODE.*|(?:STDEV|VAR)(?:\.?[SP])?)$/,
    'numbers',
  ],
  [/^(?:SMALL|LARGE|IRR|MIRR|Z\.?TEST|(?:PERCENTILE|QUARTILE|PERCENTRANK)(?:\..*)?)$/, 'numbers', 'one'],
  [/^(?:NPV|FVSCHEDULE)$/, 'one', 'numbers'],
  [/^RANK(?:\..*)?$/, 'one', 'numbers', 'one'],
  [/^(?:FORECAST(?:\.LINEAR)?|XNPV)$/, 'one', 'range'],
  [/^PROB$/, 'range', 'range', 'one'],
  [/^SERIESSUM$/, 'one', 'one', 'one', 'range'],
  [/^(?:CHOOSECOLS|CHOOSEROWS|TAKE|DROP|EXPAND)$/, 'range', 'one'],
  [
    /^(?:CORREL|PEARSON|SLOPE|INTERCEPT|RSQ|STEYX|COVAR(?:IANCE.*)?|SUMX.*|CHI(?:SQ\.)?TEST|CHISQ\.TEST|IMSUM|IMPRODUCT|(?:AVERAGE|MAX|MIN|STDEV|VAR)P?A|STDEVPA|VARPA|FREQUENCY|GROWTH|TREND|LINEST|LOGEST|MMULT|TRANSPOSE|SORT|UNIQUE|HSTACK|VSTACK)$/,
    'range',
  ],
]
/** Two ranges side by side: a row counts where both have a number. */
const ofPairs = /^(?:CORREL|PEARSON|SLOPE|INTERCEPT|RSQ|STEYX|FORECAST(?:\.LINEAR)?|COVAR(?:IANCE\.[PS])?|SUMX.*|XNPV)$/

/** Older names, whose functions do without an argument of the younger ones: which one, and what it would be. */
const shorter: { [name: string]: [whole: string, at: number, value: boolean] } = {
  BETADIST: ['BETA.DIST', 3, true],
  HYPGEOMDIST: ['HYPGEOM.DIST', 4, false],
  LOGNORMDIST: ['LOGNORM.DIST', 3, true],
  NEGBINOMDIST: ['NEGBINOM.DIST', 3, false],
  NORMSDIST: ['NORM.S.DIST', 1, true],
}

/** They count all that is filled in, and break on ranges in the library. */
const ofFilled = 'AVERAGEA MAXA MINA STDEVA STDEVPA VARA VARPA IMSUM IMPRODUCT'.split(' ')

/** What is counted one by one up to an argument, and up to which number that takes no more than a moment. */
const countsTo: [names: RegExp, most: number, ...places: number[]][] = [
  [/^BESSEL/, 200_000, 1],
  [/^(?:(?:NEG)?BINOM|CRITBINOM|HYPGEOM|CHI)/, 200_000, 0, 1, 2, 3],
  [/^GAMMA$/, 200_000, 0],
  // What is measured may be an amount of money.
  [/^GAMMA/, 200_000, 1],
  [/^CUM(?:IPMT|PRINC)$/, 200_000, 1, 3, 4],
  [/^D?DB$/, 200_000, 2, 3],
  [/^MUNIT$/, 500, 0],
  // These fill up what is short: a text, or a range.
  [/^ROMAN$/, 3999, 0],
  [/^BASE$/, 255, 2],
  [/^(?:BIN|OCT|DEC|HEX)2/, 10, 1],
  [/^EXPAND$/, 500, 1, 2],
]

type Foreign = (...args: unknown[]) => unknown

const toRows = ({ rows, cols, values }: Exclude<Argument, Value>) =>
  Array.from({ length: rows }, (_, row) => values.slice(row * cols, (row + 1) * cols))

/** Several values come as rows, or as the only column. */
function readRows(rows: unknown[]): Argument {
  const values = rows.map((row) => (Array.isArray(row) ? row : [row]).map((value) => readResult(value)))
  const cols = values[0]?.length ?? 0
  if (cols === 0 || values.some(({ length }) => length !== cols)) return errorOf('#VALUE!')
  return { rows: values.length, cols, values: values.flat() }
}

function readResult(result: unknown): Value {
  // Always whole days, which the library counts from midnight here or in Greenwich.
  if (result instanceof Date) return Math.round(result.getHours() === 0 ? serialNow(result) : toSerial(result))
  if (result instanceof FormulaError) return result
  if (result instanceof Error) return errorOf(result.message)
  if (typeof result === 'number') return Number.isFinite(result) ? result : errorOf('#NUM!')
  return typeof result === 'string' || typeof result === 'boolean' ? result : errorOf('#VALUE!')
}

function adopt(work: Foreign, name: string): SheetFunction {
  const [, ...kinds] = kindsOf.find(([names]) => names.test(name)) ?? [name, 'one' as const]
  const [, most = 0, ...places] = countsTo.find(([names]) => names.test(name)) ?? [name]
  function valuesOf(area: Exclude<Argument, Value>, at: number, args: Argument[]): Value[][] {
    // To the library an empty cell is 0, and a heading an error.
    const beside = ofPairs.test(name) ? args.filter(isArea) : kindAt(kinds, at) === 'numbers' ? [area] : undefined
    if (!beside) return toRows(area)
    return [area.values.filter((_, place) => beside.every(({ values }) => typeof values[place] === 'number'))]
  }
  return define('', kinds, (args) => {
    const error = args.flatMap((one) => (isArea(one) ? one.values : [one])).find((one) => one instanceof FormulaError)
    if (error !== undefined) return error
    // A text that looks like a number counts as one, too.
    if (places.some((at) => Math.abs(Number(args[at])) > most)) return NUM
    try {
      const result = work(...args.map((one, at) => (isArea(one) ? valuesOf(one, at, args) : one)))
      return Array.isArray(result) ? readRows(result) : readResult(result)
    } catch {
      return errorOf('#VALUE!')
    }
  })
}

const named = (of: object, before = '') =>
  Object.entries(of).flatMap(([name, work]): [string, Foreign][] =>
    typeof work === 'function' ? [[before + name, work as Foreign]] : [],
  )

const upperCase = (written: unknown) => (typeof written === 'string' ? written.toUpperCase() : written)
const isNumber = (result: unknown) => typeof result === 'number' && Number.isFinite(result)

/** What the library gives a number, an error or a form that no spreadsheet gives. */
const mended: [names: string, change: (work: Foreign) => Foreign][] = [
  [
    'BASE BIN2HEX DEC2HEX OCT2HEX',
    (work) =>
      (...args) =>
        upperCase(work(...args)),
  ],
  ['CLEAN', (work) => (text) => work(toWords((text ?? null) as Value))],
  [
    'DOLLAR',
    (work) =>
      (amount, ...places) =>
        (Number(amount) < 0 ? '-' : '') + String(work(Math.abs(Number(amount)), ...places)),
  ],
  [
    'GCD',
    (work) =>
      (...lists) =>
        work(lists.flat(2).map((number) => Math.trunc(Number(number)))),
  ],
  [
    'IPMT PPMT',
    (work) =>
      (rate, period, periods, ...more) =>
        Number(period) >= 1 && Number(period) <= Number(periods) ? work(rate, period, periods, ...more) : NUM,
  ],
  [
    'LOG',
    (work) =>
      (number, base = 10) =>
        Number(base) > 0 ? work(number, base) : NUM,
  ],
  [
    'PERCENTRANK PERCENTRANK.INC PERCENTRANK.EXC',
    (work) =>
      (...args) => {
        const share = work(...args)
        return isNumber(share) ? share : NA
      },
  ],
]

/** Without its day. */
function timeIn(text: unknown): unknown {
  const number = toNumber((text ?? null) as Value)
  if (typeof number === 'number') return number % 1
  const [hours, minutes] = readTime(String(text))?.split(':').map(Number) ?? []
  return hours === undefined || minutes === undefined ? VALUE : (hours * 60 + minutes) / 1440
}

function ofLibrary(): Map<string, Foreign> {
  const found = new Map(named(library).filter(([name]) => /^[A-Z]/.test(name)))
  const addFamily = (family: string, members: object) => {
    for (const [name, work] of named(members, `${family}.`)) found.set(name, work)
    for (const [name, more] of Object.entries(members)) if (more) addFamily(`${family}.${name}`, more)
  }
  for (const [family, members] of Object.entries(library))
    if (/^[A-Z]/.test(family) && members) addFamily(family, members)
  for (const [name, usual] of Object.entries(usualMembers)) {
    const work = found.get(`${name}.${usual}`) ?? found.get(usual)
    if (work) found.set(name, work)
  }
  for (const [name, [whole, at, value]] of Object.entries(shorter)) {
    const work = found.get(whole)
    if (work) found.set(name, (...args) => work(...args.slice(0, at), value, ...args.slice(at)))
  }
  for (const name of ofFilled) {
    const work = found.get(name)
    if (work) found.set(name, (...args) => work(...args.flat(2).filter((value) => value !== null)))
  }
  const { T, CHISQ, FORECAST } = library
  // The library knows it only from 1 on, and of large numbers it says that they are certain.
  const beyond: Foreign = (x, freedom) => 1 - Number(CHISQ.DIST(x, freedom, true))
  for (const name of ['CHISQ.DIST.RT', 'CHIDIST']) found.set(name, beyond)
  found.set('TDIST', (x, freedom, tails) => Number(T.DIST.RT(x, freedom)) * (tails === 2 ? 2 : 1))
  found.set('INTERCEPT', (ys, xs) => FORECAST(0, ys, xs))
  for (const [names, change] of mended)
    for (const name of names.split(' ')) {
      const work = found.get(name)
      if (work) found.set(name, change(work))
    }
  found.set('TIMEVALUE', timeIn)
  // The library takes the height first.
  found.set('ATAN2', (x, y) => (x === 0 && y === 0 ? errorOf('#DIV/0!') : Math.atan2(Number(y), Number(x))))
  // The first gives 0, whatever is asked. The others are no names of other programs.
  for (const name of ['ACCRINT', 'NETWORKDAYSINTL', 'WORKDAYINTL']) found.delete(name)
  return found
}

/** All that are not among the usual ones. What a file says of its results is compared with what they give. */
export const otherFunctions: ReadonlyMap<string, SheetFunction> = new Map(
  [
    ...Array.from(ofLibrary(), ([name, work]): [string, SheetFunction] => [name, adopt(work, name)]),
    ...Object.entries({
      ...ofRecords,
      ...statistics,
      ...steps,
      ...kindsOfValues,
      ...lists,
      ...places,
      ...ranks,
      ...yearParts,
    }),
  ].map(([name, found]) => [name, { ...found, isRare: true }]),
)
