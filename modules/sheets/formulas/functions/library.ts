import { conditions } from './conditions'
import { days } from './days'
import type { Functions, SheetFunction } from './definition'
import { lookups } from './lookups'
import { mathematics } from './mathematics'
import { texts } from './texts'

const own: Functions = { ...mathematics, ...conditions, ...lookups, ...texts, ...days }

/** Those that people look for among the many that arrive when one of them is first used. */
const rare: { [name: string]: string } = {
  ADDRESS: 'row, column, [type]',
  CEILING: 'number, step',
  CORREL: 'range1, range2',
  EXP: 'number',
  FACT: 'number',
  FILTER: 'range, condition, [if none]',
  FLOOR: 'number, step',
  FORECAST: 'x, known y, known x',
  FV: 'rate, periods, payment, [present value], [type]',
  GCD: 'number1, [number2], …',
  INDIRECT: 'address',
  IPMT: 'rate, period, periods, present value, [future value], [type]',
  IRR: 'values, [guess]',
  LARGE: 'range, place',
  LCM: 'number1, [number2], …',
  LET: 'name, value, result',
  LN: 'number',
  LOG: 'number, [base]',
  LOG10: 'number',
  MROUND: 'number, multiple',
  NPER: 'rate, payment, present value, [future value], [type]',
  NPV: 'rate, value1, [value2], …',
  OFFSET: 'cell, rows, columns, [height], [width]',
  PERCENTILE: 'range, share',
  PMT: 'rate, periods, present value, [future value], [type]',
  PPMT: 'rate, period, periods, present value, [future value], [type]',
  PV: 'rate, periods, payment, [future value], [type]',
  QUARTILE: 'range, quarter',
  RATE: 'periods, payment, present value, [future value], [type]',
  SEQUENCE: 'rows, [columns], [start], [step]',
  SLN: 'cost, salvage, life',
  SMALL: 'range, place',
  SORT: 'range, [column], [order]',
  STDEV: 'number1, [number2], …',
  TRANSPOSE: 'range',
  TRUNC: 'number, [places]',
  UNIQUE: 'range',
  VAR: 'number1, [number2], …',
}

export type FunctionCatalogEntry = { name: string; syntax: string }

const listed = (name: string, parameters: string): FunctionCatalogEntry => ({ name, syntax: `${name}(${parameters})` })

export const functionCatalog: FunctionCatalogEntry[] = [
  ...Object.entries(own).map(([name, { syntax }]) => listed(name, syntax)),
  ...Object.entries(rare).map(([name, syntax]) => listed(name, syntax)),
  // What people look for most has the shortest names.
].toSorted((one, other) => one.name.length - other.name.length || one.name.localeCompare(other.name))

let others: ReadonlyMap<string, SheetFunction> | undefined
let arriving: Promise<void> | undefined

/** Fetches all functions that are not in here. */
export function loadOtherFunctions(): Promise<void> {
  arriving ??= import('./others').then(({ otherFunctions }) => {
    others = otherFunctions
  })
  return arriving
}

/** "waiting" for one that may be among those that have to be fetched first. */
export function findFunction(name: string): SheetFunction | 'waiting' | undefined {
  const found = Object.hasOwn(own, name) ? own[name] : undefined
  if (found) return found
  return others ? others.get(name) : 'waiting'
}
