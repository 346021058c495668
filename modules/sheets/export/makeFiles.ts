/*
 * Picks the sheets for an export and hands them to the writer of the wanted form. CSV and PDF get
 * the chosen sheets ready made, while the xlsx writer gets all sheets together with the scope and
 * the selection. The PDF and xlsx writers are imported only when asked for, so a CSV export does
 * not load them.
 */
import type { Customs } from '~/modules/sheets/formats/formatValue'
import type { RangeBounds } from '~/modules/sheets/model/address'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { ProjectFile } from '~/shared/nav/feature'
import { csvFiles } from './csvFiles'
import { selectedPart } from './selectedPart'

export type ExportForm = 'xlsx' | 'pdf' | 'csv'
export type ExportScope = 'workbook' | 'sheet' | 'selection'

type Wanted = {
  form: ExportForm
  scope: ExportScope
  /** On the open sheet. */
  selection?: RangeBounds
  includeColHeaders?: boolean
  includeRowNumbers?: boolean
  exportFormulas?: boolean
  /** Behind the letters and numbers around the cells. */
  brandHeaderColor?: string
  customs: Customs
}

/** A workbook, one of its sheets or a part of it as files that other programs open. */
export async function makeFiles(name: string, data: SpreadsheetData, wanted: Wanted): Promise<ProjectFile[]> {
  const { form, scope, selection, customs, includeColHeaders = false, includeRowNumbers = false } = wanted
  const title = fileNameOf(name, 'sheet')
  const open = data.sheets.find(({ id }) => id === data.activeSheetId) ?? data.sheets[0]
  // Without a selection the whole open sheet is taken.
  const part = scope === 'selection' && open && selection ? selectedPart(open, selection, open.name) : open
  const inSight = data.sheets.filter(({ isHidden }) => !isHidden)
  // A whole workbook leaves its hidden sheets out, unless all are hidden, which would give an
  // empty export.
  const sheets = scope !== 'workbook' && part ? [part] : inSight.length > 0 ? inSight : data.sheets
  if (form === 'csv') return csvFiles(name, { ...data, sheets }, customs)
  const headings = { includeColHeaders, includeRowNumbers }
  if (form === 'pdf') {
    const { writeSheetsPdf } = await import('./pdf/writeSheetsPdf')
    const file = await writeSheetsPdf(title, { ...data, sheets }, customs, headings)
    return [{ name: `${title}.pdf`, file }]
  }
  const { writeWorkbookXlsx } = await import('./exportWorkbookXlsx')
  // The headings come after wanted so that a missing option becomes false, as the writer adds
  // letters and numbers when it is told nothing. Hidden sheets are passed on too, since a workbook
  // can keep them hidden.
  const options = { ...wanted, ...headings, sheets: data.sheets, activeSheet: open, currency: customs.currency }
  return [{ name: `${title}.xlsx`, file: await writeWorkbookXlsx(options) }]
}
