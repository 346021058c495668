import { Download, Maximize2, MessageSquare } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isShownImage } from '~/packages/core/files/isShownImage'
import { fileSize } from '~/shared/files/fileSize'
import { showFailure } from '~/shared/notices/showFailure'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { IconButton } from '~/shared/ui/IconButton'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import type { Attachment, ChatMessage } from '~/modules/chat/messages/chatMessage'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import { downloadAttachment, useFileAddress } from './fileAddress'
import { fileKind } from './fileKind'
import { useRecentlyViewedFiles } from './useRecentlyViewedFiles'

const AttachmentViewer = lazyPart(() => import('./viewer/AttachmentViewer').then((file) => file.AttachmentViewer))

/** The files of a message. Pictures and films open as large as the window, also by a link to what was said about them. */
export function MessageFiles({ message }: { message: ChatMessage }) {
  const { place, open } = useChatHost()
  const { recordView } = useRecentlyViewedFiles(false)
  const [openId, setOpenId] = useState<string>()
  const linked = message.attachments.find(({ id }) => id === place.attachment)?.id
  const shownId = openId ?? linked
  const see = (fileId: string, messageId = message.id) => void recordView(fileId, messageId)
  const close = () => {
    setOpenId(undefined)
    const { messageId: _, threadReply: __, attachment, ...rest } = place
    if (attachment) void open(rest, { replace: true })
  }
  return (
    <div className="mt-1.5 flex flex-wrap items-start gap-2">
      {message.attachments.map((file) => (
        <AttachmentPreview
          key={file.id}
          file={file}
          comments={message.comment_counts[file.id] ?? 0}
          onSee={() => see(file.id)}
          onOpen={() => {
            see(file.id)
            setOpenId(file.id)
          }}
        />
      ))}
      {shownId && (
        <Suspense fallback={null}>
          <AttachmentViewer message={message} fileId={shownId} hasCommentsOpen={!openId} onSee={see} onClose={close} />
        </Suspense>
      )}
    </div>
  )
}

type PreviewProps = { file: Attachment; comments: number; onSee: () => void; onOpen: () => void }

function AttachmentPreview({ file, comments, onSee, onOpen }: PreviewProps) {
  const { t } = useTranslation('chat')
  const address = useFileAddress(file)
  const label = t('openFile', 'Open {{name}}', { name: file.name })
  if (isShownImage(file.type)) {
    return (
      <button
        type="button"
        onClick={onOpen}
        aria-label={label}
        className="relative block h-45 min-w-24 cursor-zoom-in overflow-hidden rounded-md border bg-muted"
      >
        {address && (
          <img src={address} alt={file.name} loading="lazy" className="h-full max-w-80 min-w-full object-cover" />
        )}
        <CommentCount count={comments} />
      </button>
    )
  }
  if (file.type.startsWith('video/')) {
    return (
      <span className="relative max-w-full">
        {/* Films of colleagues have no captions. */}
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
        <video
          src={address ?? undefined}
          controls
          preload="metadata"
          onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
          onPlay={onSee}
          aria-label={file.name}
          className="aspect-video w-80 max-w-full rounded-md border bg-muted"
        />
        <span className="on-ink absolute end-2 top-2 flex rounded-md">
          <IconButton icon={Maximize2} size="sm" label={label} onClick={onOpen} />
        </span>
        <CommentCount count={comments} />
      </span>
    )
  }
  if (file.type.startsWith('audio/')) {
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    return <audio src={address ?? undefined} controls preload="metadata" onPlay={onSee} aria-label={file.name} />
  }
  return <FileAttachmentCard file={file} onSee={onSee} />
}

function CommentCount({ count }: { count: number }) {
  const { t } = useTranslation('chat')
  if (count === 0) return null
  return (
    <span className="tnum on-ink pointer-events-none absolute start-2 top-2 flex h-5 items-center gap-1 rounded-full px-2 text-2xs font-medium">
      <MessageSquare size={12} aria-hidden />
      <span aria-hidden>{count}</span>
      <span className="sr-only">
        {t('attachments.count', {
          count,
          defaultValue_one: '{{count}} comment',
          defaultValue_other: '{{count}} comments',
        })}
      </span>
    </span>
  )
}

function FileAttachmentCard({ file, onSee }: { file: Attachment; onSee: () => void }) {
  const { t } = useTranslation('chat')
  const { locale } = useLocaleFormat()
  const { name, type, size } = file
  const kind = fileKind(file)
  const save = () => {
    onSee()
    downloadAttachment(file).catch((error: unknown) => showFailure(error))
  }
  return (
    <button
      type="button"
      onClick={save}
      aria-label={t('downloadFile', 'Download {{name}}', { name })}
      className="flex max-w-80 items-center gap-2.5 rounded-md border bg-card px-3 py-2 text-start text-sm hover:bg-muted"
    >
      <span className="flex w-7 shrink-0 justify-center">
        <FileGlyph file={{ name, type: 'other', metadata: { mimeType: type }, web_edit_url: null }} size={28} />
      </span>
      <span className="min-w-0">
        <span className="block truncate font-medium">{name}</span>
        <span className="tnum block text-xs text-muted-foreground">
          {t(kind.key, kind.english)} · {fileSize(size, locale)}
        </span>
      </span>
      <Download size={16} className="shrink-0 text-muted-foreground" aria-hidden />
    </button>
  )
}
