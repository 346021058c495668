import { type Argument, eachOf } from '~/modules/sheets/formulas/values'
import type { RangeBounds } from '~/modules/sheets/model/address'

/** Where the formula stands. */
export type Home = {
  row: number
  col: number
  /** Cells that no formula names, as OFFSET finds them. The sheet is written as before a cell. */
  areaAt?: (area: RangeBounds, sheet?: string) => Argument
}

/**
 * What a function takes an argument for. Of "one" value it gives a result for each cell of a range. In a "range", which keeps its place
 * and size, also a single cell may be empty or hold a word without counting; of "numbers" only those are left.
 */
export type Kind = 'one' | 'range' | 'numbers'

type More = {
  /** Has another result each time, or each day. */
  isVolatile?: boolean
  /** Wants to know where its first argument lies, not what stands there: that may be the formula itself. */
  isPlaced?: boolean
  /** One of the many of which few people know what they give, so that nobody would notice a wrong result. */
  isRare?: boolean
  /** The place of an argument that begins where it says, and is as large as the first one. */
  sized?: number
}
export type SheetFunction = More & {
  /** As it is shown to the person: "ROUND(number, places)". */
  syntax: string
  /** Of each argument. The last one holds for all that follow. */
  kinds: Kind[]
  run: (args: Argument[], home: Home) => Argument
}
export type Functions = { [name: string]: SheetFunction }

export const kindAt = (kinds: Kind[], at: number): Kind => kinds[at] ?? kinds.at(-1) ?? 'one'

export const define = (syntax: string, kinds: Kind[], run: SheetFunction['run'], more?: More): SheetFunction => ({
  syntax,
  kinds,
  run: (args, home) =>
    eachOf(
      args,
      (at) => kindAt(kinds, at) === 'one',
      (own) => run(own, home),
    ),
  ...more,
})
