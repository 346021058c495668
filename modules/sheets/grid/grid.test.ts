/*
 * Pins down the arithmetic behind moving, choosing and scrolling on the grid with worked numbers.
 * The functions get plain positions and areas, and only the scrolling test makes a sheet, for its
 * frozen rows.
 */
import { expect, it } from 'vitest'
import { expandRangeOverMerges } from '~/modules/sheets/book/selection'
import { createOpenSheet } from '~/modules/sheets/model/openSheet'
import { boundsOf, rangeName } from '~/modules/sheets/model/address'
import { geometryOf, getCellViewportRect, jumpToDataEdge, scrollCellIntoView } from './geometry'
import { reached } from './gridMarks'

const filled = new Set(['0 0', '1 0', '2 0', '3 0', '4 0', '9 0'])
const jump = (row: number, rows: number, cols = 0) =>
  jumpToDataEdge(row, 0, rows, cols, (r, c) => filled.has(`${r} ${c}`))

it('jumps from block to block, and then to the edge of the sheet', () => {
  // From row 0 the next cell is filled, so the jump runs to 5 and steps back to 4. From 9 nothing
  // follows, so it runs off the sheet and is held at 9999.
  expect([jump(0, 1).row, jump(4, 1).row, jump(9, 1).row, jump(6, 1).row]).toEqual([4, 9, 9999, 9])
  expect(jump(4, 0, 1).col).toBe(255)
})

it('grows a choice over merged cells, also over those that it reaches then', () => {
  const merges = [
    { startRow: 2, endRow: 4, startCol: 2, endCol: 3 },
    { startRow: 4, endRow: 5, startCol: 1, endCol: 1 },
  ]
  // B2:C3 touches the first merge and becomes B2:D5, which only then reaches the second one in
  // B5:B6.
  const range = { start: { row: 1, col: 1 }, end: { row: 2, col: 2 } }
  expect(rangeName(boundsOf(expandRangeOverMerges(range, merges)))).toBe('B2:D6')
})

it('scrolls just as far as needed, past what is frozen', () => {
  const sheet = createOpenSheet('a')
  sheet.settings.set('frozenRows', 2)
  const geometry = geometryOf(sheet, { rows: 200, cols: 26 })
  const view = { top: 240, left: 0, width: 600, height: 28 + 240 }
  const scroll = (row: number) => scrollCellIntoView(geometry, { row, col: 0 }, view).top
  // Frozen rows cover 48 pixels: row 11 starts at 264, so the view goes to 216. Row 20 ends at
  // 504, less 240 of room gives 264.
  expect([scroll(19), scroll(20), scroll(11), scroll(1)]).toEqual([240, 264, 216, 24])
  const rect = (row: number) =>
    getCellViewportRect(geometry, { startRow: row, endRow: row, startCol: 1, endCol: 1 }, view)
  expect([rect(1).top, rect(12).top, rect(12).left]).toEqual([28 + 24, 28 + 48, 152])
})

it('fills what lies between the source and the pointer', () => {
  const source = { startRow: 0, endRow: 1, startCol: 0, endCol: 0 }
  expect(rangeName(reached(source, { row: 3, col: 1 }))).toBe('A1:B4')
})
