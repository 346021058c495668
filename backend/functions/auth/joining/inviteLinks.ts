import type { Sql } from '~/backend/server/database/database'

export type InviteLink = {
  id: string
  workspace_id: string
  name: string
  role: string
  require_approval: boolean | null
  require_domain_match: boolean | null
  allowed_domains: string[] | null
  group_ids: string[] | null
  welcome_video_url: string | null
  signup_heading: string | null
  signup_subtext: string | null
  workspace: { name: string; slug: string | null; logo_url: string | null; allowed_email_domains: string[] | null }
}

/** A link that is switched on, of a workspace that stands. */
export async function findInviteLink(sql: Sql, code: string): Promise<InviteLink | undefined> {
  const [link] = await sql.query<InviteLink>(
    `select l.*, to_jsonb(w) as workspace from workspace_invite_links l join workspaces w on w.id = l.workspace_id
     where l.code = $1 and l.is_active is not false and w.deleted_at is null`,
    [code],
  )
  return link
}

/** Whether the link is meant for this address: its own domains count, else those of the workspace where it asks for them. */
export function isMeantFor(
  link: Pick<InviteLink, 'allowed_domains' | 'require_domain_match' | 'workspace'>,
  email: string,
): boolean {
  const own = link.allowed_domains ?? []
  const common = link.require_domain_match ? (link.workspace.allowed_email_domains ?? []) : undefined
  const domains = own.length > 0 ? own : common
  return domains === undefined || domains.includes(email.toLowerCase().split('@').at(-1) ?? '')
}

/** How a person stands to the workspace already: a member, with a request that waits or was refused, or a stranger. */
export async function standingOf(
  sql: Sql,
  link: InviteLink,
  { id, email }: { id: string; email: string },
): Promise<'accepted' | 'requested' | 'denied' | 'other_domain' | undefined> {
  const [row] = await sql.query<{ standing: 'accepted' | 'requested' | 'denied' | null }>(
    `select coalesce(
       (select 'accepted' from memberships m where workspace_id = $1 and user_id = $2 and is_live(m)),
       (select case status when 'pending' then 'requested' when 'denied' then 'denied' end
        from workspace_join_requests where workspace_id = $1 and user_id = $2 order by created_at desc limit 1)
     ) as standing`,
    [link.workspace_id, id],
  )
  return row?.standing ?? (isMeantFor(link, email) ? undefined : 'other_domain')
}
