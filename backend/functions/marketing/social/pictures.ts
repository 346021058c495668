import { fetchOutsideFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import type { Backend } from '~/backend/server/backend'
import { service as everything } from '~/backend/server/database/database'
import { checkedPlace, findObject } from '~/backend/server/storage/storedObject'
import type { Picture } from './networks'

const bucket = 'document-images'
const stored = `/storage/v1/object/public/${bucket}/`

/** A picture of a post: one that was uploaded here, or one that stands elsewhere. */
export function pictureAt(backend: Pick<Backend, 'address' | 'database' | 'files'>, address: string): Picture {
  const url = new URL(address, backend.address)
  const isOwn = url.pathname.startsWith(stored) && (address.startsWith('/') || address.startsWith(backend.address))
  async function read(): Promise<Uint8Array<ArrayBuffer>> {
    if (!isOwn) {
      const pieces = await (await fetchOutsideFile(url.href)).toArray()
      return new Uint8Array(Buffer.concat(pieces))
    }
    const place = checkedPlace(bucket, decodeURIComponent(url.pathname.slice(stored.length)))
    const { version, metadata } = await backend.database.transaction(everything, (sql) => findObject(sql, place))
    return new Uint8Array(await new Response(backend.files.read(version, 0, metadata.size - 1)).arrayBuffer())
  }
  return { address: url.href, read }
}
