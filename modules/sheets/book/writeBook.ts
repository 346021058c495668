import type { Calculation } from '~/modules/sheets/calculation/calculate'
import { packedRows, storedFrame } from '~/modules/sheets/model/storedWorkbook'
import type { Workbook } from '~/modules/sheets/model/workbook'
import { breathe } from '~/shared/drawing/svg/inSlices'

/** So much is written in a moment that nobody notices. */
const atOnce = 20_000
/** In milliseconds: a slice of work, and the rest after it, so that writing takes a twentieth of the time. */
const slice = 8
const rest = slice * 19

export const countCells = ({ sheets }: Pick<Workbook, 'sheets'>): number => {
  let count = 0
  for (const { cells } of sheets.values()) for (const row of cells.values()) count += row.size
  return count
}

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

type Open = { workbook: Workbook; calculation: Pick<Calculation, 'valueAt'>; activeSheetId: string; currency: string }

/**
 * The file of a workbook. A large one is written while people work on; what they change meanwhile lies in the log of what is
 * written together, and comes with the next save. `isUrgent` is asked again and again: somebody may be leaving.
 */
export async function writeBook(
  { workbook, calculation, activeSheetId, currency }: Open,
  isUrgent: () => boolean,
): Promise<Blob> {
  const pieces: string[] = [
    `{"activeSheetId":${JSON.stringify(activeSheetId)},"currency":${JSON.stringify(currency)},"sheetsByRow":[`,
  ]
  const isLarge = countCells(workbook) > atOnce
  let since = performance.now()
  for (const [at, sheet] of workbook.order().entries()) {
    const frame = JSON.stringify(storedFrame(sheet))
    pieces.push(`${at > 0 ? ',' : ''}${frame.slice(0, -1)},"cells":[`)
    let isFirst = true
    for (const row of packedRows(sheet, workbook, calculation.valueAt)) {
      pieces.push(`${isFirst ? '' : ','}${JSON.stringify(row)}`)
      isFirst = false
      if (!isLarge || performance.now() - since < slice) continue
      // oxlint-disable-next-line no-await-in-loop -- the page draws and answers in between
      await (isUrgent() ? breathe() : pause(rest))
      since = performance.now()
    }
    pieces.push(']}')
  }
  pieces.push(']}')
  return new Blob(pieces, { type: 'application/json' })
}
