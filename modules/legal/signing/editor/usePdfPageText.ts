import { useQuery } from '@tanstack/react-query'
import { openPdf } from '~/modules/legal/signing/sending/renderPdfPages'

/** Reads one page after the other, until nobody wants them any more. */
async function readPages(url: string, signal: AbortSignal): Promise<string[]> {
  const pdf = await openPdf(url)
  try {
    const texts: string[] = []
    while (texts.length < pdf.numPages) {
      signal.throwIfAborted()
      // oxlint-disable-next-line no-await-in-loop -- nobody waits for the last page
      const { items } = await (await pdf.getPage(texts.length + 1)).getTextContent()
      texts.push(items.map((item) => ('str' in item ? item.str : '')).join(' '))
    }
    return texts
  } finally {
    void pdf.loadingTask.destroy()
  }
}

/** The words of each page of a PDF, counted from 0, for fields that are tied to them. They are read once. */
export function usePdfPageText(url: string | undefined) {
  const { data: texts } = useQuery({
    queryKey: ['pdf-page-text', url],
    queryFn: ({ signal }) => readPages(url!, signal),
    enabled: url !== undefined && !url.startsWith('data:'),
    staleTime: 'static',
    // Without the words nothing can be tied to them, and all else goes on.
    retry: false,
  })
  return { getPageText: (index: number) => texts?.[index] ?? '', ready: texts !== undefined }
}
