/*
 * Sends one action item to the server function that passes it on to a destination, and tells the
 * person how it went. The returned route awaits the mutation, shows one toast for success or for
 * failure, and resolves to the answer or to null. So callers test the result and need no catch of
 * their own for a failed call.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { failureText } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'

type Destination = 'task' | 'chat'
type Options = { destination: Destination; assigneeId?: string; channelId?: string; successMessage?: string }

/** Hands a promise on to where it is worked on. */
export function useRouteActionItem() {
  const { t } = useTranslation('notes')
  const labels: Record<Destination, string> = { task: t('toTasks', 'Tasks'), chat: t('toChat', 'Chat') }
  const { mutateAsync, isPending } = useMutation({
    mutationFn: ({ id, item, options }: { id: string; item: StoredActionItem; options: Options }) =>
      callFunction('notetaker-route-action-item', {
        transcription_id: id,
        action_item: item,
        destination: options.destination,
        assignee_id: options.assigneeId ?? null,
        channel_id: options.channelId ?? null,
      }),
    meta: { tellsFailure: true },
  })
  return {
    isRouting: isPending,
    async route(id: string, item: StoredActionItem, options: Options) {
      try {
        const answer = await mutateAsync({ id, item, options })
        // The place is named from the answer, not from the request, so the toast tells where the
        // server says the item went. A successMessage replaces the whole title.
        const place = labels[answer.destination]
        showToast({ title: options.successMessage ?? t('sentTo', 'Sent to {{place}}', { place }) })
        return answer
      } catch (error) {
        const text = reasonOf(error) || failureText(error)
        showToast({ kind: 'error', title: t('notSent', 'Failed to send action item'), text })
        return null
      }
    },
  }
}
