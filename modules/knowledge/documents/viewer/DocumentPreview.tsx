import { Download, ExternalLink, FileX } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AssetVideoPlayer, CsvViewer, PdfViewer, TextViewer, Waiting } from '~/modules/files/services/viewers/viewers'
import { ZoomedPicture } from '~/modules/files/services/viewers/ZoomedPicture'
import type { KnowledgeDocument } from '~/modules/knowledge/documents/documents'
import { askDocuments, idOf } from '~/modules/knowledge/documents/documentsData'
import { readDocumentFile } from '~/modules/knowledge/documents/useDocumentChanges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { errorMessageOf } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { fileKindOf } from './previewKind'
import { OfficePreview } from './OfficePreview'

/** The file of a document as an address of this page alone, which goes with it. */
function useFileAddress(documentId: string) {
  const workspaceId = useWorkspaceId()
  const [file, setFile] = useState<{ address?: string; problem?: string }>({})
  useEffect(() => {
    let address: string | undefined
    let isGone = false
    readDocumentFile(workspaceId, documentId).then(
      (found) => {
        if (isGone) return
        address = URL.createObjectURL(found)
        setFile({ address })
      },
      (error: unknown) => !isGone && setFile({ problem: errorMessageOf(error) }),
    )
    return () => {
      isGone = true
      if (address) URL.revokeObjectURL(address)
    }
  }, [workspaceId, documentId])
  return file
}

type Props = { document: KnowledgeDocument; onDownload: () => void }

/** What stands in a document, in the viewer for its kind. */
export function DocumentPreview({ document, onDownload }: Props) {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const { address, problem } = useFileAddress(idOf(document))
  const [hasFailed, setFailed] = useState(false)
  const { name, mime_type: mimeType } = document
  const type = mimeType ?? ''
  if (problem || hasFailed)
    return (
      <EmptyState
        size="panel"
        icon={FileX}
        title={t('noPreview', 'There is nothing to show')}
        text={problem ?? t('common:i18n.failedToLoad', 'Failed to load')}
        actions={
          address && (
            <>
              <Button icon={ExternalLink} onClick={() => window.open(address, '_blank', 'noopener')}>
                {t('openInNewTab', 'Open in New Tab')}
              </Button>
              <Button icon={Download} onClick={onDownload}>
                {t('download', 'Download')}
              </Button>
            </>
          )
        }
      />
    )
  if (!address) return <Waiting />
  const kind = fileKindOf(mimeType, name)
  if (type.startsWith('image/'))
    return <ZoomedPicture key={address} src={address} name={name} onError={() => setFailed(true)} />
  if (type.startsWith('video/')) return <AssetVideoPlayer key={address} src={address} />
  // oxlint-disable-next-line jsx-a11y/media-has-caption -- whoever uploads a recording brings no captions with it
  if (type.startsWith('audio/')) return <audio controls src={address} className="w-full max-w-xl" />
  if (kind === 'pdf') return <PdfViewer url={address} name={name} onDownload={onDownload} />
  if (/csv/.test(type) || /\.csv$/i.test(name)) return <CsvViewer url={address} />
  if ((kind === 'text' && !/html/.test(type)) || /json/.test(type) || /\.(md|json)$/i.test(name))
    return <TextViewer url={address} />
  const readAddress = async () => {
    const answer = await askDocuments('GET', workspaceId, {
      documentId: idOf(document),
      action: 'download',
      as: 'link',
    })
    const { url = '' }: { url?: string } = await answer.json()
    return url
  }
  return (
    <OfficePreview
      documentId={document.id}
      {...{ name, mimeType, readAddress, onDownload }}
      key={address}
      ownAddress={address}
    />
  )
}
