import type { RangeBounds } from '~/modules/sheets/model/address'
import type { Sheet } from '~/modules/sheets/model/sheet'
import { readColor } from '~/packages/core/brand/readColor'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { fileSheet, type Headings } from './fileSheet'
import { selectedPart } from './selectedPart'
import { worksheetNames } from './worksheetNames'

export type XlsxExportOptions = Partial<Headings> & {
  /** All sheets, the open one, or with any other word what is chosen on it. */
  scope: string
  sheets?: Sheet[]
  activeSheet?: Sheet
  selection?: RangeBounds
  /** Without its ending. */
  filename: string
  /** Of cells that name none. */
  currency?: string
}

export const xlsxType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

function sheetsOf({ scope, sheets = [], activeSheet, selection }: Omit<XlsxExportOptions, 'filename'>): Sheet[] {
  // A file has to show one of its sheets.
  const isShown = sheets.some(({ isHidden }) => !isHidden)
  if (scope === 'workbook')
    return sheets.map((sheet, at) => (isShown || at > 0 ? sheet : { ...sheet, isHidden: false }))
  if (!activeSheet) return []
  if (scope === 'sheet') return [{ ...activeSheet, isHidden: false }]
  return selection ? [selectedPart(activeSheet, selection, 'Selection')] : []
}

/** A workbook that other programs open, with formulas that calculate there. */
export async function writeWorkbookXlsx(options: Omit<XlsxExportOptions, 'filename'>): Promise<Blob> {
  const { includeColHeaders = true, includeRowNumbers = true, exportFormulas = true, currency = 'EUR' } = options
  const { writeXlsx } = await import('hucre/xlsx')
  const brandHeaderColor = options.brandHeaderColor && readColor(options.brandHeaderColor)?.slice(0, 7)
  const sheets = sheetsOf(options)
  const names = worksheetNames(sheets.map(({ name }) => name))
  const wanted = {
    includeColHeaders,
    includeRowNumbers,
    exportFormulas,
    brandHeaderColor: brandHeaderColor || undefined,
    currency,
    names: new Map(sheets.map(({ name }, at) => [name.toLowerCase(), names[at] ?? name])),
  }
  const written = await writeXlsx({
    sheets: sheets.map((sheet, at) => fileSheet(sheet, names[at] ?? '', wanted)),
    activeSheet: Math.max(
      0,
      sheets.findIndex(({ isHidden }) => !isHidden),
    ),
  })
  return new Blob([written as Uint8Array<ArrayBuffer>], { type: xlsxType })
}

/** Writes a workbook and hands it over. Nothing is saved where that fails. */
export async function exportWorkbookXlsx({ filename, ...options }: XlsxExportOptions): Promise<void> {
  try {
    const file = await writeWorkbookXlsx(options)
    console.info('[export] XLSX buffer created, size:', file.size)
    await saveBlobToDevice(file, `${filename}.xlsx`)
    console.info('[export] XLSX export complete')
  } catch (error) {
    console.error('[export] XLSX export failed:', error)
    throw error
  }
}
