/*
 * Shows a chosen file the way it would look as an agreement: as PDF pages drawn on canvases, or as
 * styled text. A query reads the file in the given format and, where that yields a PDF, opens it
 * once, so that the page drawings share one open document. Each page hands a draw function to
 * PageDrawing, which runs it after mounting and puts the canvas into its own div.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { AgreementStyles } from '~/modules/legal/services/signing/AgreementStyles'
import { agreementText } from '~/modules/legal/services/signing/agreementText'
import { drawPdfPage, openPdf } from '~/modules/legal/signing/sending/renderPdfPages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { QueryView } from '~/shared/ui/QueryView'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { readAgreement, type AgreementFormat } from './readAgreement'

type Props = { file: File; format: AgreementFormat }

/** How a file will look as an agreement: its pages, or its text. */
export function AgreementPages({ file, format }: Props) {
  const { t } = useTranslation('esignature')
  // The key names the file by name, size and time of change, because a File has no contents once a
  // key is turned into text. The format belongs to it, as the same file reads differently as text
  // and as pages. The result holds a live PDF object, so structural sharing is off, and gcTime 0
  // drops it from the cache once nobody shows it.
  const query = useQuery({
    queryKey: ['read-agreement', file.name, file.size, file.lastModified, format],
    queryFn: async () => {
      const { html, pdf } = await readAgreement(file, format)
      // Without a PDF this stays empty, and the html is shown instead.
      return { html, pdf: pdf && (await openPdf(await pdf.arrayBuffer())) }
    },
    staleTime: 'static',
    gcTime: 0,
    retry: false,
    structuralSharing: false,
  })
  return (
    <QueryView query={query} size="panel" errorTitle={t('fileNotRead', 'This file could not be read')}>
      {({ html, pdf }) =>
        pdf ? (
          <ol className="grid gap-3">
            {Array.from({ length: pdf.numPages }, (_, index) => (
              <li key={index}>
                <WhenSeen className="aspect-[1/1.414] w-full bg-[white] shadow-sm">
                  {() => (
                    <PageDrawing
                      label={t('pageNumber', 'Page {{page}}', { page: index + 1 })}
                      draw={async () => drawPdfPage(await pdf.getPage(index + 1), 1.5)}
                    />
                  )}
                </WhenSeen>
              </li>
            ))}
          </ol>
        ) : (
          <div className="bg-[white] p-6 text-[black] shadow-sm">
            <AgreementStyles />
            <article className="agreement-text" dangerouslySetInnerHTML={{ __html: agreementText(html ?? '') }} />
          </div>
        )
      }
    </QueryView>
  )
}

type Drawing = { label: string; draw: () => Promise<HTMLCanvasElement | undefined> }

function PageDrawing({ label, draw }: Drawing) {
  const place = useRef<HTMLDivElement>(null)
  // The parent makes a new draw function at each render. Keeping the first one lets the effect run
  // without dependencies, so a new render doesn't draw the page again.
  const first = useRef(draw)
  const name = useRef(label)
  useEffect(() => {
    let isOver = false
    void first.current().then((canvas) => {
      if (isOver || !canvas) return
      canvas.className = 'w-full'
      canvas.setAttribute('aria-label', name.current)
      // Replacing, not appending, leaves one canvas even if the effect runs twice, as in React's
      // strict mode.
      place.current?.replaceChildren(canvas)
    })
    // The drawing itself runs on; the flag makes its late result go unused.
    return () => {
      isOver = true
    }
  }, [])
  return <div ref={place} />
}
