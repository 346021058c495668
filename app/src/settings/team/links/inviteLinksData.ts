import { queryOptions } from '@tanstack/react-query'
import type { WorkspaceRole } from '~/packages/core/rights/roles'
import { backendClient } from '~/packages/db/backendClient'

const columns =
  'id, name, code, role, is_active, group_ids, allowed_domains, require_approval, welcome_video_url, signup_heading, signup_subtext'

export type InviteLink = {
  id: string
  name: string
  code: string
  role: string
  is_active: boolean | null
  group_ids: string[] | null
  /** Whose addresses may use the link; without any, everyone's. */
  allowed_domains: string[] | null
  require_approval: boolean | null
  welcome_video_url: string | null
  signup_heading: string | null
  signup_subtext: string | null
}

/** What is changed of a link and saved together. */
export type LinkSettings = Pick<
  InviteLink,
  'allowed_domains' | 'group_ids' | 'require_approval' | 'welcome_video_url' | 'signup_heading' | 'signup_subtext'
>

/** The links by which people may join, the latest first. */
export function inviteLinksQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['invite-links', workspaceId],
    queryFn: async ({ signal }): Promise<InviteLink[]> => {
      const links = backendClient.from('workspace_invite_links').select(columns).eq('workspace_id', workspaceId)
      const { data } = await links.order('created_at', { ascending: false }).abortSignal(signal).throwOnError()
      return data
    },
  })
}

export type NewLink = { name: string; role: WorkspaceRole; group_ids: string[] }

export async function createInviteLink(workspace_id: string, created_by: string, link: NewLink): Promise<InviteLink> {
  const group_ids = link.group_ids.length > 0 ? link.group_ids : null
  const row = { ...link, group_ids, workspace_id, created_by, require_domain_match: false }
  const { data } = await backendClient
    .from('workspace_invite_links')
    .insert(row)
    .select(columns)
    .single()
    .throwOnError()
  return data
}

export async function changeInviteLink(
  id: string,
  changes: Partial<LinkSettings> | { is_active: boolean },
): Promise<void> {
  const link = backendClient.from('workspace_invite_links').update(changes).eq('id', id)
  await link.select('id').single().throwOnError()
}
