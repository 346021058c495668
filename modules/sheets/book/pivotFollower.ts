import type { Calculation } from '~/modules/sheets/calculation/calculate'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import type { Workbook } from '~/modules/sheets/model/workbook'

/** While somebody types, a table of thousands of rows need not be summarised after each letter. */
const pause = 120
/** One pivot table may read another one, or a formula that reads it. */
const mostRounds = 4

export type PivotFollower = {
  /** After each change. */
  follow: () => void
  /** Ends once no table is behind what it reads, as whoever reads a version elsewhere sees its cells as they were saved. */
  settle: () => Promise<void>
}

/** Keeps pivot tables up to date, in this page alone: each page works them out by itself. */
export function createPivotFollower(
  open: { workbook: Workbook; calculation: Calculation; customs: Customs },
  tellChanged: () => void,
): PivotFollower {
  const { workbook, calculation } = open
  let timer: ReturnType<typeof setTimeout> | undefined
  let isBehind = false
  const refresh = async () => {
    const { refreshPivots } = await import('~/modules/sheets/pivot/refreshPivots')
    for (let round = 1; round <= mostRounds; round++) {
      // oxlint-disable-next-line no-await-in-loop -- formulas that read the table are worked out before the next one reads them
      await calculation.settle()
      isBehind = false
      const writes = refreshPivots(open)
      if (writes.length === 0) return
      calculation.follow(workbook.write(writes))
      isBehind = round < mostRounds
      tellChanged()
    }
  }
  return {
    follow() {
      if (!workbook.order().some(({ settings }) => settings.has('pivot'))) return
      isBehind = true
      clearTimeout(timer)
      timer = setTimeout(() => void refresh(), pause)
    },
    async settle() {
      // What people wrote themselves is saved in any case.
      if (isBehind) await refresh().catch((problem: unknown) => console.error('Pivot tables stay behind:', problem))
    },
  }
}
