import { useQueryClient } from '@tanstack/react-query'
import { ChevronLeft, ChevronRight, Download, FileX } from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { useSwipeGesture } from '~/shared/ui/useSwipeGesture'
import { isTyping } from '~/shared/ui/useShortcut'
import { WindowDialog } from '~/shared/ui/WindowDialog'
import { ZoomedPicture } from '~/modules/files/services/viewers/ZoomedPicture'
import { useConversation } from '~/modules/chat/conversation/conversationContext'
import { downloadAttachment, useFileAddress } from '~/modules/chat/files/fileAddress'
import type { Attachment, ChatMessage } from '~/modules/chat/messages/chatMessage'
import { AttachmentCommentButton } from './AttachmentCommentButton'
import { shownFiles } from './shownFiles'

const AssetVideoPlayer = lazyPart(() =>
  import('~/modules/files/services/viewers/viewers').then((file) => file.AssetVideoPlayer),
)

type Props = {
  message: ChatMessage
  fileId: string
  /** A link leads to what was said about the file. */
  hasCommentsOpen: boolean
  onSee: (fileId: string, messageId: string) => void
  onClose: () => void
}

/** A picture or a film of a conversation as large as the window, and the way to the others there. */
export function AttachmentViewer({ message, fileId, hasCommentsOpen, onSee, onClose }: Props) {
  const { t } = useTranslation('chat')
  const { people, channel } = useConversation()
  const queryClient = useQueryClient()
  const [files] = useState(() => shownFiles(queryClient, message))
  const [at, setAt] = useState(() =>
    Math.max(
      0,
      files.findIndex(({ file }) => file.id === fileId),
    ),
  )
  const shown = files[at]
  const step = (by: number) => {
    const next = files[at + by]
    if (!next) return
    setAt(at + by)
    onSee(next.file.id, next.message.id)
  }
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || isTyping(event.target)) return
    if (event.key === 'ArrowRight') step(1)
    if (event.key === 'ArrowLeft') step(-1)
  })
  useEffect(() => {
    window.addEventListener('keydown', press)
    return () => window.removeEventListener('keydown', press)
  }, [])
  const swipe = useSwipeGesture({ onSwipeLeft: () => step(1), onSwipeRight: () => step(-1) })
  if (!shown) return null
  const { file } = shown
  const save = () => downloadAttachment(file).catch((error: unknown) => showFailure(error))
  return (
    <WindowDialog
      title={file.name}
      note={people.get(shown.message.user_id)?.shortName}
      onClose={onClose}
      head={
        <div className="flex items-center gap-1 max-sm:pb-2">
          {files.length > 1 && (
            <>
              <IconButton
                icon={ChevronLeft}
                label={t('attachments.previous', 'Previous')}
                disabled={at === 0}
                onClick={() => step(-1)}
              />
              <span className="tnum text-sm whitespace-nowrap text-muted-foreground">
                {t('attachments.position', '{{number}} of {{count}}', { number: at + 1, count: files.length })}
              </span>
              <IconButton
                icon={ChevronRight}
                label={t('attachments.next', 'Next')}
                disabled={at === files.length - 1}
                onClick={() => step(1)}
              />
            </>
          )}
          <span className="flex-1" />
          {!shown.message._state && (
            <AttachmentCommentButton
              key={file.id}
              {...shown}
              canWrite={!channel.is_archived}
              isOpenFromStart={hasCommentsOpen && file.id === fileId}
            />
          )}
          <Button size="sm" variant="ghost" icon={Download} onClick={save}>
            <span className="max-sm:sr-only">{t('common:download', 'Download')}</span>
          </Button>
        </div>
      }
    >
      <div
        {...swipe}
        className="relative flex min-h-0 flex-1 items-center justify-center bg-stage p-4 has-[[data-fills]]:p-0 md:p-8"
      >
        <AttachmentViewerMedia key={file.id} file={file} />
      </div>
    </WindowDialog>
  )
}

function AttachmentViewerMedia({ file }: { file: Attachment }) {
  const { t } = useTranslation('chat')
  const address = useFileAddress(file)
  const [isBroken, setBroken] = useState(false)
  const waiting = <Progress variant="ring" size={24} label={t('common:loading', 'Loading')} />
  if (!address) return waiting
  if (isBroken) {
    return (
      <EmptyState
        size="panel"
        icon={FileX}
        title={t('attachments.notShown', 'This file can’t be shown here')}
        text={t('attachments.download', 'Download it to open it in another program.')}
      />
    )
  }
  if (file.type.startsWith('image/'))
    return <ZoomedPicture src={address} name={file.name} onError={() => setBroken(true)} />
  return (
    <Suspense fallback={waiting}>
      <AssetVideoPlayer src={address} startsItself />
    </Suspense>
  )
}
