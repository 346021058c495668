/*
 * Fetches a PDF and draws its first page on a canvas. One effect does the work from loading the
 * renderer to painting, and `state` decides whether the canvas is hidden, shown or gone.
 * Cancelling sets a flag that is looked at between the slow steps.
 */
import { useEffect, useRef, useState } from 'react'
import { loadPdfRenderer } from '~/shared/pdf/pdfFirstPage'
import { classes } from '~/shared/ui/classes'

type Props = {
  url: string
  className?: string
  /** For whoever looks at its details. */
  isSharp?: boolean
}

/** Phones draw no larger pictures, in pixels. */
const mostPixels = 16_000_000

/** The first page of a PDF; nothing where it cannot be drawn. Its `key` is the address. */
export function PdfFirstPagePreview({ url, className, isSharp }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  // Read from `url` at mounting only; the effect never sets it back to `loading`. After an error
  // there is no canvas left to draw on, so a new address needs a new `key`.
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
        // The canvas may have left the page while the document was opening. The `finally` below
        // still runs on this return.
        if (isCancelled || !canvas.current) return
        const { width, height } = page.getViewport({ scale: 1 })
        // A page of 2000 by 2000 gets √(16,000,000 / 4,000,000) = 2, thus 4000 by 4000 pixels,
        // just the limit. One of 400 by 400 would get 10 and is held at 5.
        const scale = isSharp ? Math.min(5, Math.sqrt(mostPixels / (width * height))) : 1.5
        const viewport = page.getViewport({ scale })
        Object.assign(canvas.current, { width: Math.floor(viewport.width), height: Math.floor(viewport.height) })
        await page.render({ canvas: canvas.current, viewport }).promise
        if (!isCancelled) setState('done')
      } finally {
        // Frees the document after success, failure and early return alike.
        void pdf.loadingTask.destroy()
      }
    }
    if (url) draw().catch(() => isCancelled || setState('error'))
    return () => {
      isCancelled = true
    }
  }, [url, isSharp])
  if (state === 'error') return null
  // Hidden but in place while loading, as `draw` needs the canvas through its ref.
  return <canvas ref={canvas} className={classes(className, state === 'loading' ? 'invisible' : 'object-contain')} />
}
