import { translations } from '~/packages/core/translations'
import type { ProjectTable } from '~/shared/nav/feature'
import { fetchSheetContent } from './downloadSheets'
import { tablesOf } from './tablesOf'

/** The sheets of a workbook as it was saved last, with the results that its formulas had then. */
export async function readTables(id: string): Promise<ProjectTable[]> {
  const data = await fetchSheetContent(id)
  return data ? tablesOf(data, translations.language) : []
}
