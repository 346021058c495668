import { useMemo, useRef, useState } from 'react'
import { offerVisitorFonts } from '~/shared/fonts/visitorFonts'
import { sanitizeDocumentHtml } from '~/shared/markup/cleanMarkup'
import { wrapPreviewHtml } from '~/shared/markup/wrapPreviewHtml'

/** Our own documents have margins, which phones have no room for. */
const fitted = `<style>
body:has(> .zorvex-doc) { padding: 0; }
@media (max-width: 600px) {
  .zorvex-doc { padding: 28px 20px !important; }
  .zorvex-doc .items { font-size: 12px; }
  .zorvex-doc .items :is(th, td) { padding-inline: 4px !important; letter-spacing: 0 !important; }
  .zorvex-doc :is(.parties, .signatures) { grid-template-columns: 1fr !important; }
}
</style>`

type Props = {
  title: string
  html: string
  /** Of the company. One that is kept as a text, and not as a file, does not pass with the document. */
  logo: string | null
  /** What stands below the document: who has signed. */
  below: string
}

/** Shows a document in a frame of its own, where nothing runs and from where its styles reach nothing else. */
export function DocumentFrame({ title, html, logo, below }: Props) {
  const frame = useRef<HTMLIFrameElement>(null)
  const [height, setHeight] = useState(600)
  const page = useMemo(() => wrapPreviewHtml(sanitizeDocumentHtml(html) + below + fitted), [html, below])
  const fit = () => {
    const content = frame.current?.contentDocument
    if (!content) return
    offerVisitorFonts(content)
    for (const picture of content.querySelectorAll<HTMLImageElement>('img:not([src])')) {
      if (logo?.startsWith('data:image/') && picture.matches('.logo')) picture.src = logo
      else picture.remove()
    }
    const measure = () => setHeight(content.body.scrollHeight)
    measure()
    // Lives as long as the page in the frame.
    new ResizeObserver(measure).observe(content.body)
  }
  return (
    <iframe
      ref={frame}
      title={title}
      sandbox="allow-same-origin allow-popups allow-popups-to-escape-sandbox"
      srcDoc={page}
      onLoad={fit}
      className="block w-full border-0 bg-[white]"
      style={{ height }}
    />
  )
}
