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

type Foreign = (...args: unknown[]) => unknown
let others: Map<string, Foreign> | undefined
let arriving: Promise<void> | undefined

/** Fetches all functions that are not in here. */
export function loadOtherFunctions(): Promise<void> {
  arriving ??= import('@formulajs/formulajs').then((library) => {
    const names = Object.entries(library).filter(([name, work]) => /^[A-Z]/.test(name) && typeof work === 'function')
    others = new Map(names.map(([name, work]) => [name, work as Foreign]))
  })
  return arriving
}

const toRows = ({ rows, cols, values }: Exclude<Argument, Value>) =>
  Array.from({ length: rows }, (_, row) => values.slice(row * cols, (row + 1) * cols))

function readResult(result: unknown): Value {
  if (result instanceof Error) return errorOf(result.message)
  if (typeof result === 'number') return Number.isFinite(result) ? result : errorOf('#NUM!')
  return typeof result === 'string' || typeof result === 'boolean' ? result : errorOf('#VALUE!')
}

function adopt(work: Foreign): SheetFunction {
  return {
    syntax: '',
    run(args) {
      const error = args.flatMap((one) => (isArea(one) ? one.values : [one])).find((one) => one instanceof FormulaError)
      if (error !== undefined) return error
      try {
        return readResult(work(...args.map((one) => (isArea(one) ? toRows(one) : one))))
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
  return other && adopt(other)
}
