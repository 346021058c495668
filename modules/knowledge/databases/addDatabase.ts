import { translations } from '~/packages/core/translations'
import { showFailure } from '~/shared/notices/showFailure'
import { createDatabase } from './databasesData'

/** Those that wait for their name. */
export const justMade = new Set<string>()

/** Makes a database for a page, and answers what the block of it holds. */
export async function addDatabase(pageId: string): Promise<{ database_id: string } | undefined> {
  const { t } = translations
  try {
    // A view without a name of its own is called after its kind, in the language of whoever reads it.
    const database_id = await createDatabase(pageId, t('kb:database.titleColumn', 'Name'), '')
    justMade.add(database_id)
    return { database_id }
  } catch (error) {
    showFailure(error, t('kb:database.notCreated', 'The database could not be created'))
    return undefined
  }
}
