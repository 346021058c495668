/*
 * Checks that openPdf rejects with a chunk load error when its worker only reports an error.
 */
import { expect, it, vi } from 'vitest'
import { isChunkLoadError } from '~/packages/core/boot/isChunkLoadError'
import { supplyPromiseFactory } from '~/packages/core/boot/supplyPromiseFactory'
import { openPdf } from './readPdf'

it('fails where a newer release has taken the worker away, in place of waiting for it', async () => {
  class Gone extends EventTarget {
    constructor() {
      super()
      // Waits a turn, as openPdf adds its listener only after the constructor returns. The event
      // has no message, so openPdf's own text is used.
      setTimeout(() => this.dispatchEvent(new Event('error')))
    }
    postMessage = () => undefined
    terminate = () => undefined
  }
  supplyPromiseFactory()
  vi.stubGlobal('Worker', Gone)
  const failure: unknown = await openPdf(new ArrayBuffer(8)).catch((error: unknown) => error)
  expect(isChunkLoadError(failure)).toBe(true)
})
