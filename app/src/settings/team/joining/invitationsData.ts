import { queryOptions } from '@tanstack/react-query'
import type { WorkspaceRole } from '~/packages/core/rights/roles'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'

export const isInvitable = (email: string): boolean => /^[^\s@]+@[^\s@.][^\s@]*\.[^\s@.]+$/.test(email.trim())

export type PendingInvitation = {
  id: string
  email: string
  role: string
  created_at: string
  expires_at: string | null
}

/** Invitations that nobody has followed yet, the latest first. */
export function invitationsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['workspace-invitations', workspaceId],
    queryFn: async ({ signal }): Promise<PendingInvitation[]> => {
      const { data } = await backendClient
        .from('workspace_invitations')
        .select('id, email, role, created_at, expires_at')
        .eq('workspace_id', workspaceId)
        .eq('status', 'pending')
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

type Invited = { invitations: { id: string; email: string }[]; members: string[] }

/** Mails an invitation to each address. Those who are members already are named in the answer. */
export const invitePeople = (workspaceId: string, emails: string[], role: WorkspaceRole): Promise<Invited> =>
  callFunction('invite-members', { workspace_id: workspaceId, emails, role })

export async function withdrawInvitation(id: string): Promise<void> {
  const invitation = backendClient.from('workspace_invitations').update({ status: 'cancelled' }).eq('id', id)
  await invitation.select('id').single().throwOnError()
}
