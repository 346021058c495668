/*
 * Fetches the file of a document once, gives it temporary addresses in the browser, and picks a
 * viewer by MIME type, kind and name. The tests run from specific to general, and what none of
 * them takes goes to OfficePreview. While the file is on its way a waiting sign shows; a failed
 * download or a broken picture leads to an empty state.
 */
import { Download, ExternalLink, FileX } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AssetVideoPlayer, CsvViewer, PdfViewer, TextViewer, Waiting } from '~/modules/files/services/viewers/viewers'
import { ZoomedPicture } from '~/modules/files/services/viewers/ZoomedPicture'
import type { KnowledgeDocument } from '~/modules/knowledge/documents/documents'
import { askDocuments, idOf } from '~/modules/knowledge/documents/documentsData'
import { readDocumentFile } from '~/modules/knowledge/documents/useDocumentChanges'
import { forTab } from '~/packages/core/files/isHarmless'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { fileKindOf } from './previewKind'
import { OfficePreview } from './OfficePreview'

/** The file of a document at addresses of this page alone, which go with it: as it is, and as it may open in a tab. */
function useFileAddress(documentId: string) {
  const workspaceId = useWorkspaceId()
  const [file, setFile] = useState<{ address?: string; tabAddress?: string; problem?: string }>({})
  useEffect(() => {
    // Every address holds its blob in memory until it is revoked, so each one is noted here for
    // the cleanup.
    const made: string[] = []
    let isGone = false
    const addressOf = (blob: Blob) => {
      const address = URL.createObjectURL(blob)
      made.push(address)
      return address
    }
    readDocumentFile(workspaceId, documentId).then(
      (found) => {
        // If the cleanup has already run, no address may be made any more, as nothing would revoke
        // it. The check also keeps a slow answer for an earlier document from replacing the
        // present one.
        if (!isGone) setFile({ address: addressOf(found), tabAddress: addressOf(forTab(found)) })
      },
      (error: unknown) => !isGone && setFile({ problem: reasonOf(error) }),
    )
    // Runs when the document or workspace changes and when the preview goes away. Addresses handed
    // out before stop working from then on.
    return () => {
      isGone = true
      for (const address of made) URL.revokeObjectURL(address)
    }
  }, [workspaceId, documentId])
  return file
}

type Props = { document: KnowledgeDocument; onDownload: () => void }

/** What stands in a document, in the viewer for its kind. */
export function DocumentPreview({ document, onDownload }: Props) {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const { address, tabAddress, problem } = useFileAddress(idOf(document))
  // Set when a picture cannot be drawn although its file did arrive.
  const [hasFailed, setFailed] = useState(false)
  const { name, mime_type: mimeType } = document
  const type = mimeType ?? ''
  // After a failed download there is a problem but no tabAddress, so no buttons show. After a
  // failed picture the file is there, and it can still be opened in a tab or downloaded.
  if (problem || hasFailed)
    return (
      <EmptyState
        size="panel"
        icon={FileX}
        title={t('noPreview', 'There is nothing to show')}
        text={problem ?? t('common:i18n.failedToLoad', 'Failed to load')}
        actions={
          tabAddress && (
            <>
              <Button icon={ExternalLink} onClick={() => window.open(tabAddress, '_blank', 'noopener')}>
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
  if (!address || !tabAddress) return <Waiting />
  // This fileKindOf comes from previewKind and is not the one in sourceFiles.
  const kind = fileKindOf(mimeType, name)
  // The address as key makes a new viewer for each new file, so no state such as an earlier zoom
  // carries over.
  if (type.startsWith('image/'))
    return <ZoomedPicture key={address} src={address} name={name} onError={() => setFailed(true)} />
  if (type.startsWith('video/')) return <AssetVideoPlayer key={address} src={address} />
  // oxlint-disable-next-line jsx-a11y/media-has-caption -- whoever uploads a recording brings no captions with it
  if (type.startsWith('audio/')) return <audio controls src={address} className="w-full max-w-xl" />
  if (kind === 'pdf') return <PdfViewer url={tabAddress} name={name} onDownload={onDownload} />
  // Stands before the test for text, so a '.csv' file that was sent as 'text/plain' still opens as
  // a table.
  if (/csv/.test(type) || /\.csv$/i.test(name)) return <CsvViewer url={address} />
  // HTML is kept out of the kind 'text' and goes on to OfficePreview, unless its name ends in .md
  // or .json.
  if ((kind === 'text' && !/html/.test(type)) || /json/.test(type) || /\.(md|json)$/i.test(name))
    return <TextViewer url={address} />
  // Asks the server for a link instead of the bytes, and only when called. An answer without a url
  // gives an empty string.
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
      tabAddress={tabAddress}
    />
  )
}
