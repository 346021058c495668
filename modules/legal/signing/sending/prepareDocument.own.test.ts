import { expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import type { WholeEnvelope } from '~/modules/legal/signing/envelopesData'
import { prepareDocument } from './prepareDocument'
import { renderPdfPages } from './renderPdfPages'

vi.mock('~/shared/pdf/pdfFirstPage', () => {
  const page = { getViewport: () => ({ width: 10, height: 10 }), render: () => ({ promise: Promise.resolve() }) }
  const pdf = { numPages: 3, getPage: async () => page, loadingTask: { destroy: async () => undefined } }
  return { loadPdfRenderer: async () => ({ getDocument: () => ({ promise: Promise.resolve(pdf) }) }) }
})
vi.mock('~/packages/core/files/signedUrls', () => ({
  resolveStorageKeys: async ([path = '']: string[]) => ({ [path]: 'http://kiln.example/file' }),
}))

it('stops where a page could not be drawn: all fields behind it would land one page early', async () => {
  let asked = 0
  // The second of three canvases has no room left.
  const context = vi.fn(() => (++asked % 3 === 2 ? null : {}))
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockImplementation(context as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:,page')
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.stubGlobal('fetch', async () => new Response('%PDF'))
  const stored = vi.spyOn(backendClient.storage, 'from')
  expect(await renderPdfPages(new ArrayBuffer(4))).toEqual({ pages: ['data:,page', 'data:,page'], pageCount: 3 })
  const envelope = {
    status: 'draft',
    content_format: 'pdf',
    pdf_url: 'a/document.pdf',
    pdf_pages: null,
  } as WholeEnvelope
  await expect(prepareDocument(envelope, () => undefined)).rejects.toThrow('Only 2 of 3 pages')
  expect(stored).not.toHaveBeenCalled()
})
