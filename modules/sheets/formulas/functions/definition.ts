import type { Argument, Value } from '~/modules/sheets/formulas/values'

/** Where the formula stands. */
export type Home = { row: number; col: number }
export type SheetFunction = {
  /** As it is shown to the person: "ROUND(number, places)". */
  syntax: string
  run: (args: Argument[], home: Home) => Argument
  /** Has another result each time, or each day. */
  isVolatile?: boolean
}
export type Functions = { [name: string]: SheetFunction }

export const define = (parameters: string, run: SheetFunction['run'], more?: Pick<SheetFunction, 'isVolatile'>) => ({
  syntax: parameters,
  run,
  ...more,
})

export type Scalar = (...values: Value[]) => Value
