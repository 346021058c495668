/*
 * Describes how a workbook comes out of storage, for the route that opens it: as its data, and
 * with the changes that were kept beside it, if there are any.
 */
import { projectReader, type Stored } from '~/modules/create/services/access/storedProject'
import { fetchBook } from '~/modules/sheets/book/fetchBook'
import type { KeptBook } from '~/modules/sheets/book/openBook'
import type { Write } from '~/modules/sheets/model/openSheet'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { dataOf } from '~/modules/sheets/model/storedData'
import { translations } from '~/packages/core/translations'

export type StoredBook = Stored<{ data: SpreadsheetData; changes?: Write[] }>

/**
 * A function and not a constant, so that the name is looked up in the language of the moment it is
 * needed.
 */
export const firstSheetName = (): string => translations.t('sheets:newSheet', 'Sheet {{number}}', { number: 1 })

export const readBook = projectReader({
  kind: 'sheet',
  fetch: fetchBook,
  read: (project): { data: SpreadsheetData; changes?: Write[] } => ({ data: dataOf(project, firstSheetName()) }),
  // A kept workbook without data counts as nothing, even if it has changes.
  readKept: ({ data, changes }: KeptBook) => data && { data, changes },
})
