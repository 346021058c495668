import { Download, File as FileIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { showFailure } from '~/shared/notices/showFailure'
import type { Attachment } from '~/modules/chat/messages/chatMessage'
import { downloadAttachment, useFileAddress } from './fileAddress'
import { fileSize } from '~/shared/files/fileSize'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { useRecentlyViewedFiles } from './useRecentlyViewedFiles'

type Props = { attachments: Attachment[]; messageId: string }

export function MessageFiles({ attachments, messageId }: Props) {
  if (attachments.length === 0) return null
  return (
    <div className="mt-1.5 flex flex-wrap items-start gap-2">
      {attachments.map((file) => (
        <AttachmentPreview key={file.id} file={file} messageId={messageId} />
      ))}
    </div>
  )
}

function AttachmentPreview({ file, messageId }: { file: Attachment; messageId: string }) {
  const { t } = useTranslation('chat')
  const address = useFileAddress(file)
  const { locale } = useLocaleFormat()
  const { recordView } = useRecentlyViewedFiles(false)
  const see = () => void recordView(file.id, messageId)
  if (file.type.startsWith('image/')) {
    return (
      <a
        href={address ?? undefined}
        target="_blank"
        rel="noopener noreferrer"
        onClick={see}
        aria-label={t('openFile', 'Open {{name}}', { name: file.name })}
        className="block h-45 min-w-24 overflow-hidden rounded-md border bg-muted"
      >
        {address && <img src={address} alt={file.name} loading="lazy" className="h-full max-w-80 object-cover" />}
      </a>
    )
  }
  if (file.type.startsWith('video/')) {
    return (
      // Films of colleagues have no captions.
      // oxlint-disable-next-line jsx-a11y/media-has-caption
      <video
        src={address ?? undefined}
        controls
        preload="metadata"
        onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
        onPlay={see}
        aria-label={file.name}
        className="aspect-video w-80 max-w-full rounded-md border bg-muted"
      />
    )
  }
  if (file.type.startsWith('audio/')) {
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    return <audio src={address ?? undefined} controls preload="metadata" onPlay={see} aria-label={file.name} />
  }
  const save = () => {
    see()
    downloadAttachment(file).catch((error: unknown) => showFailure(error))
  }
  return (
    <button
      type="button"
      onClick={save}
      aria-label={t('downloadFile', 'Download {{name}}', { name: file.name })}
      className="flex max-w-80 items-center gap-2.5 rounded-md border bg-card px-3 py-2 text-start text-sm hover:bg-muted"
    >
      <FileIcon size={20} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0">
        <span className="block truncate font-medium">{file.name}</span>
        <span className="tnum block text-xs text-muted-foreground">{fileSize(file.size, locale)}</span>
      </span>
      <Download size={16} className="shrink-0 text-muted-foreground" aria-hidden />
    </button>
  )
}
