import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { sendBulkInvites, type BulkInvites } from './bulkInvites'
import { invitationsQuery, invitePeople, type InvitationWish } from './invitationsData'

/** Invites many people, to be followed one by one. */
export function useBulkInvites() {
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [run, setRun] = useState<BulkInvites>()
  return {
    run,
    close: () => setRun(undefined),
    send: async ({ people, ...words }: InvitationWish) => {
      await sendBulkInvites(people, (person) => invitePeople(workspaceId, { ...words, people: [person] }), setRun)
      for (const queryKey of [invitationsQuery(workspaceId).queryKey, ['invite-rate-limits']]) {
        void queryClient.invalidateQueries({ queryKey })
      }
    },
  }
}
