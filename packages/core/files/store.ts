import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { normalizeBackendError } from '~/packages/db/backendError'
import { currentAccessToken } from '~/packages/db/backendClient'
import { backendAddress } from '~/packages/db/backendSettings'
import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { readJson } from '~/packages/db/textStore'
import { uploadWithProgress } from './uploadWithProgress'

const year = String(365 * 24 * 3600)

export type OnProgress = (percent: number) => void

/**
 * Stores a file under a name that belongs to it alone: one that lies there already arrived with an answer that was lost. With
 * `replaces` the name stays and its content changes.
 */
export async function store(
  key: string,
  file: Blob,
  bucket = 'assets',
  onProgress?: OnProgress,
  { replaces = false } = {},
): Promise<void> {
  // Without a connection the browser would keep it and call it stored. Whoever stores files by this waits for one.
  if (!onlineMonitor.online) throw new TypeError('Failed to fetch')
  const type = file.type || 'application/octet-stream'
  const headers = { ...edgeFunctionHeaders(await currentAccessToken()), 'Content-Type': type }
  const answer = await uploadWithProgress(
    `${backendAddress}/storage/v1/object/${bucket}/${encodeURI(key)}`,
    'POST',
    file,
    { ...headers, ...(replaces ? { 'x-upsert': 'true' } : { 'cache-control': `max-age=${year}` }) },
    { onProgress },
  )
  if (answer.status < 400) return
  const refused = readJson<{ statusCode?: string; message?: string }>(answer.body)
  if (answer.status !== 409 && refused?.statusCode !== '409') throw normalizeBackendError(refused ?? answer)
}
