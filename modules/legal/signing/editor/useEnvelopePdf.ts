import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect } from 'react'
import { resolveAgreementFileUrl } from '~/modules/legal/services/signing/resolveAgreementFileUrl'
import { openPdf } from '~/modules/legal/signing/sending/renderPdfPages'

type OpenFile = { address: string; pdf: PDFDocumentProxy }

const name = 'envelope-pdf'
const followed = new WeakSet<QueryClient>()

/** An open file has a thread of its own, which ends once nobody looks at it any more. */
function endForgottenFiles(queryClient: QueryClient): void {
  if (followed.has(queryClient)) return
  followed.add(queryClient)
  queryClient.getQueryCache().subscribe(({ type, query }) => {
    if (type !== 'removed' || query.queryKey[0] !== name) return
    const file = query.state.data as OpenFile | undefined
    void file?.pdf.loadingTask.destroy()
  })
}

/** The file of an envelope, opened once for the stage and for what searches its words. */
export function useEnvelopePdf(path: string | null) {
  const queryClient = useQueryClient()
  useEffect(() => endForgottenFiles(queryClient), [queryClient])
  return useQuery({
    queryKey: [name, path],
    queryFn: async (): Promise<OpenFile> => {
      const address = await resolveAgreementFileUrl({ file_path: path })
      if (!address) throw new Error('The document could not be read')
      return { address, pdf: await openPdf(address) }
    },
    enabled: path !== null,
    staleTime: 'static',
    gcTime: 60_000,
    structuralSharing: false,
  })
}
