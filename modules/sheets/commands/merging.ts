/*
 * Merges and parts cells. A merge is a setting of the sheet, named after its first cell and
 * holding its last, so parting needs only the first. toggleMerge parts whatever the area touches,
 * and merges only where nothing is merged yet.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { isWithin, overlap, type RangeBounds } from '~/modules/sheets/model/address'
import { areaKeys, cellAt, mergesOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { cellsIn, writeCell } from './cells'

export const mergeCells = (sheet: OpenSheet, area: RangeBounds): Write => {
  const [first, last] = areaKeys(sheet, area)
  return ['settings', keyIn(sheet, `merge:${first}`), last]
}
export const partCells = (sheet: OpenSheet, merge: RangeBounds): Write => [
  'settings',
  keyIn(sheet, `merge:${areaKeys(sheet, merge)[0]}`),
  null,
]

/** The merged cells that hide a place: nobody would see what stands there, and sums would count it. */
export const mergeOver = (merges: RangeBounds[], row: number, col: number): RangeBounds | undefined =>
  merges.find((merge) => isWithin(row, col, merge) && (row > merge.startRow || col > merge.startCol))

/** Makes one cell of the chosen ones, or parts those that are merged there. */
export function toggleMerge(book: Book, area: RangeBounds): void {
  const sheet = book.sheet()
  // Touching a merge is enough: all those that overlap are parted, and nothing new is merged in
  // that step.
  const merged = mergesOf(sheet).filter((merge) => overlap(merge, area))
  const parted = merged.map((merge) => partCells(sheet, merge))
  if (merged.length > 0) return void book.change(text('sheets:step.part', 'Unmerge cells'), parted)
  // A 0 counts as filled; cells with just a look do not.
  const filled = [...cellsIn(sheet, area)].filter(
    ([, , { value, formula }]) => (value !== null && value !== '') || formula,
  )
  // cellsIn goes row by row from the left, so with texts in B1 and A2 the one in B1 is kept and
  // moves to A1.
  const [first] = filled
  const writes: Write[] = filled.map(([row, col, { format }]) => writeCell(sheet, row, col, { value: null, format }))
  if (first) {
    const format = cellAt(sheet, area.startRow, area.startCol)?.format ?? first[2].format
    // Has to follow the writes that empty the cells, because the first filled cell may itself be
    // the corner.
    writes.push(writeCell(sheet, area.startRow, area.startCol, { ...first[2], format }))
  }
  const isDone = book.change(text('sheets:step.merge', 'Merge cells'), [...writes, mergeCells(sheet, area)])
  // With a single filled cell nothing was lost, so there is nothing to tell.
  if (isDone && filled.length > 1)
    showToast({
      title: translations.t('sheets:mergedFirst', 'Only the first text was kept'),
      action: { label: translations.t('common:undo', 'Undo'), onClick: book.history.undo },
    })
  return undefined
}
