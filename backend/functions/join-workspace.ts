import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { findInviteLink, isMeantFor, type InviteLink } from './joining/inviteLinks'

/** How the person stands to the workspace: a member, or with a request that waits or was refused. */
async function standingOf(sql: Sql, workspaceId: string, userId: string): Promise<string | undefined> {
  const [row] = await sql.query<{ standing: string | null }>(
    `select coalesce(
       (select 'accepted' from memberships m where workspace_id = $1 and user_id = $2 and is_live(m)),
       (select case status when 'pending' then 'requested' when 'denied' then 'denied' end
        from workspace_join_requests where workspace_id = $1 and user_id = $2 order by created_at desc limit 1)
     ) as standing`,
    [workspaceId, userId],
  )
  return row?.standing ?? undefined
}

async function join(sql: Sql, link: InviteLink, userId: string): Promise<string> {
  const { id, workspace_id, role, group_ids } = link
  const account = await accountById(sql, userId)
  const standing = await standingOf(sql, workspace_id, userId)
  if (standing) return standing
  if (!account || !isMeantFor(link, account.email)) return 'other_domain'
  if (!link.require_approval) {
    await sql.query(`select admit_member($1, $2, $3, 'invite_link', $4)`, [workspace_id, userId, role, group_ids])
    return 'ok'
  }
  await sql.query(
    `insert into workspace_join_requests (workspace_id, user_id, email, requested_role, invite_link_id)
     values ($1, $2, $3, $4, $5) on conflict do nothing`,
    [workspace_id, userId, account.email, role, id],
  )
  return 'requested'
}

/** Joins by a link, or asks to where an administrator decides. Asked again it says how things stand. */
export default edgeFunction(async ({ request, userId, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { code } = await readBody(request, v.object({ code: v.string() }))
  return asService(async (sql) => {
    const link = await findInviteLink(sql, code)
    if (!link) return { status: 'unknown' }
    const { workspace_id, workspace, welcome_video_url } = link
    const status = await join(sql, link, userId)
    return { status, workspace_id, workspace_name: workspace.name, slug: workspace.slug, welcome_video_url }
  })
})
