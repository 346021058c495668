import { errorMessageOf } from '~/packages/db/backendError'
import { translations } from '~/packages/core/translations'
import { decodeText } from '~/packages/core/files/decodeText'
import { fromCsvField } from '~/packages/core/files/csvText'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { lastSeenWorkspace } from '~/packages/core/workspace/lastSeenWorkspace'
import { localeIn } from '~/shared/ui/useLocaleFormat'
import { detectDelimiter, readLines } from '~/shared/records/parseDelimitedText'

/** Rows that fill a template one after the other, by the names of their columns. */
export type MergeTable = {
  columns: string[]
  rows: Record<string, string>[]
  /** Why nothing could be read. */
  errors?: string[]
}

const nothing = (error: string): MergeTable => ({ columns: [], rows: [], errors: [error] })

/** Lines of which the first one names the columns. Of two columns with one name the later one counts. */
export function tableOfLines(lines: Iterable<string[]>): MergeTable {
  const rows: Record<string, string>[] = []
  let columns: string[] | undefined
  for (const line of lines) {
    const cells = line.map((cell) => fromCsvField(cell.trim()))
    if (!cells.some(Boolean)) continue
    if (columns) rows.push(Object.fromEntries(columns.map((name, place) => [name, cells[place] ?? ''])))
    else columns = cells
  }
  if (!columns) return nothing(translations.t('common:merge.noData', 'No data found'))
  return { columns: [...new Set(columns)], rows }
}

/** Text as it is copied from a table or saved from one, whichever sign stands between its cells. */
export function parseMergeCsv(text: string): MergeTable {
  const content = text.replace(/^\uFEFF/, '')
  return tableOfLines(readLines(content, detectDelimiter(content)))
}

const cellOf = (value: unknown): string => {
  if (value === undefined || value === null) return ''
  return typeof value === 'object' ? JSON.stringify(value) : String(value as string | number | boolean)
}

/** A list of records, or a single one. */
export function parseMergeJson(text: string): MergeTable {
  try {
    const value: unknown = JSON.parse(text)
    const entries: unknown[] = Array.isArray(value) ? value : [value]
    if (entries.length === 0) return nothing(translations.t('common:merge.emptyJson', 'Empty JSON array'))
    const records = entries.map((entry) => (typeof entry === 'object' && entry ? { ...entry } : {}))
    const columns = [...new Set(records.flatMap((record) => Object.keys(record)))]
    const rows = records.map((record: Record<string, unknown>) =>
      Object.fromEntries(columns.map((column) => [column, cellOf(record[column])])),
    )
    return { columns, rows }
  } catch (error) {
    return nothing(
      translations.t('common:merge.invalidJson', 'This JSON could not be read: {{reason}}', {
        reason: errorMessageOf(error),
      }),
    )
  }
}

/** What somebody pasted: rows of a table, or JSON. */
export const parsePasted = (text: string): MergeTable =>
  /^\s*[[{]/.test(text) && !/^\s*\{\{/.test(text) ? parseMergeJson(text) : parseMergeCsv(text)

/** The rows of a file: CSV, JSON or the first sheet of a workbook. */
export async function readMergeFile(file: File): Promise<MergeTable> {
  if (/\.json$/i.test(file.name) || file.type === 'application/json') {
    return parseMergeJson(decodeText(await file.arrayBuffer()).replace(/^\uFEFF/, ''))
  }
  if (/\.(xlsx|xlsm|xls|ods)$/i.test(file.name)) {
    const { readTable } = await import('~/shared/spreadsheets/readTable')
    const locale = localeIn(translations.language, countryOfWorkspace(lastSeenWorkspace()))
    return tableOfLines(await readTable(file, locale))
  }
  return parseMergeCsv(decodeText(await file.arrayBuffer()))
}

/** Says what is wrong with a table that has no rows; nothing where it has some. */
export function mergeTableProblem({ columns, rows, errors }: MergeTable): string | undefined {
  if (errors?.length) return errors[0]
  if (rows.length > 0) return undefined
  return columns.length > 0
    ? translations.t('common:merge.onlyHeading', 'This table has only its heading: there are no rows below it')
    : translations.t('common:merge.noData', 'No data found')
}
