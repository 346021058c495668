import type { Page } from '@playwright/test'

/** A cell of the open sheet. Cells that scroll sideways lie apart from the number of their row, which owns them. Rows out of view wait to be used again. */
export const sheetCell = (page: Page, row: number, col: number) => {
  const head = `@aria-rowindex="${row}"`
  const cells = page.locator(
    `xpath=//*[@role="gridcell"][@aria-colindex="${col}"][parent::*[${head}] or parent::*/@id = //*[${head}]/@aria-owns]`,
  )
  return cells.filter({ visible: true })
}
