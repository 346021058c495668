import { useQuery, useQueryClient } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { contentValues, type NewMessage, timeValues } from '~/modules/chat/messages/sendMessage'
import { scheduleMessage } from './scheduleMessage'
import { scheduledQuery, type ScheduledMessage } from './scheduledData'

const sentAt = ({ content }: ScheduledMessage, at: Date) => ({
  scheduled_at: at.toISOString(),
  ...timeValues(content, at.getTime()),
})

/** Messages that a person has written for later, and what can be done with them until then. */
export function useScheduled() {
  const { t, i18n } = useTranslation('chat')
  const queryClient = useQueryClient()
  const userId = useUserId()
  const query = scheduledQuery(useWorkspaceId())
  const scheduled = useQuery(query)
  const act = async (work: () => Promise<unknown>, failureTitle: string) => {
    try {
      await work()
      return true
    } catch (error) {
      showFailure(error, failureTitle)
      return false
    } finally {
      void queryClient.invalidateQueries({ queryKey: query.queryKey })
    }
  }
  const tell = (title: string, at: Date) =>
    showToast({ title, text: at.toLocaleString(i18n.language, { dateStyle: 'full', timeStyle: 'short' }) })

  const schedule = (at: Date, draft: NewMessage) =>
    act(
      async () => {
        const result = await scheduleMessage(userId, draft, at)
        tell(
          result === 'sent'
            ? t('later.scheduled', 'Message scheduled')
            : t('later.waits', 'Will be scheduled when you are back online'),
          at,
        )
      },
      t('later.failed', 'The message could not be scheduled'),
    )
  const change = (message: ScheduledMessage, changes: Parameters<typeof changeRow<'chat_scheduled_messages'>>[2]) =>
    act(
      () => changeRow('chat_scheduled_messages', message.id, changes),
      t('later.changeFailed', 'The scheduled message could not be changed'),
    )
  return {
    scheduled,
    schedule,
    reword: (message: ScheduledMessage, content: string) =>
      change(message, { ...contentValues(content), ...timeValues(content, Date.parse(message.scheduled_at)) }),
    postpone: async (message: ScheduledMessage, at: Date) => {
      if (await change(message, sentAt(message, at))) tell(t('later.scheduled', 'Message scheduled'), at)
    },
    /** The server would send it by itself a moment later. */
    sendNow: (message: ScheduledMessage) =>
      act(
        async () => {
          await changeRow('chat_scheduled_messages', message.id, sentAt(message, new Date()))
          await callFunction('send-scheduled-messages', {})
        },
        t('later.sendFailed', 'The message could not be sent'),
      ),
    cancel: async (message: ScheduledMessage) => {
      const isSure = await askToConfirm({
        title: t('later.cancelTitle', 'Delete this scheduled message?'),
        text: t('later.cancelText', 'It will not be sent.'),
        action: t('delete', 'Delete'),
      })
      if (isSure)
        await act(
          () => deleteRow('chat_scheduled_messages', message.id),
          t('later.cancelFailed', 'The scheduled message could not be deleted'),
        )
    },
  }
}
