/*
 * Lets a signed-in person use a join link. The handler finds the link, and join decides between
 * reporting how they stand, admitting them at once and asking the administrators.
 */
import * as v from 'valibot'
import { accountById } from '~/backend/server/auth/accounts'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { findInviteLink, standingOf, type InviteLink } from './joining/inviteLinks'

/**
 * Returns the status for the answer. The order matters: an existing standing ends it before
 * anything is written, so a second call neither admits nor asks again.
 */
async function join(sql: Sql, link: InviteLink, userId: string) {
  const { id, workspace_id, role, group_ids } = link
  const account = await accountById(sql, userId)
  // An account that can't be found gives "unknown", which is returned just like a standing.
  const standing = account ? await standingOf(sql, link, account) : 'unknown'
  if (standing) return standing
  // Whoever was there before may have been sent away, and still knows the link.
  const [former] = await sql.query('select from memberships where workspace_id = $1 and user_id = $2', [
    workspace_id,
    userId,
  ])
  // Admitted at once only if the link needs no approval and no membership row exists, not even an
  // ended one. Live members have been answered above already.
  if (!link.require_approval && !former) {
    await sql.query(
      `select admit_member($1, $2, $3, 'invite_link', $4,
         invited_by => (select created_by from workspace_invite_links where id = $5))`,
      [workspace_id, userId, role, group_ids, id],
    )
    return 'ok'
  }
  // A former member lands here even by a link that needs no approval.
  await sql.query('select ask_administrators($1, $2, $3, $4)', [workspace_id, userId, role, id])
  return 'requested'
}

/** Joins by a link, or asks to where an administrator decides. Asked again it says how things stand. */
export default edgeFunction(async ({ request, userId, asService }) => {
  // Joining needs an account to admit, unlike looking at the link's details.
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { code } = await readBody(request, v.object({ code: v.string() }))
  return asService(async (sql) => {
    const link = await findInviteLink(sql, code)
    if (!link) return { status: 'unknown' as const }
    const { workspace_id, workspace, welcome_video_url } = link
    const status = await join(sql, link, userId)
    return { status, workspace_id, workspace_name: workspace.name, slug: workspace.slug, welcome_video_url }
  })
})
