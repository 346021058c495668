import { visitorHeaders, visitorToken } from '~/packages/core/identity/callAsVisitor'
import { normalizeBackendError } from '~/packages/db/backendError'
import { backendAddress } from '~/packages/db/backendSettings'

/** Stores a file that somebody attaches, and answers its key. `who` is what shows that they may sign. */
export async function uploadAttachment(who: Record<string, string>, file: File): Promise<string> {
  const query = new URLSearchParams({ ...who, name: file.name })
  const answer = await fetch(`${backendAddress}/functions/v1/signer-upload?${query}`, {
    method: 'POST',
    headers: { ...visitorHeaders(await visitorToken()), 'content-type': file.type || 'application/octet-stream' },
    body: file,
  })
  const said: { storageKey: string } = await answer.json().catch(() => null)
  if (!answer.ok) throw normalizeBackendError(said)
  return said.storageKey
}
