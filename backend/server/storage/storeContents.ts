import type { Backend } from '~/backend/server/backend'
import type { Caller, Sql } from '~/backend/server/database/database'
import { saveObject, type Place } from './storedObject'
import { ownerOf, storedDetails } from './upload'

type Content = { place: Place; type: string; content: Blob }

/**
 * Stores contents as new files, if the caller may write there. The record that they belong to is written by `first`, in the same
 * transaction: there are never files without it, nor a record without its files.
 */
export async function storeContents(
  contents: Content[],
  caller: Caller,
  { database, files }: Backend,
  first: (sql: Sql) => Promise<unknown>,
): Promise<void> {
  const versions: string[] = []
  try {
    const rows: (Content & { version: string; size: number })[] = []
    for (const one of contents) {
      const stored = await files.store(one.content.stream(), one.content.size)
      versions.push(stored.version)
      rows.push({ ...one, ...stored })
    }
    await database.transaction(caller, async (sql) => {
      await first(sql)
      for (const { place, type, version, size } of rows) {
        const metadata = storedDetails(type, size, 'max-age=3600', version)
        await saveObject(sql, place, { owner_id: ownerOf(caller), version, metadata, user_metadata: {} }, false)
      }
    })
  } catch (error) {
    await files.discard(versions)
    throw error
  }
}
