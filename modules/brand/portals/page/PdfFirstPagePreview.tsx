import { useEffect, useRef, useState } from 'react'
import { loadPdfRenderer } from '~/shared/pdf/pdfFirstPage'
import { classes } from '~/shared/ui/classes'

/** The first page of a PDF; nothing where it cannot be drawn. Its `key` is the address. */
export function PdfFirstPagePreview({ url, className }: { url: string; className?: string }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const [state, setState] = useState<'loading' | 'done' | 'error'>(url ? 'loading' : 'error')
  useEffect(() => {
    let isCancelled = false
    async function draw() {
      const { getDocument } = await loadPdfRenderer()
      const answer = await fetch(url, { mode: 'cors' })
      if (!answer.ok) throw new Error('fetch failed')
      const data = await answer.arrayBuffer()
      if (isCancelled) return
      const pdf = await getDocument({ data }).promise
      try {
        const page = await pdf.getPage(1)
        if (isCancelled || !canvas.current) return
        const viewport = page.getViewport({ scale: 1.5 })
        Object.assign(canvas.current, { width: viewport.width, height: viewport.height })
        await page.render({ canvas: canvas.current, viewport }).promise
        if (!isCancelled) setState('done')
      } finally {
        void pdf.loadingTask.destroy()
      }
    }
    if (url) draw().catch(() => isCancelled || setState('error'))
    return () => {
      isCancelled = true
    }
  }, [url])
  if (state === 'error') return null
  return <canvas ref={canvas} className={classes(className, state === 'loading' ? 'invisible' : 'object-contain')} />
}
