/*
 * Runs a comparison in a worker started for that call, and ends the worker after its answer or
 * error.
 */
import type { DiffPiece } from '~/packages/core/documents/diffPieces'

/** Compares two texts beside the page, which goes on meanwhile. */
export const diffAside = (older: string, newer: string, signal: AbortSignal) =>
  new Promise<DiffPiece[]>((resolve, reject) => {
    const worker = new Worker(new URL('./diffWorker.ts', import.meta.url), { type: 'module' })
    const end = () => worker.terminate()
    // An abort ends the worker without settling the promise, so code awaiting it does not go on.
    signal.addEventListener('abort', end)
    worker.addEventListener('message', ({ data }: MessageEvent<DiffPiece[]>) => {
      end()
      resolve(data)
    })
    worker.addEventListener('error', (event) => {
      end()
      reject(new Error(event.message))
    })
    worker.postMessage([older, newer])
  })
