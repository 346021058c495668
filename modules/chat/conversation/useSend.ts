import { useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { showFailure } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import type { Attachment, ChatMessage, Loaded } from '~/modules/chat/messages/chatMessage'
import { changeShown, editMessage, fetchPage, type Place, placeKey } from '~/modules/chat/messages/messagesData'
import { contentValues, sendMessage, timeValues } from '~/modules/chat/messages/sendMessage'

/** Writes new messages to a place, and changes those that stand there. */
export function useSend(place: Place) {
  const queryClient = useQueryClient()
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const send = async (content: string, files: File[], attachments?: Attachment[], remindAt?: Date) => {
    // What one writes stands at the end, whatever one was reading.
    if (queryClient.getQueryData<Loaded>(placeKey(place))?.hasNewer) {
      try {
        queryClient.setQueryData(placeKey(place), await fetchPage(place, userId))
      } catch {
        // Without a connection the end is not there to be shown, and the message waits all the same.
        showToast({ title: t('waits', 'Will be sent when you are back online') })
      }
    }
    await sendMessage(queryClient, userId, { ...place, content, files, attachments, remindAt })
  }
  const edit = async (message: ChatMessage, content: string) => {
    if (content === message.content) return
    // "Tomorrow" is the day after the message was sent, whenever somebody mends a word in it.
    const values = { ...contentValues(content), ...timeValues(content, Date.parse(message.created_at)) }
    changeShown(queryClient, message, (shown) => ({ ...shown, ...values, is_edited: true }))
    try {
      await editMessage(message.id, values)
    } catch (error) {
      changeShown(queryClient, message, () => message)
      showFailure(error)
    }
  }
  return { send: (...message: Parameters<typeof send>) => void send(...message), edit }
}
