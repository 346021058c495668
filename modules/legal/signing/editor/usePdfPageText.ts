import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useCallback, useEffect, useRef, useState } from 'react'
import { openPdf } from '~/modules/legal/signing/sending/renderPdfPages'

/** The words of each page of a PDF, counted from 0, for fields that are tied to them. */
export function usePdfPageText(url: string | undefined) {
  const texts = useRef(new Map<number, string>())
  const [readyUrl, setReadyUrl] = useState<string>()
  useEffect(() => {
    texts.current = new Map()
    if (!url || url.startsWith('data:')) return
    const own = texts.current
    let isOver = false
    let pdf: PDFDocumentProxy | undefined
    async function read(address: string): Promise<void> {
      pdf = await openPdf(address)
      for (let index = 0; index < pdf.numPages && !isOver; index++) {
        // oxlint-disable-next-line no-await-in-loop -- nobody waits for the last page
        const { items } = await (await pdf.getPage(index + 1)).getTextContent()
        own.set(index, items.map((item) => ('str' in item ? item.str : '')).join(' '))
      }
      if (!isOver) setReadyUrl(address)
    }
    // Without the words nothing can be tied to them, and all else goes on.
    read(url)
      .catch(() => undefined)
      .finally(() => void pdf?.loadingTask.destroy())
    return () => {
      isOver = true
    }
  }, [url])
  const getPageText = useCallback((index: number) => texts.current.get(index) ?? '', [])
  return { getPageText, ready: url !== undefined && readyUrl === url }
}
