import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { dataOf } from '~/modules/sheets/model/storedData'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { csvFiles } from './csvFiles'

/** A workbook as it was saved last. */
export async function fetchSheetContent(id: string): Promise<SpreadsheetData | null> {
  const project = await fetchDesignProject(id)
  return project && dataOf(project)
}

export async function downloadSheets({ id, name }: StoredProject): Promise<ProjectFile[]> {
  const data = await fetchSheetContent(id)
  return data ? csvFiles(name, data) : []
}
