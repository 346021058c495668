import type { Book } from '~/modules/sheets/book/openBook'
import { findFormulaReferences, moveReferences, sheetPrefix } from '~/modules/sheets/formulas/references'
import { toShownFormula, toStoredFormula } from '~/modules/sheets/formulas/storedFormula'
import { boundsOf, cellKey, isWithin, type RangeBounds } from '~/modules/sheets/model/address'
import { nameOf, type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import { keyIn } from '~/modules/sheets/model/workbook'

type Move = { from: OpenSheet; area: RangeBounds; to: OpenSheet; down: number; across: number }

/** Formulas go on reading the same cells when a block is moved: those in it, and all others. */
export function followMove({ workbook }: Pick<Book, 'workbook'>, { from, area, to, down, across }: Move) {
  /** A stored formula of one sheet as it is stored in another, or in its own, once the block has moved. */
  function follow(formula: string, home: OpenSheet, next = home): string {
    const shown = toShownFormula(formula, home, workbook)
    let written = shown
    for (const { text, start, end, range, sheet: named } of findFormulaReferences(shown).toReversed()) {
      const sheet = named === undefined ? home : workbook.byName(named)
      const { startRow, startCol, endRow, endCol } = boundsOf(range)
      const isMoved = sheet === from && isWithin(startRow, startCol, area) && isWithin(endRow, endCol, area)
      if (!sheet || (!isMoved && home === next)) continue
      const place = isMoved ? to : sheet
      const cells = text.slice(text.lastIndexOf('!') + 1)
      const prefix = place === next ? '' : sheetPrefix(nameOf(place))
      written = `${written.slice(0, start)}${prefix}${isMoved ? moveReferences(cells, down, across) : cells}${written.slice(end)}`
    }
    return written === shown && home === next ? formula : toStoredFormula(written, next, workbook)
  }

  /** What has to be written in all other cells. */
  function others(): Write[] {
    const writes: Write[] = []
    for (const sheet of workbook.order()) {
      if (sheet.settings.get('isProtected') === true) continue
      for (const [row, cells] of sheet.cells)
        for (const [col, cell] of cells) {
          const next = cell.formula === undefined ? undefined : follow(cell.formula, sheet)
          if (next !== cell.formula) writes.push(['cells', keyIn(sheet, cellKey(row, col)), { ...cell, formula: next }])
        }
    }
    return writes
  }
  return { follow, others }
}
