import { useQueryClient } from '@tanstack/react-query'
import { Clock, TriangleAlert } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { giveUp, sendAgain } from '~/modules/chat/messages/sendMessage'

/** What holds up a message that has not arrived, and what can be done about it. */
export function SendingState({ message }: { message: ChatMessage }) {
  const { t } = useTranslation('chat')
  const queryClient = useQueryClient()
  if (message._state === 'sending' && message.attachments.length > 0) {
    return <p className="text-xs text-muted-foreground">{t('sendingFiles', 'Sending files…')}</p>
  }
  if (message._state === 'waiting') {
    return (
      <p className="flex items-center gap-1 text-xs text-muted-foreground">
        <Clock size={14} aria-hidden />
        {t('waits', 'Will be sent when you are back online')}
      </p>
    )
  }
  if (message._state !== 'failed') return null
  return (
    <p role="alert" className="flex items-center gap-2 text-xs text-red-text">
      <TriangleAlert size={14} aria-hidden />
      {t('notSent', 'Not sent')}
      <Button size="xs" variant="link" loading={false} onClick={() => sendAgain(queryClient, message)}>
        {t('tryAgain', 'Try again')}
      </Button>
      <Button size="xs" variant="link" loading={false} onClick={() => giveUp(queryClient, message)}>
        {t('delete', 'Delete')}
      </Button>
    </p>
  )
}
