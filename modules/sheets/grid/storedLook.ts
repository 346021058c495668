/*
 * Opens stored data as a workbook and pairs it with a calculation that only reads what the cells
 * hold. Formulas do not run, so the painter can draw from it without a calculation having begun.
 */
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { cellAt } from '~/modules/sheets/model/openSheet'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { openStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook } from '~/modules/sheets/model/workbook'
import { formatAt } from './cellFormat'
import type { Shown } from './cellLook'

/** A stored workbook as it was seen last: nothing is calculated again. */
export function storedLook(data: SpreadsheetData, customs: Customs): Shown {
  const workbook = openStored(createWorkbook(), data)
  return {
    workbook,
    customs,
    calculation: {
      // A cell that is missing counts as null; 0, false and an empty text stay as they are.
      valueAt: (sheet, row, col) => cellAt(sheet, row, col)?.value ?? null,
      // Only the stored link counts here: the address in a HYPERLINK formula is not worked out.
      linkAt: (sheet, row, col) => cellAt(sheet, row, col)?.link,
      formatAt,
    },
  }
}
