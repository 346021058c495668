import { useMutation, useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { type ReactNode, Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { documentAsPdf } from '~/modules/documents/services/documentAsPdf'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { tellMissing } from '~/modules/exchange/services/writing/tellMissing'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { brandRules } from '~/shared/brand/brandRules'
import { useVisitorFonts } from '~/shared/fonts/visitorFonts'
import { scrollByKeys } from '~/shared/sharing/scrollByKeys'
import { SharedBar } from '~/shared/sharing/SharedBar'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { Skeleton } from '~/shared/ui/Skeleton'
import { logDownload, readSharedText } from '~/modules/create/services/visitors/sharedDesignData'
import type { OpenShare } from '~/shared/sharing/openShare'
import { paperClass } from '~/modules/documents/services/paperClass'

const DocumentReader = lazyWithRetry(() =>
  import('~/modules/documents/services/DocumentReader').then((file) => file.DocumentReader),
)

type Props = {
  share: OpenShare
  /** The link was refused after it had opened. */
  onRefused: () => void
}

const minute = 60_000
/** A document as visitors read it. What is saved meanwhile follows within a minute. */
export function SharedDocumentPage({ share, onRefused }: Props) {
  const { t } = useTranslation('sharing')
  const { design, access } = share
  const { name } = design
  const text = useQuery({
    queryKey: ['shared-document-text', access],
    queryFn: ({ signal }) => readSharedText(design, access, signal),
    refetchInterval: minute,
  })
  useVisitorFonts(design.fonts)
  const { error } = text
  useRefusal(error, onRefused)
  const download = useMutation({
    mutationFn: async (content: string) => {
      const made = await documentAsPdf(name, content, normalizePageSettings(design.page_settings))
      await saveBlobToDevice(made.file, made.name)
      tellMissing(made.missing)
      logDownload(access)
    },
    meta: { failureTitle: t('viewer.documentNotDownloaded', 'The document could not be downloaded') },
  })
  // The paper is white also in the dark, where only its own words can be read on it.
  const paper = (ground: 'bg-card' | 'bg-white', shown: ReactNode) => (
    <div className={`${ground} ${paperClass}`}>{shown}</div>
  )
  const waiting = paper('bg-card', <Skeleton rows={8} size="panel" />)
  return (
    <div className="flex h-dvh flex-col overflow-hidden bg-frame">
      {!share.isDiscoverable && <meta name="robots" content="noindex" />}
      {design.workspace.color && <style>{brandRules(design.workspace.color)}</style>}
      <SharedBar design={design}>
        {share.allowDownload && text.data !== undefined && (
          <IconButton
            icon={Download}
            label={t('viewer.downloadDocument', 'Download as PDF')}
            loading={download.isPending}
            onClick={() => download.mutate(text.data)}
          />
        )}
      </SharedBar>
      <main
        ref={scrollByKeys}
        tabIndex={-1}
        className="min-h-0 flex-1 overflow-y-auto outline-none rounded-t-lg bg-card md:bg-stage"
      >
        {text.data === undefined && error ? (
          paper(
            'bg-card',
            <ErrorState
              title={t('viewer.documentFailed', 'The document could not be loaded')}
              onRetry={() => void text.refetch()}
            />,
          )
        ) : (
          <Suspense fallback={waiting}>
            {text.data === undefined ? waiting : paper('bg-white', <DocumentReader content={text.data} />)}
          </Suspense>
        )}
      </main>
    </div>
  )
}
