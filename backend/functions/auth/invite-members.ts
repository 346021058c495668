import { randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { newMailedToken } from '~/backend/server/auth/mailedTokens'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { roleLabels, workspaceRoles } from '~/packages/core/rights/roles'
import { invitationHash } from './joining/invitations'

const address = v.pipe(v.string(), v.trim(), v.toLowerCase(), v.regex(/^[^\s@]+@[^\s@.][^\s@]*\.[^\s@.]+$/))
// Ownership is handed over among members, never by mail.
const roles = workspaceRoles.filter((role) => role !== 'owner' && role !== 'api_user')
const wish = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  emails: v.pipe(v.array(address), v.minLength(1), v.maxLength(20)),
  role: v.picklist(roles),
})

const invitationsOfWorkspace = limiter(50, 24 * 60 * 60_000)
const week = 7

/** Invites people by mail. An earlier invitation of the same address ends, so that one link is good at a time. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  const { workspace_id, emails, role } = await readBody(request, wish)
  const [place] = await asCaller((sql) =>
    sql.query<{ name: string }>(
      `select name from workspaces where id = $1 and id in (select my_workspaces('members', 'contribute'))`,
      [workspace_id],
    ),
  )
  if (!place) throw new FunctionProblem(403, 'Only administrators invite people')
  return asService(async (sql) => {
    const members = await sql.query<{ email: string }>(
      `select lower(p.email) as email from memberships m join profiles p on p.user_id = m.user_id
       where m.workspace_id = $1 and is_live(m) and lower(p.email) = any ($2)`,
      [workspace_id, emails],
    )
    const known = members.map(({ email }) => email)
    const invited = [...new Set(emails)].filter((email) => !known.includes(email))
    const [inviter] = await sql.query<{ name: string }>(
      `select coalesce(display_name, email) as name from profiles where user_id = $1`,
      [userId],
    )
    const invitations: object[] = []
    for (const email of invited) {
      if (!invitationsOfWorkspace.take(workspace_id)) {
        throw new FunctionProblem(429, 'Enough invitations were sent today. Go on tomorrow.')
      }
      const token = randomBytes(24).toString('base64url')
      await sql.query(
        `update workspace_invitations set status = 'cancelled' where workspace_id = $1 and lower(email) = $2 and status = 'pending'`,
        [workspace_id, email],
      )
      const [invitation] = await sql.query(
        `insert into workspace_invitations (workspace_id, created_by, email, role, token_hash, expires_at)
         values ($1, $2, $3, $4, $5, now() + make_interval(days => $6)) returning id, email, expires_at`,
        [workspace_id, userId, email, role, invitationHash(token), week],
      )
      if (invitation) invitations.push(invitation)
      // Only the mail holds it: whoever comes with it has the address.
      const proof = await newMailedToken(sql, { email, kind: 'invite' }, backend.secrets.signingKey)
      const query = new URLSearchParams({ token, proof: proof.token })
      await sendMessage(sql, {
        kind: 'mail',
        to: email,
        subject: `${inviter?.name ?? 'A colleague'} invites you to ${place.name}`,
        text: `You are invited to work with ${place.name} in Zorvex. Your role: ${roleLabels[role].english}. The invitation is open for a week.`,
        link: { label: 'Open invitation', href: `${backend.address}/auth/accept-invite?${query}` },
      })
    }
    return { invitations, members: known }
  })
})
