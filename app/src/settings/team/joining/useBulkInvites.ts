import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { sendBulkInvites, type BulkInvites } from '~/shared/people/inviting/bulkInvites'
import { invitationsQuery, invitePeople, type InvitationWish } from './invitationsData'

/** Closing the page would leave the others without their invitation. */
const holdPage = (event: BeforeUnloadEvent) => event.preventDefault()

/** Invites many people, to be followed one by one. */
export function useBulkInvites() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [run, setRun] = useState<BulkInvites>()
  return {
    run,
    close: () => setRun(undefined),
    send: async ({ people, ...words }: InvitationWish) => {
      window.addEventListener('beforeunload', holdPage)
      await sendBulkInvites(people, (person) => invitePeople(workspaceId, { ...words, people: [person] }), setRun)
      window.removeEventListener('beforeunload', holdPage)
      for (const queryKey of [invitationsQuery(workspaceId).queryKey, ['invite-rate-limits']]) {
        void queryClient.invalidateQueries({ queryKey })
      }
    },
  }
}
