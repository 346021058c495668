import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf, readEdgeFunctionError } from '~/packages/db/backendError'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'

/** The server has no service for it, and could not do it alone. */
export class NoBackgroundService extends Error {}

/** Asks the server for the picture without its background. */
export async function removeBackgroundRemote(source: string): Promise<{ url: string } | { blob: Blob }> {
  const imageUrl = new URL(source, document.baseURI).href
  const { data, error } = await backendClient.functions.invoke<FunctionAnswer<'remove-background'>>(
    'remove-background',
    {
      body: { imageUrl },
    },
  )
  if (error) {
    const { body, message, status } = await readEdgeFunctionError(error)
    const words = errorMessageOf(body, message) || 'remove-background edge function failed'
    throw status === 501 ? new NoBackgroundService(words) : new Error(words)
  }
  if (!data?.imageUrl) throw new Error('remove-background returned no image')
  return data.imageUrl.startsWith('data:') ? { blob: blobOfDataUrl(data.imageUrl) } : { url: data.imageUrl }
}
