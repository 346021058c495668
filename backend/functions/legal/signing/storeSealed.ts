import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { storedDetails } from '~/backend/server/storage/upload'
import { findObject, saveObject } from '~/backend/server/storage/storedObject'

const bucket = 'agreement-files'

type Transaction = <T>(work: (sql: Sql) => Promise<T>) => Promise<T>
type Content = { type: string; bytes: Uint8Array }

const isStored = (asService: Transaction, name: string) =>
  asService((sql) => sql.query('select from storage.objects where bucket_id = $1 and name = $2', [bucket, name])).then(
    ([row]) => row !== undefined,
  )

/** Makes a file once. From then on it is the same for everybody. */
export async function storeSealed(
  { files }: Backend,
  asService: Transaction,
  name: string,
  make: () => Promise<Content>,
): Promise<void> {
  if (await isStored(asService, name)) return
  const { type, bytes } = await make()
  const { version, size } = await files.store(new Blob([new Uint8Array(bytes)]).stream(), Infinity)
  const object = {
    owner_id: null,
    version,
    metadata: storedDetails(type, size, 'max-age=3600', version),
    user_metadata: {},
  }
  try {
    await asService((sql) => saveObject(sql, { bucket, name }, object, false))
  } catch (error) {
    await files.discard([version])
    // Another request was faster.
    if (!(await isStored(asService, name))) throw error
  }
}

export async function readSealed({ files }: Backend, asService: Transaction, name: string): Promise<Uint8Array> {
  const { version, metadata } = await asService((sql) => findObject(sql, { bucket, name }))
  return new Uint8Array(await new Response(files.read(version, 0, metadata.size - 1)).arrayBuffer())
}
