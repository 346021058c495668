import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openPdf, type PdfDocument, type PdfPage } from '~/modules/exchange/services/importing/readPdf'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { printedPicture, printPage } from '~/shared/files/printPage'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Dialog } from '~/shared/ui/Dialog'
import { Skeleton } from '~/shared/ui/Skeleton'
import { WhenSeen } from '~/shared/ui/WhenSeen'

type Props = { file: Blob; name: string; onClose: () => void }

/** Prints the pages of a file, each on a sheet of its size. */
async function printPages(pdf: PdfDocument, name: string): Promise<void> {
  const pages: PdfPage[] = []
  // One after the other: each needs a canvas as large as its paper.
  // oxlint-disable-next-line no-await-in-loop
  for (let number = 1; number <= pdf.pageCount; number++) pages.push(await pdf.readPage(number))
  const sizeOf = ({ width, height }: PdfPage) => `${width}px ${height}px`
  const sizes = [...new Map(pages.map((page) => [sizeOf(page), page])).values()]
  const rules = [
    'body { margin: 0 } img { display: block; break-after: page } img:last-child { break-after: auto }',
    ...sizes.map(
      (page, at) =>
        // A little less high than its sheet, or a rounded pixel would begin another one.
        `@page s${at} { size: ${sizeOf(page)}; margin: 0 } .s${at} { page: s${at}; width: ${page.width}px; height: ${page.height - 1}px }`,
    ),
  ]
  await printPage(name, rules.join('\n'), (paper) =>
    Promise.all(
      pages.map(async (page) => {
        const image = await printedPicture(page.picture, paper)
        image.className = `s${sizes.findIndex((size) => sizeOf(size) === sizeOf(page))}`
        return image
      }),
    ),
  )
}

async function openMade(file: Blob): Promise<PdfDocument> {
  const opened = await openPdf(await file.arrayBuffer())
  if (opened === 'locked') throw new Error('A file that was just made has no password')
  return opened
}

/** Prints a file without a look at its pages. */
export async function printFile(file: Blob, name: string): Promise<void> {
  if (isNativeShell()) {
    await saveBlobToDevice(file, `${name}.pdf`)
    return
  }
  const pdf = await openMade(file)
  await printPages(pdf, name).finally(pdf.close)
}

function PreviewPage({ pdf, number }: { pdf: PdfDocument; number: number }) {
  const { t } = useTranslation('editor')
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let shown: string | undefined
    let isGone = false
    void pdf.readPage(number).then(({ picture }) => {
      if (isGone) return
      shown = URL.createObjectURL(picture)
      setAddress(shown)
    })
    return () => {
      isGone = true
      if (shown) URL.revokeObjectURL(shown)
    }
  }, [pdf, number])
  if (!address) return null
  return <img src={address} alt={t('export.page', 'Page {{number}}', { number })} className="w-full" />
}

/** The pages as they leave the printer. */
export function PrintPreview({ file, name, onClose }: Props) {
  const { t } = useTranslation('editor')
  const [key] = useState(() => crypto.randomUUID())
  const { data: pdf, isError } = useQuery({
    queryKey: ['print-preview', key],
    queryFn: () => openMade(file),
    gcTime: 0,
  })
  useEffect(() => () => pdf?.close(), [pdf])
  const { mutate: print, isPending } = useMutation({
    mutationFn: (opened: PdfDocument) => (isNativeShell() ? printFile(file, name) : printPages(opened, name)),
    meta: { failureTitle: t('export.notPrinted', 'The document could not be printed') },
  })
  return (
    <Dialog
      title={t('menu.printPreview', 'Print Preview')}
      size="lg"
      onClose={onClose}
      action={{
        label: t('menu.print', 'Print'),
        loading: isPending,
        disabled: !pdf,
        onClick: () => pdf && print(pdf),
      }}
    >
      <div className="-mx-6 -mb-4 grid max-h-[65dvh] gap-4 overflow-y-auto bg-stage p-6">
        {isError && (
          <p className="text-sm">{t('export.noPreview', 'The pages could not be shown. Close this and try again.')}</p>
        )}
        {!pdf && !isError && <Skeleton rows={8} />}
        {pdf &&
          Array.from({ length: pdf.pageCount }, (_, at) => (
            // oxlint-disable-next-line react/no-array-index-key -- pages have no other name
            <WhenSeen key={at} className="mx-auto min-h-96 w-full max-w-xl bg-white shadow-md">
              {() => <PreviewPage pdf={pdf} number={at + 1} />}
            </WhenSeen>
          ))}
      </div>
    </Dialog>
  )
}
