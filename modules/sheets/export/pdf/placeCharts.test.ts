/*
 * Checks where charts land on paper and that rows leave room for the frozen ones at the head of
 * later pages. The expected places are worked out from a page of 210 by 297 mm, with the table
 * beginning at 17 and a margin of 18 below.
 */
import { expect, it } from 'vitest'
import { geometryOf } from '~/modules/sheets/grid/geometry'
import { createOpenSheet } from '~/modules/sheets/model/openSheet'
import { rowTops } from './paperTable'
import { placeChartOnPage, PX_TO_MM } from './placeCharts'

const layout = {
  scale: 1,
  startY: 17,
  inclRows: false,
  inclCols: false,
  sheetFirstPage: 3,
  sheetLastPage: 5,
  pageWidth: 210,
  pageHeight: 297,
}
/**
 * 262 mm of table on each page.
 */
const usable = 297 - 17 - 18
/**
 * An x of 52 is where the first column begins, so the chart stands right at the margin.
 */
const chart = { x: 52, y: 0, width: 200, height: 100 }
const down = (pages: number) => ({ ...chart, y: (pages * usable) / PX_TO_MM })

it('places charts on the page where they stand on the grid', () => {
  expect(placeChartOnPage(chart, layout)).toMatchObject({ page: 3, left: 15, top: 17, width: 200 * PX_TO_MM })
  // One and a half pages down is the second page of the sheet, 131 mm below its start.
  const second = placeChartOnPage(down(1.5), layout)
  expect(second?.page).toBe(4)
  expect(second?.top).toBeCloseTo(17 + usable / 2)
  // Below the last page it stands at the end of that one.
  expect(placeChartOnPage(down(8.99), layout)).toMatchObject({ page: 5, top: 297 - 18 - 100 * PX_TO_MM })
})

it('makes a wide chart as small as the page, in its proportions, and leaves out what cannot be seen', () => {
  // About 529 by 265 mm, shrunk to the 180 between the margins.
  const wide = placeChartOnPage({ ...chart, width: 2000, height: 1000 }, layout)
  expect(wide).toMatchObject({ left: 15, width: 180 })
  expect(wide?.height).toBeCloseTo(90)
  // Shrunk to 180 mm in width it would be 0.9 high, below the least height that is drawn.
  expect(placeChartOnPage({ ...chart, width: 20_000, height: 100 }, layout)).toBeUndefined()
})

it.each([24, 41.26])('leaves room on each page for the rows that stay in view, above rows of %s pixels', (size) => {
  const sheet = createOpenSheet('a')
  sheet.settings.set('frozenRows', 2)
  for (let row = 2; row < 120; row++) sheet.rows.sizes.set(row, size)
  const tops = rowTops(geometryOf(sheet, { rows: 120, cols: 4 }), 119, layout)
  // The first row of each further page; the last entry is the end of the table, not a row.
  const begun = tops
    .slice(0, -1)
    .filter((top, row) => row > 0 && Math.floor(top / usable) > Math.floor((tops[row - 1] ?? 0) / usable))
  expect(begun.length).toBeGreaterThan(2)
  for (const [page, top] of begun.entries()) expect(top - (page + 1) * usable).toBeCloseTo(48 * PX_TO_MM)
})
