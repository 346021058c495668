import { serialNow, toSerial } from '~/modules/sheets/formats/dates'
import { errorOf, FormulaError } from '~/modules/sheets/formulas/errors'
import { type Argument, isArea, type Value } from '~/modules/sheets/formulas/values'
import { conditions } from './conditions'
import { days } from './days'
import type { Functions, SheetFunction } from './definition'
import { lookups } from './lookups'
import { mathematics } from './mathematics'
import { texts } from './texts'

const own: Functions = { ...mathematics, ...conditions, ...lookups, ...texts, ...days }

/** Those that people look for among the many that arrive when one of them is first used. */
const rare: { [name: string]: string } = {
  CEILING: 'number, step',
  CORREL: 'range1, range2',
  EXP: 'number',
  FACT: 'number',
  FLOOR: 'number, step',
  FORECAST: 'x, known y, known x',
  FV: 'rate, periods, payment, [present value], [type]',
  GCD: 'number1, [number2], …',
  IPMT: 'rate, period, periods, present value, [future value], [type]',
  IRR: 'values, [guess]',
  LARGE: 'range, place',
  LCM: 'number1, [number2], …',
  LN: 'number',
  LOG: 'number, [base]',
  LOG10: 'number',
  MROUND: 'number, multiple',
  NPER: 'rate, payment, present value, [future value], [type]',
  NPV: 'rate, value1, [value2], …',
  PERCENTILE: 'range, share',
  PMT: 'rate, periods, present value, [future value], [type]',
  PPMT: 'rate, period, periods, present value, [future value], [type]',
  PV: 'rate, periods, payment, [future value], [type]',
  QUARTILE: 'range, quarter',
  RATE: 'periods, payment, present value, [future value], [type]',
  SLN: 'cost, salvage, life',
  SMALL: 'range, place',
  STDEV: 'number1, [number2], …',
  TRUNC: 'number, [places]',
  VAR: 'number1, [number2], …',
}

export type FunctionCatalogEntry = { name: string; syntax: string }

const listed = (name: string, parameters: string): FunctionCatalogEntry => ({ name, syntax: `${name}(${parameters})` })

export const functionCatalog: FunctionCatalogEntry[] = [
  ...Object.entries(own).map(([name, { syntax }]) => listed(name, syntax)),
  ...Object.entries(rare).map(([name, syntax]) => listed(name, syntax)),
  // What people look for most has the shortest names.
].toSorted((one, other) => one.name.length - other.name.length || one.name.localeCompare(other.name))

/** Which one of a family is meant where a formula names the family alone. */
const usualMembers = {
  STDEV: 'S',
  VAR: 'S',
  PERCENTILE: 'INC',
  QUARTILE: 'INC',
  PERCENTRANK: 'INC',
  RANK: 'EQ',
  MODE: 'SNGL',
}

/** Those for which only the numbers of a range count: to the library an empty cell is 0, and a heading an error. */
const ofNumbersOnly =
  /^(?:SMALL|LARGE|TRIMMEAN|NPV|IRR|SUMSQ|GEOMEAN|HARMEAN|AVEDEV|DEVSQ|KURT|SKEW|GCD|LCM|(?:STDEV|VAR|PERCENTILE|QUARTILE|PERCENTRANK|RANK|MODE)(?:\..*)?)$/
/** The same for two ranges side by side: a row counts where both have a number. */
const ofPairs = /^(?:CORREL|PEARSON|SLOPE|INTERCEPT|RSQ|STEYX|FORECAST(?:\.LINEAR)?|COVARIANCE\.[PS]|XIRR|XNPV)$/

type Foreign = (...args: unknown[]) => unknown
let others: Map<string, Foreign> | undefined
let arriving: Promise<void> | undefined

/** Fetches all functions that are not in here. */
export function loadOtherFunctions(): Promise<void> {
  arriving ??= import('@formulajs/formulajs').then((library) => {
    const named = (of: object, before = '') =>
      Object.entries(of).flatMap(([name, work]): [string, Foreign][] =>
        typeof work === 'function' ? [[before + name, work as Foreign]] : [],
      )
    others = new Map(named(library).filter(([name]) => /^[A-Z]/.test(name)))
    for (const [family, members] of Object.entries(library))
      if (/^[A-Z]/.test(family) && members)
        for (const [name, work] of named(members, `${family}.`)) others.set(name, work)
    for (const [name, usual] of Object.entries(usualMembers)) {
      const work = others.get(`${name}.${usual}`)
      if (work) others.set(name, work)
    }
  })
  return arriving
}

const toRows = ({ rows, cols, values }: Exclude<Argument, Value>) =>
  Array.from({ length: rows }, (_, row) => values.slice(row * cols, (row + 1) * cols))

function readResult(result: unknown): Value {
  // Always whole days, which the library counts from midnight here or in Greenwich.
  if (result instanceof Date) return Math.round(result.getHours() === 0 ? serialNow(result) : toSerial(result))
  if (result instanceof Error) return errorOf(result.message)
  if (typeof result === 'number') return Number.isFinite(result) ? result : errorOf('#NUM!')
  return typeof result === 'string' || typeof result === 'boolean' ? result : errorOf('#VALUE!')
}

function adopt(work: Foreign, name: string): SheetFunction {
  function valuesOf(area: Exclude<Argument, Value>, args: Argument[]): Value[][] {
    const beside = ofPairs.test(name) ? args.filter(isArea) : ofNumbersOnly.test(name) ? [area] : undefined
    if (!beside) return toRows(area)
    return [area.values.filter((_, at) => beside.every(({ values }) => typeof values[at] === 'number'))]
  }
  return {
    syntax: '',
    run(args) {
      const error = args.flatMap((one) => (isArea(one) ? one.values : [one])).find((one) => one instanceof FormulaError)
      if (error !== undefined) return error
      try {
        return readResult(work(...args.map((one) => (isArea(one) ? valuesOf(one, args) : one))))
      } catch {
        return errorOf('#VALUE!')
      }
    },
  }
}

/** "waiting" for one that may be among those that have to be fetched first. */
export function findFunction(name: string): SheetFunction | 'waiting' | undefined {
  const found = Object.hasOwn(own, name) ? own[name] : undefined
  if (found) return found
  if (!others) return 'waiting'
  const other = others.get(name)
  return other && adopt(other, name)
}
