import { findFormulaReferences } from '~/modules/sheets/formulas/references'
import type { CellRange } from '~/modules/sheets/model/address'
import type { OpenSheet } from '~/modules/sheets/model/openSheet'
import type { Workbook } from '~/modules/sheets/model/workbook'

/** The cells to which "#Prices!A1" leads, on the same sheet where it names none. */
export function placeOfLink(
  workbook: Workbook,
  link: string,
  home: OpenSheet,
): { sheet: OpenSheet; range: CellRange } | undefined {
  const [place] = findFormulaReferences(`=${link.slice(1)}`)
  const sheet = place?.sheet === undefined ? home : workbook.byName(place.sheet)
  return place && sheet ? { sheet, range: place.range } : undefined
}
