import { isFromGateway } from '~/packages/db/reachability'

export class UploadAbortedError extends Error {
  constructor() {
    super('Upload aborted')
    this.name = 'UploadAbortedError'
  }
}

type Options = {
  signal?: AbortSignal
  /** Percents: below 100 until the answer is there. */
  onProgress?: (percent: number) => void
}

/** Sends a file and tells how far it is, which `fetch` cannot. Whoever calls looks at the status of the answer. */
export function uploadWithProgress(
  address: string,
  method: string,
  body: Blob | FormData,
  headers: Record<string, string>,
  { signal, onProgress }: Options = {},
): Promise<{ status: number; body: string }> {
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return reject(new UploadAbortedError())
    const request = new XMLHttpRequest()
    request.open(method, address)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.upload.addEventListener('progress', ({ lengthComputable, loaded, total }) => {
      if (lengthComputable && total > 0) onProgress?.(Math.min(99, Math.round((100 * loaded) / total)))
    })
    request.addEventListener('load', () => {
      if (isFromGateway(request.status, request.getResponseHeader('content-type')))
        return reject(new TypeError('Network error'))
      onProgress?.(100)
      resolve({ status: request.status, body: request.responseText })
    })
    // Named like what `fetch` throws, so that a queue knows that the connection broke.
    request.addEventListener('error', () => reject(new TypeError('Network error')))
    request.addEventListener('timeout', () => reject(new TypeError('Upload timed out')))
    request.addEventListener('abort', () => reject(new UploadAbortedError()))
    signal?.addEventListener('abort', () => request.abort(), { once: true })
    request.send(body)
  })
}
