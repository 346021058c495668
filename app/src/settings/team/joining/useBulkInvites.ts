import { skipToken, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { sendBulkInvites, type BulkInvites } from '~/shared/people/inviting/bulkInvites'
import { showToast } from '~/shared/ui/showToast'
import { invitationsQuery, invitePeople, type InvitationWish } from './invitationsData'

/** Closing the page would leave the others without their invitation. */
const holdPage = (event: BeforeUnloadEvent) => event.preventDefault()

/** Invites many people, to be followed one by one. Whoever looks at other pages meanwhile finds the outcome here. */
export function useBulkInvites() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const queryKey = ['invite-run', workspaceId]
  const { data: run } = useQuery<BulkInvites | null>({ queryKey, queryFn: skipToken, gcTime: Infinity })
  const tell = (state: BulkInvites | null) => queryClient.setQueryData(queryKey, state)
  return {
    run,
    close: () => tell(null),
    send: async ({ people, ...words }: InvitationWish) => {
      window.addEventListener('beforeunload', holdPage)
      const invite = (person: (typeof people)[number]) => invitePeople(workspaceId, { ...words, people: [person] })
      const { sent, total } = await sendBulkInvites(people, invite, tell)
      window.removeEventListener('beforeunload', holdPage)
      showToast({
        kind: sent < total ? 'info' : 'done',
        title: t('team.invite.sentOf', '{{sent}} of {{total}} invited', { sent, total }),
      })
      for (const changed of [invitationsQuery(workspaceId).queryKey, ['invite-rate-limits']]) {
        void queryClient.invalidateQueries({ queryKey: changed })
      }
    },
  }
}
