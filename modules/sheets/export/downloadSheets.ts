/*
 * Makes files of a whole workbook from its saved state, without an open editor: the project is
 * fetched by its id, its data is read, and makeFiles does the rest.
 */
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { dataOf } from '~/modules/sheets/model/storedData'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'
import { translations } from '~/packages/core/translations'
import { makeFiles } from './makeFiles'

/** A workbook as it was saved last. */
export async function fetchSheetContent(id: string): Promise<SpreadsheetData | null> {
  const project = await fetchDesignProject(id)
  return project && dataOf(project)
}

/**
 * A project that can't be found gives an empty list.
 */
export async function downloadSheets({ id, name }: StoredProject, form: string): Promise<ProjectFile[]> {
  const data = await fetchSheetContent(id)
  if (!data) return []
  const customs = { locale: translations.language, currency: data.currency ?? 'EUR' }
  // Any other word falls back to CSV.
  const kind = form === 'xlsx' || form === 'pdf' ? form : 'csv'
  return makeFiles(name, data, { form: kind, scope: 'workbook', customs })
}
