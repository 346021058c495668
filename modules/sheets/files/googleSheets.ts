/*
 * Brings in a Google Sheet either by its public CSV export or through the Sheets API with a key.
 * Both ways end in an `ImportedWorkbook`, which `pendingOf` turns into what the import dialog
 * takes, and both report failure in their result instead of throwing. Sheets from CSV are marked
 * `isWritten` and have their texts read anew as records. Those of the API keep Google's values,
 * and the text shown serves only to find a format.
 */
import { callFunction } from '~/packages/db/callFunction'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { readValue } from '~/modules/sheets/formats/readValue'
import { cellKey, MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import type { Cell } from '~/modules/sheets/model/sheet'
import { translations } from '~/packages/core/translations'
import type { Cells, FoundSheet, PendingImport } from './pendingImport'
import { readRecords } from './readRecords'
import { typedImportValue } from './typedImportValue'

/**
 * `value` is what the cell holds and `formatted` what it shows, such as 0.125 and "12.5%".
 */
type ImportedCell = { value: Cell['value']; formatted: string }
type ImportedSheet = {
  title: string
  index: number
  rows: { cells: ImportedCell[] }[]
  columnCount: number
  rowCount: number
  /** Nothing is known but what the cells say. */
  isWritten?: boolean
}
export type ImportedWorkbook = { title: string; sheets: ImportedSheet[] }
/** `isPrivate`: the sheet is there, and only those may read it whom its owner lets. */
export type ImportResult =
  | { success: true; data: ImportedWorkbook }
  | { success: false; error: string; isPrivate?: boolean }

const host = { docs: 'https://docs.google.com', api: 'https://sheets.googleapis.com' }

/** Out of the address of a sheet, or as it stands there. */
export function sheetIdOf(text: string): { id: string; gid?: string } | undefined {
  const plain = text.trim()
  // The address may name an account before the id, as in /spreadsheets/u/0/d/. A text without an
  // address must be the id and nothing else, and fewer than 20 signs are no id in either case.
  const id = /\/spreadsheets\/(?:u\/\d+\/)?d\/([\w-]{20,})/.exec(plain)?.[1] ?? /^[\w-]{20,}$/.exec(plain)?.[0]
  // Kept as text, so that a tab with the gid 0 still counts as given below: "0" is true where the
  // number is not.
  const gid = /[?#&]gid=(\d+)/.exec(plain)?.[1]
  return id ? { id, ...(gid && { gid }) } : undefined
}

/** Google's own form of a table: a comma between fields, and each line a row. */
export function parseCsv(text: string): string[][] {
  const rows: string[][] = []
  let row: string[] = []
  let field = ''
  let isQuoted = false
  // The field still open belongs to the row, even when empty: "a," ends as two fields.
  const endRow = () => {
    rows.push([...row, field])
    row = []
    field = ''
  }
  for (let at = 0; at < text.length; at++) {
    const sign = text[at]
    // Within quotes, commas and line ends are part of the field, and two quotes stand for one: "a
    // ""b""" gives a "b".
    if (isQuoted) {
      if (sign !== '"') field += sign
      else if (text[at + 1] === '"') field += text[++at]
      else isQuoted = false
    } else if (sign === '"') isQuoted = true
    else if (sign === ',') {
      row.push(field)
      field = ''
    } else if (sign === '\n' || sign === '\r') {
      // A return with a line feed is one line end. Without this step the line feed would add an
      // empty row after every line.
      if (sign === '\r' && text[at + 1] === '\n') at++
      endRow()
    } else field += sign
  }
  // Saves a last line that has no line end, while a text that ends with one gets no extra row.
  if (field !== '' || row.length > 0) endRow()
  return rows
}

const invalid = (): ImportResult => ({
  success: false,
  error: translations.t('sheets:google.invalid', 'Invalid Google Sheets URL or ID'),
})
/**
 * An error without a message falls back to the given words.
 */
const failed = (error: unknown, words: string): ImportResult => ({
  success: false,
  error: (error instanceof Error && error.message) || words,
})

/** Straight from Google, or by our server where the browser may not ask there. */
async function read(address: string, asked: { id: string; gid?: string; key?: string }) {
  // `fetch` rejects only where no answer may be had, as when the browser blocks it. An answer of
  // 403 is an answer and is not asked for again through the server. Cookies are left out, so what
  // the user alone may see is not taken for public.
  const answer = await fetch(address, { credentials: 'omit' }).catch(() => undefined)
  if (answer) return { status: answer.status, text: await answer.text() }
  return callFunction('fetch-google-sheet', asked)
}

/** A sheet that everybody may read who has its link. */
export async function importPublicGoogleSheet(link: string): Promise<ImportResult> {
  const found = sheetIdOf(link)
  if (!found) return invalid()
  try {
    // Without a gid, the choice of tab is left to Google.
    const tab = found.gid ? `&gid=${found.gid}` : ''
    const { status, text } = await read(`${host.docs}/spreadsheets/d/${found.id}/export?format=csv${tab}`, found)
    if (status === 401 || status === 403) {
      const error = translations.t(
        'sheets:google.private',
        'Sheet is not publicly accessible. Make sure sharing is enabled.',
      )
      return { success: false, error, isPrivate: true }
    }
    if (status < 200 || status > 299) {
      const error = translations.t('sheets:google.failed', 'Failed to fetch sheet (HTTP {{status}})', { status })
      return { success: false, error }
    }
    const rows = parseCsv(text).map((fields) => ({
      cells: fields.map((formatted) => ({ value: typedImportValue(formatted), formatted })),
    }))
    // Rows may differ in length, so the longest sets the width. No rows give 0.
    const columnCount = rows.reduce((most, { cells }) => Math.max(most, cells.length), 0)
    const sheet = { title: 'Sheet1', index: 0, rows, columnCount, rowCount: rows.length, isWritten: true }
    return { success: true, data: { title: 'Imported Sheet', sheets: [sheet] } }
  } catch (error) {
    return failed(error, translations.t('sheets:google.importFailed', 'Import failed'))
  }
}

type ApiValue = { numberValue?: number; stringValue?: string; boolValue?: boolean; formulaValue?: string }
type ApiCell = {
  formattedValue?: string
  effectiveValue?: ApiValue
  effectiveFormat?: { numberFormat?: { type?: string } }
}
type ApiSheet = {
  properties?: { title?: string; index?: number }
  data?: { rowData?: { values?: ApiCell[] }[] }[]
}
type ApiBook = { properties?: { title?: string }; sheets?: ApiSheet[]; error?: { message?: string } }

/**
 * The first value that is there wins, and `??` lets 0 and an empty string count as such. A truth
 * value becomes 1 or 0. Where none of the three is given, the text shown is taken, and an empty
 * cell ends as null.
 */
const valueOf = ({ effectiveValue: { numberValue, stringValue, boolValue } = {}, formattedValue }: ApiCell) =>
  numberValue ?? stringValue ?? (boolValue === undefined ? (formattedValue ?? null) : Number(boolValue))

function workbookOf({ properties, sheets = [] }: ApiBook): ImportedWorkbook {
  return {
    title: properties?.title ?? 'Imported Sheet',
    sheets: sheets.map(({ properties: own, data = [] }, at) => {
      // Only the first block of data is read. A sheet without one comes out with no rows and a
      // width of 0.
      const rows = (data[0]?.rowData ?? []).map(({ values = [] }) => ({
        cells: values.map((cell) => ({ value: valueOf(cell), formatted: cell.formattedValue ?? '' })),
      }))
      const columnCount = rows.reduce((most, { cells }) => Math.max(most, cells.length), 0)
      return {
        title: own?.title ?? `Sheet${at + 1}`,
        index: own?.index ?? at,
        rows,
        columnCount,
        rowCount: rows.length,
      }
    }),
  }
}

/** Any sheet that the owner of an API key may read. */
export async function importGoogleSheetWithApiKey(link: string, key: string): Promise<ImportResult> {
  const found = sheetIdOf(link)
  if (!found) return invalid()
  try {
    const query = new URLSearchParams({ key, includeGridData: 'true' })
    const { status, text } = await read(`${host.api}/v4/spreadsheets/${found.id}?${query}`, { id: found.id, key })
    // Parsed before the status is looked at, because a refusal carries its reason in the same
    // JSON. An empty body counts as an empty object, and one that is no JSON throws and ends in
    // the catch below.
    const book = JSON.parse(text || '{}') as ApiBook
    if (status >= 200 && status < 300) return { success: true, data: workbookOf(book) }
    const error = book.error?.message ?? translations.t('sheets:google.apiError', 'API error ({{status}})', { status })
    return { success: false, error }
  } catch (error) {
    return failed(error, translations.t('sheets:google.apiFailed', 'API import failed'))
  }
}

/** The look of a number by what Google shows for it, as far as both mean the same. */
function shownAs(value: number, formatted: string, customs: Customs): Cell['format'] {
  // Takes the first reading that has a format and lies close to the value. 12.345 shown as $12.35
  // is 0.005 off, within the hundredth of it that is allowed, about 0.12. For values near zero the
  // bound is a minute, 1/1440 of a day. With no match the number stays plain.
  for (const order of [undefined, 'month', 'day'] as const) {
    const reading = readValue(formatted, { ...customs, order })
    // Google rounds what it shows, and so does a clock.
    if (reading?.format && Math.abs(reading.value - value) <= Math.max(1 / 1440, Math.abs(value) * 0.01))
      return reading.format
  }
  return undefined
}

function cellOf({ value, formatted }: ImportedCell, customs: Customs): Cell {
  // Only numbers get a look. 417 shown as 00417 gets the code 00000, as many zeros as the text has
  // signs.
  if (typeof value !== 'number') return { value }
  // A post code that is a number there, and shown with its zeros.
  if (/^0\d+$/.test(formatted) && Number(formatted) === value)
    return { value, format: { numberFormat: 'number', numberCode: '0'.repeat(formatted.length) } }
  const format = shownAs(value, formatted, customs)
  return { value, ...(format && { format }) }
}

function foundSheet({ title, rows, rowCount, columnCount, isWritten }: ImportedSheet, customs: Customs): FoundSheet {
  const frame = { name: title, colWidths: {}, rowHeights: {}, rowCount, columnCount }
  // CSV has only texts, so its columns are read together by `readRecords`; the values typed one by
  // one at import are not used here.
  if (isWritten) {
    const records = rows.map(({ cells }) => cells.map(({ formatted }) => formatted.trim()))
    const { cells, hasHeadings = false } = readRecords(records, customs)
    return { ...frame, cells, hasHeadings }
  }
  // Holds only filled cells, by their address. Null and empty texts get no entry, but 0 does.
  const cells: Cells = {}
  for (const [row, line] of rows.slice(0, MAX_ROWS).entries())
    for (const [col, cell] of line.cells.slice(0, MAX_COLS).entries())
      if (cell.value !== null && cell.value !== '') cells[cellKey(row, col)] = cellOf(cell, customs)
  return { ...frame, cells }
}

/** What came from Google, as the import dialog takes it. */
export function pendingOf({ title, sheets }: ImportedWorkbook, customs: Customs): PendingImport {
  // `toSorted` leaves the given workbook as it was. The names are taken after sorting, so they
  // line up with the sheets.
  const found = sheets.toSorted((one, other) => one.index - other.index).map((sheet) => foundSheet(sheet, customs))
  const multiSheet = { sheetNames: found.map(({ name }) => name), sheets: found, leftOut: [] }
  return { fileName: title, docBaseName: title, multiSheet }
}
