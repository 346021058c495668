import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { showToast } from '~/shared/ui/showToast'

const rows = () => backendClient.from('mail_auto_replies')

/** What the person's own mailboxes answer by themselves. */
const autoRepliesQuery = (workspaceId: string) =>
  backendQuery(['mail-auto-replies', workspaceId], () =>
    rows().select('id, mailbox_id, is_on, first_day, last_day, message').eq('workspace_id', workspaceId),
  )

export type AutoReply = { is_on: boolean; first_day: string; last_day: string | null; message: string }

export const useAutoReplies = () => useQuery(autoRepliesQuery(useWorkspaceId()))

export function useSaveAutoReply(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  return useMutation({
    mutationFn: async (reply: AutoReply) => {
      const row = { ...reply, workspace_id, mailbox_id: mailboxId }
      await rows().upsert(row, { onConflict: 'mailbox_id' }).select('id').single().throwOnError()
    },
    onSuccess: (_saved, { is_on }) =>
      showToast({
        title: is_on ? t('away.saved', 'Automatic reply saved') : t('away.isOff', 'Automatic reply switched off'),
      }),
    onSettled: () =>
      Promise.all(
        ['mail-auto-replies', 'mail-first-steps'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
      ),
    meta: { failureTitle: t('away.notSaved', 'The automatic reply could not be saved') },
  })
}
