import type { Calculation } from '~/modules/sheets/calculation/calculate'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import type { Workbook } from '~/modules/sheets/model/workbook'

/** While somebody types, a table of thousands of rows need not be summarised after each letter. */
const pause = 120
/** One pivot table may read another one, or a formula that reads it. */
const mostRounds = 4

/**
 * Keeps pivot tables up to date, in this page alone: each page works them out by itself. Gives back what has to be called after
 * a change.
 */
export function createPivotFollower(
  open: { workbook: Workbook; calculation: Calculation; customs: Customs },
  tellChanged: () => void,
): () => void {
  const { workbook, calculation } = open
  let timer: ReturnType<typeof setTimeout> | undefined
  const refresh = async () => {
    const { refreshPivots } = await import('~/modules/sheets/pivot/refreshPivots')
    for (let round = 0; round < mostRounds; round++) {
      const writes = refreshPivots(open)
      if (writes.length === 0) return
      calculation.follow(workbook.write(writes))
      tellChanged()
    }
  }
  return () => {
    if (!workbook.order().some(({ settings }) => settings.has('pivot'))) return
    clearTimeout(timer)
    timer = setTimeout(() => void refresh(), pause)
  }
}
