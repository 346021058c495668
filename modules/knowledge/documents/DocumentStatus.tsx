import { useSyncExternalStore } from 'react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { useNow } from '~/shared/ui/useNow'
import { DocumentStatusBadge } from './DocumentMark'
import { isInProgress, type KnowledgeDocument, sourceStatusClass } from './documents'
import { sourceUploads } from './uploads'
import type { DocumentChanges } from './useDocumentChanges'

type Props = {
  document: KnowledgeDocument
  changes: DocumentChanges
  /** Only how far it is, where something covers the rest. */
  isShort?: boolean
}

/** How far a document is, why it does not go on, and what to do about it. */
export function DocumentStatus({ document, changes, isShort = false }: Props) {
  const { t, i18n } = useTranslation('kb')
  const now = useNow().getTime()
  const error = useStoredRefusal(document.metadata.extraction_error)
  const { uploads } = useSyncExternalStore(sourceUploads.subscribe, sourceUploads.current)
  const upload = uploads.find(({ id }) => id === document.entity_id)
  const percent = new Intl.NumberFormat(i18n.language, { style: 'percent' })
  if (upload && upload.status !== 'failed') {
    const words =
      upload.status === 'waiting'
        ? t('upload.waiting', 'Waiting')
        : t('upload.progress', 'Uploading {{percent}}', { percent: percent.format(upload.progress) })
    return (
      <span className="inline-flex items-center gap-2.5 text-muted-foreground">
        <span className="w-24">
          <Progress label={words} value={upload.progress} />
        </span>
        <span className="tnum">{words}</span>
      </span>
    )
  }
  const kind = sourceStatusClass(document)
  const isMoving = isInProgress(document, now)
  const isArriving = document.status === 'placeholder' && !document.metadata.storage_path
  const action = (label: string, onClick: () => void) =>
    document.can_edit &&
    !isShort && (
      <Button variant="link" size="sm" onClick={onClick}>
        {label}
      </Button>
    )
  return (
    <span className="inline-flex max-w-full items-center gap-2">
      {isArriving ? (
        <span className="truncate text-muted-foreground">
          {isMoving && !upload ? t('upload.arriving', 'Uploading…') : t('upload.broken', 'The upload did not finish')}
        </span>
      ) : kind === 'processing' && !isMoving ? (
        <span className="truncate text-muted-foreground">{t('unread', 'It could not be read to the end')}</span>
      ) : (
        <DocumentStatusBadge document={document} />
      )}
      {error && !isShort && <span className="truncate text-muted-foreground">{error}</span>}
      {document.status === 'empty' && !isShort && (
        <span className="truncate text-muted-foreground">{t('foundByName', 'Found by its name')}</span>
      )}
      {kind === 'extraction_error' || (kind === 'processing' && !isMoving)
        ? action(t('tryAgain', 'Try again'), () => void changes.readAgain(document))
        : document.entity_type === 'file' &&
          (kind === 'file_missing' || (isArriving && (!isMoving || upload))) &&
          action(t('replaceFile', 'Replace file'), () => changes.replaceFile(document))}
    </span>
  )
}
