import {
  type CellPosition,
  type CellRange,
  overlap,
  boundsOf,
  rangeOf,
  type RangeBounds,
} from '~/modules/sheets/model/address'
import { mergesOf, type OpenSheet } from '~/modules/sheets/model/openSheet'

/** Where the person is: which cell, and what is chosen around it. */
export type Selection = {
  active: CellPosition
  range: CellRange
  /** The corner that moves while the choice is made larger. */
  head?: CellPosition
  /** Nobody has to be led there: it was chosen by hand, or lies where one is. */
  isInView?: boolean
}

export const selectionAt = (active: CellPosition): Selection => ({ active, range: { start: active, end: active } })

/** The first cell of a sheet, with all that is merged to it. */
export function firstSelection(sheet: OpenSheet | undefined): Selection {
  const first = selectionAt({ row: 0, col: 0 })
  return sheet ? { ...first, range: expandRangeOverMerges(first.range, mergesOf(sheet)) } : first
}

/** A choice never holds a part of merged cells only. */
export function expandRangeOverMerges(range: CellRange, merges: RangeBounds[]): CellRange {
  let area = boundsOf(range)
  let isGrowing = merges.length > 0
  while (isGrowing) {
    isGrowing = false
    for (const one of merges) {
      const merge = boundsOf(rangeOf(one))
      if (!overlap(area, merge)) continue
      const grown = {
        startRow: Math.min(area.startRow, merge.startRow),
        endRow: Math.max(area.endRow, merge.endRow),
        startCol: Math.min(area.startCol, merge.startCol),
        endCol: Math.max(area.endCol, merge.endCol),
      }
      isGrowing ||= Object.keys(grown).some(
        (side) => grown[side as keyof RangeBounds] !== area[side as keyof RangeBounds],
      )
      area = grown
    }
  }
  return rangeOf(area)
}

/** Remembers places by the numbers that belong to them, and finds them again after rows or columns came or went. */
export function keepPlaces(sheet: OpenSheet, { active, range }: Selection): () => Selection {
  const idsOf = ({ row, col }: CellPosition) => ({ row: sheet.rows.slotAt(row), col: sheet.cols.idAt(col) })
  const [cell, start, end] = [active, range.start, range.end].map(idsOf)
  const find = (ids: CellPosition | undefined): CellPosition => ({
    row: Math.max(0, sheet.rows.nearestSlot(ids?.row ?? 0, 1)),
    col: Math.max(0, sheet.cols.nearest(ids?.col ?? 0, 1)),
  })
  return () => ({ active: find(cell), range: { start: find(start), end: find(end) } })
}
