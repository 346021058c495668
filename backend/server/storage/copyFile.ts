import type { Backend } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import { findObject, saveObject, type Place } from './storedObject'
import { ownerOf } from './upload'

/** Stores a file once more under another name, if the caller may read the one and write the other. */
export async function copyFile(
  source: Place,
  target: Place,
  caller: Caller,
  backend: Backend,
  replace = false,
): Promise<string> {
  const object = await backend.database.transaction(caller, (sql) => findObject(sql, source))
  const version = await backend.files.copy(object.version)
  try {
    const row = {
      ...object,
      owner_id: ownerOf(caller),
      version,
      metadata: { ...object.metadata, eTag: `"${version}"` },
    }
    const { id, replaced } = await backend.database.transaction(caller, (sql) => saveObject(sql, target, row, replace))
    if (replaced) await backend.files.remove([replaced])
    return id
  } catch (error) {
    await backend.files.remove([version])
    throw error
  }
}
