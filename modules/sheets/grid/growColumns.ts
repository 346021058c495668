import { type Customs, formatValue } from '~/modules/sheets/formats/formatValue'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import type { OpenSheet, Write } from '~/modules/sheets/model/openSheet'
import { keyIn } from '~/modules/sheets/model/workbook'
import { usualWidth } from './geometry'
import { surelyFits, textWidth } from './measure'

export type Written = { col: number; value: unknown; format: CellFormat | undefined }

const edges = 14

/** Numbers without a form of their own are shown with fewer decimals where there is little room. */
const isShortened = ({ numberFormat = 'general', numberCode, decimalPlaces }: CellFormat = {}) =>
  numberFormat === 'general' && !numberCode && decimalPlaces === undefined

/** Columns grow with the numbers that come into them, since nobody can read a part of one, and never shrink by themselves. */
export function growColumns(sheet: OpenSheet, customs: Customs, cells: Iterable<Written>): Write[] {
  const needed = new Map<number, number>()
  for (const { col, value, format } of cells) {
    if (typeof value !== 'number' || isShortened(format)) continue
    const width = needed.get(col) ?? sheet.cols.sizes.get(sheet.cols.idAt(col)) ?? usualWidth
    const shown = formatValue(value, format, customs)
    if (surelyFits(shown, width - edges, format)) continue
    const wanted = Math.ceil(textWidth(shown, format)) + edges
    if (wanted > width) needed.set(col, wanted)
  }
  return [...needed].map(([col, width]) => ['colWidths', keyIn(sheet, sheet.cols.idAt(col)), width])
}
