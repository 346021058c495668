import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { parseInvitationResult } from './invitationResult'

/** Invitations that nobody has followed yet, the latest first. */
export function invitationsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['workspace-invitations', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('workspace_invitations')
        .select('id, email, name, role, custom_role_id, group_ids, message, banner_url, created_at, expires_at')
        .eq('workspace_id', workspaceId)
        .eq('status', 'pending')
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
}

export type PendingInvitation = {
  id: string
  email: string
  name: string | null
  role: string
  custom_role_id: string | null
  group_ids: string[] | null
  message: string | null
  banner_url: string | null
  created_at: string
  expires_at: string | null
}

export type InvitationWish = {
  people: { email: string; name?: string | null; role: string; custom_role_id?: string | null }[]
  group_ids?: string[] | null
  message?: string | null
  banner_url?: string | null
  /** For one person alone. */
  password?: string | null
}

export async function invitePeople(workspaceId: string, wish: InvitationWish) {
  const answer = await callFunction('invite-members', { workspace_id: workspaceId, ...wish })
  const invitations = answer.invitations.flatMap((one) => parseInvitationResult(one, '') ?? [])
  return { ...answer, invitations }
}

/** Fails where somebody has followed it meanwhile: they are in. */
export async function cancelInvitation(id: string): Promise<void> {
  const invitations = backendClient.from('workspace_invitations').update({ status: 'cancelled' })
  await invitations.eq('id', id).eq('status', 'pending').select('id').single().throwOnError()
}

export type InviteLimits = {
  hourly_allowed: boolean
  daily_allowed: boolean
  hourly_count: number
  daily_count: number
  hourly_remaining: number
  daily_remaining: number
}

/** How many invitations may still go out. Without an answer nobody is held up: the backend counts in any case. */
export function inviteLimitsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['invite-rate-limits', workspaceId],
    queryFn: async (): Promise<InviteLimits | null> => {
      const { data, error } = await backendClient.rpc('check_invite_rate_limit', { p_workspace_id: workspaceId })
      if (error) console.error('Error checking invite rate limits:', error)
      return error ? null : (data as InviteLimits)
    },
    staleTime: 10_000,
  })
}

/** Keeps the picture of an invitation where its mail can show it. */
export async function storeInvitePicture(workspaceId: string, picture: File): Promise<string> {
  const files = backendClient.storage.from('brand-assets')
  const path = `${workspaceId}/invitation-${crypto.randomUUID()}`
  const { error } = await files.upload(path, picture, { contentType: picture.type })
  if (error) throw error
  return files.getPublicUrl(path).data.publicUrl
}
