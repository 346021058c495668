/*
 * Turns one request from a member into invitations that are stored and mailed. The request is
 * checked and the rights to invite and to give each role are asked as the caller; what follows
 * runs as the service. There the remaining allowance is read first, then members and repeated
 * addresses are dropped, and the list is cut to what is left. Each remaining address gets a fresh
 * row, two tokens and a mail. The answer sorts the addresses into invited, already members and
 * kept back.
 */
import { randomBytes } from 'node:crypto'
import * as v from 'valibot'
import { newMailedToken } from '~/backend/server/auth/mailedTokens'
import { checkNewPassword, hashPassword } from '~/backend/server/auth/passwords'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { textsIn } from '~/backend/server/texts/textsIn'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { needsGroups, workspaceRoles } from '~/packages/core/rights/roles'
import { invitationHash } from './joining/invitations'
import { invitationMail } from './joining/invitationMail'

/**
 * Must be a UUID, since the SQL below casts custom_role_id to one.
 */
const id = v.pipe(v.string(), v.uuid())
const address = v.pipe(v.string(), v.trim(), v.toLowerCase(), v.regex(/^[^\s@]+@[^\s@.][^\s@]*\.[^\s@.]+$/))
/**
 * Null and a missing value both pass. Blanks at the ends are cut before the length is measured, so
 * they don't count towards it.
 */
const words = (length: number) => v.nullish(v.pipe(v.string(), v.trim(), v.maxLength(length)))
// Ownership is handed over among members, never by mail.
const roles = workspaceRoles.filter((role) => role !== 'owner')

/**
 * A role outside the list, "owner" among them, fails here already, before any question about the
 * caller's rights is asked.
 */
const wish = v.object({
  workspace_id: id,
  people: v.pipe(
    v.array(v.object({ email: address, name: words(200), role: v.picklist(roles), custom_role_id: v.nullish(id) })),
    v.minLength(1),
    v.maxLength(2000),
  ),
  group_ids: v.nullish(v.array(id)),
  message: words(2000),
  banner_url: v.nullish(v.pipe(v.string(), v.regex(/^https?:\/\//), v.maxLength(2000))),
  /** For one person alone: it counts once they have opened the mail, until they choose their own. */
  password: v.nullish(v.string()),
})

/**
 * The part of the answer of check_invite_rate_limit that is used here.
 */
type Limits = { hourly_remaining: number; daily_remaining: number }

/**
 * Invites people by mail, as many as the workspace may still invite; the others are named in the answer. An earlier
 * invitation of the same address ends, so that one link is good at a time.
 */
type Invited = { id: string; email: string; expires_at: string; role: string }

export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  const { workspace_id, people, group_ids, message, banner_url, password } = await readBody(request, wish)
  // An empty password counts as none.
  if (password) {
    // One password for several people would be known to each of them.
    if (people.length > 1) throw new FunctionProblem(400, 'A first password is for one person')
    // Refuses an unfit password before anything is hashed or stored.
    checkNewPassword(password)
  }
  // One such role in the list is enough to ask for groups, because group_ids is stored alike on
  // every invitation of the request.
  if (people.some(({ role }) => needsGroups(role)) && !group_ids?.length)
    throw new FunctionProblem(400, 'This role holds within groups. Choose at least one')
  // Hashed before either database step begins, so that no row is held while it runs.
  const passwordHash = password ? await hashPassword(password) : undefined
  // Asked with the caller's own rights. No row comes back unless they may contribute to the
  // members of this workspace, and bool_and turns false as soon as one of the roles is not theirs
  // to give.
  const [place] = await asCaller((sql) =>
    sql.query<{ name: string; is_allowed: boolean }>(
      `select name, (select bool_and(may_give_role($1, person ->> 'role', (person ->> 'custom_role_id')::uuid))
         from jsonb_array_elements($2::jsonb) person) as is_allowed
       from workspaces where id = $1 and id in (select my_workspaces('members', 'contribute'))`,
      [workspace_id, JSON.stringify(people)],
    ),
  )
  if (!place) throw new FunctionProblem(403, 'Only administrators can invite people')
  // One forbidden role refuses the whole list, so nobody is invited halfway.
  if (!place.is_allowed) throw new FunctionProblem(403, 'You may not give this role')
  return asService(async (sql) => {
    // Whoever invites at the same moment waits here, so that both together keep to the limit.
    const [row] = await sql.query<{ limits: Limits }>('select check_invite_rate_limit($1) as limits', [workspace_id])
    // The tighter limit wins: with 0 left this hour and 30 left today, nobody is invited. Without
    // a row both count as 0.
    const left = Math.min(row?.limits.hourly_remaining ?? 0, row?.limits.daily_remaining ?? 0)
    // Only live memberships count, so somebody who has left can be invited again.
    const members = await sql.query<{ email: string }>(
      `select lower(p.email) as email from memberships m join profiles p on p.user_id = m.user_id
       where m.workspace_id = $1 and is_live(m) and lower(p.email) = any ($2)`,
      [workspace_id, people.map(({ email }) => email)],
    )
    const known = new Set(members.map(({ email }) => email))
    // A repeated address keeps its first place in the list but the name and role of its last
    // entry, as a Map overwrites the value and not the order.
    const wanted = [...new Map(people.map((person) => [person.email, person])).values()]
    // Members go before the list is cut, so they use up none of the allowance.
    const newcomers = wanted.filter(({ email }) => !known.has(email))
    const [inviter] = await sql.query<{ name: string; address: string }>(
      `select coalesce(display_name, email) as name, internal.address_of_member($2, user_id) as address from profiles where user_id = $1`,
      [userId, workspace_id],
    )
    const t = await textsForPerson(sql, userId ?? undefined, request.headers.get('accept-language'))
    const invitations: Invited[] = []
    // With 5 left and 15 newcomers the first 5 are invited, and the other 10 come back as kept.
    for (const { email, name, role, custom_role_id } of newcomers.slice(0, left)) {
      // 24 bytes make 32 characters that need no escaping in a URL. The token itself goes into the
      // link only; the row gets its hash.
      const token = randomBytes(24).toString('base64url')
      await sql.query(
        `update workspace_invitations set status = 'cancelled' where workspace_id = $1 and lower(email) = $2 and status = 'pending'`,
        [workspace_id, email],
      )
      // Comes after the cancelling, which goes by address and status and would catch this row as
      // well. The role comes back as the custom role's name where there is one, ready for the
      // mail.
      const [invitation] = await sql.query<Invited>(
        `insert into workspace_invitations
           (workspace_id, created_by, email, name, role, custom_role_id, group_ids, message, banner_url, token_hash, expires_at)
         values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, now() + interval '7 days')
         returning id, email, expires_at, coalesce((select name from custom_roles where id = custom_role_id), role) as role`,
        [
          workspace_id,
          userId,
          email,
          name || null,
          role,
          custom_role_id,
          group_ids,
          message || null,
          banner_url,
          invitationHash(token),
        ],
      )
      if (!invitation) continue
      invitations.push(invitation)
      // Only the mail holds it: whoever comes with it has the address.
      const newcomer = { passwordHash, data: name ? { full_name: name } : {} }
      // A second token beside the invitation's own: it carries the name and password hash for a
      // new account, while the first one names the invitation.
      const proof = await newMailedToken(sql, { email, kind: 'invite', newcomer }, backend.secrets.signingKey)
      const href = `${backend.address}/auth/accept-invite?${new URLSearchParams({ token, proof: proof.token })}`
      // Who has an account reads in the language of that one.
      const [reader] = await sql.query<{ language: string | null }>(
        'select internal.own_language($1, $2) as language',
        [workspace_id, email],
      )
      const about = {
        t: reader?.language ? textsIn(reader.language) : t,
        workspace_id,
        workspace: place.name,
        inviter: inviter?.name ?? 'A colleague',
        answersTo: inviter?.address,
        role: invitation.role,
        id: invitation.id,
      }
      await sendMessage(sql, invitationMail({ ...about, to: email, message, banner_url, href }))
    }
    // Kept starts where the invited end, so no newcomer is in both lists.
    return { invitations, members: [...known], kept: newcomers.slice(left).map(({ email }) => email) }
  })
})
