import type { Backend } from '~/backend/server/backend'
import type { Caller, Sql } from '~/backend/server/database/database'
import { findObject, type NewObject, saveObject, type Place } from './storedObject'
import { ownerOf } from './upload'

type Copy = { source: Place; target: Place }

/**
 * Stores files once more under other names, if the caller may read the ones and write the others. The record that they belong
 * to is made by `first`, in the same transaction: there are never files without it, nor a record without its files.
 */
export async function copyFiles(
  copies: Copy[],
  caller: Caller,
  backend: Backend,
  first?: (sql: Sql) => Promise<unknown>,
): Promise<string[]> {
  const versions: string[] = []
  try {
    const rows: { target: Place; row: NewObject }[] = []
    for (const { source, target } of copies) {
      const object = await backend.database.transaction(caller, (sql) => findObject(sql, source))
      const version = await backend.files.copy(object.version)
      versions.push(version)
      const metadata = { ...object.metadata, eTag: `"${version}"` }
      rows.push({ target, row: { ...object, owner_id: ownerOf(caller), version, metadata } })
    }
    return await backend.database.transaction(caller, async (sql) => {
      await first?.(sql)
      const ids = []
      for (const { target, row } of rows) ids.push((await saveObject(sql, target, row, false)).id)
      return ids
    })
  } catch (error) {
    await backend.files.discard(versions)
    throw error
  }
}
