import { importTypeOf } from '~/modules/exchange/services/importing/importTypes'
import type { PendingImport } from '~/packages/core/files/pendingImport'
import { backendClient } from '~/packages/db/backendClient'
import { downloadName, fetchFile } from './downloads'

/** A file of the library for an editor that imports it; undefined for what is gone or of no kind that editors read. */
export async function readLibraryImport(assetId: string): Promise<PendingImport | undefined> {
  const { data: file } = await backendClient.from('assets').select('*').eq('id', assetId).maybeSingle().throwOnError()
  if (!file || file.state === 'deleted') return undefined
  const content = await fetchFile(file)
  const name = downloadName(file)
  const importType = importTypeOf({ name, type: content.type })
  if (!importType) return undefined
  const data = await content.arrayBuffer()
  return { id: 'pending-import', name, type: content.type, size: content.size, data, importType, timestamp: Date.now() }
}
