import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { fullAddress } from '~/backend/server/mail/fullAddress'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { textsIn } from '~/backend/server/texts/textsIn'
import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  design_id: id,
  email: v.pipe(v.string(), v.trim(), v.toLowerCase(), v.maxLength(320)),
  role: v.picklist(['viewer', 'editor']),
  message: v.optional(v.pipe(v.string(), v.maxLength(5000))),
  principalUserId: v.optional(id),
  principalGroupId: v.optional(id),
  notify: v.boolean(),
})

type Grant = v.InferOutput<typeof body>

/** They go to any address, with any words. */
const mails = sharedLimiter('shared design', 100, 60 * 60_000)
type Design = { id: string; name: string; workspace_id: string; kind: string; is_sharing_denied: boolean }

/** What the page for visitors shows. All else opens in its editor, also for those who only look. */
const shownByLink = new Set(['design', 'presentation', 'whiteboard'])

/** Under the rules of the caller: whoever may not share a design changes nothing. */
async function keepGrant(sql: Sql, grant: Grant): Promise<Design> {
  const { design_id, email, role, principalUserId, principalGroupId } = grant
  const [design] = await sql.query<Design>(
    'select id, name, workspace_id, kind, is_sharing_denied from studio_projects where id = $1',
    [design_id],
  )
  if (!design) throw new FunctionProblem(404, 'This design no longer exists')
  if (design.is_sharing_denied) throw new FunctionProblem(403, 'This template does not allow sharing')
  const row = [design.workspace_id, design_id, role]
  await sql.query(
    principalGroupId
      ? `insert into canvas_design_collaborators (workspace_id, design_id, role, group_id) values ($1, $2, $3, $4)
         on conflict (workspace_id, design_id, group_id) do update set role = excluded.role`
      : `insert into canvas_design_collaborators (workspace_id, design_id, role, email, user_id) values ($1, $2, $3, $4, $5)
         on conflict (workspace_id, design_id, lower(email)) do update set role = excluded.role, user_id = excluded.user_id`,
    principalGroupId ? [...row, principalGroupId] : [...row, email, principalUserId ?? null],
  )
  return design
}

/** The newest open link without a password or an end, or a new one: to invited people every link is open. */
async function linkFor(sql: Sql, design: Design, userId: string, t: Translate): Promise<string> {
  const [open] = await sql.query<{ id: string }>(
    `select l.id from design_share_links l where design_id = $1 and not has_password and expires_at is null
       and is_link_live('design', l.id) order by created_at desc limit 1`,
    [design.id],
  )
  if (open) return open.id
  const [made] = await sql.query<{ id: string }>(
    `insert into design_share_links (workspace_id, design_id, created_by, name) values ($1, $2, $3, $4) returning id`,
    [design.workspace_id, design.id, userId, t('sharing:settings.invited', 'Invited people')],
  )
  return made!.id
}

const signInFirst = text(
  'letters:shared.signIn',
  'It opens once you are signed in as {{email}}. If you have no password, let us email you a sign-in link.',
)

async function tell({ backend, userId }: FunctionCall, sql: Sql, grant: Grant, design: Design): Promise<void> {
  const [sender] = await sql.query<{ display_name: string; locale: string | null; email: string; company: string }>(
    `select display_name, locale, internal.address_of_member(w.id, user_id) as email, w.name as company
     from profiles, workspaces w where user_id = $1 and w.id = $2`,
    [userId, design.workspace_id],
  )
  const addresses = grant.principalGroupId
    ? await sql.query<{ email: string }>(
        `select p.email from user_group_members g join profiles p on p.user_id = g.user_id
         join memberships m on m.workspace_id = g.workspace_id and m.user_id = g.user_id and is_live(m)
         where g.group_id = $1 and p.email is not null and g.user_id <> $2`,
        [grant.principalGroupId, userId],
      )
    : [grant]
  const subject = `${sender?.display_name ?? 'Somebody'} shared “${design.name}” with you`
  const editor = `/create/${design.kind === 'document' ? 'document-editor' : 'editor'}?design=${design.id}`
  // Colleagues also find it among their news, which then need no mail of their own.
  const told = await sql.query<{ id: string }>(
    `insert into notifications (workspace_id, user_id, source_user_id, type, title, message, link, related_entity_type, related_entity_id)
     select m.workspace_id, m.user_id, $2, 'design_shared', $3, $4, $5, internal.kind_of_project($7), $7
     from memberships m join profiles p on p.user_id = m.user_id
     where m.workspace_id = $1 and is_live(m) and m.user_id <> $2 and lower(p.email) = any ($6) returning id`,
    [
      design.workspace_id,
      userId,
      subject,
      grant.message ?? null,
      editor,
      addresses.map((one) => one.email.toLowerCase()),
      design.id,
    ],
  )
  await sql.query('update notifications set mailed_at = now() where id = any ($1)', [told.map((one) => one.id)])

  let place = editor
  const isColleague = told.length > 0 || grant.principalGroupId !== undefined
  let needsAccount = false
  if (grant.role === 'viewer' && shownByLink.has(design.kind)) {
    const id = await linkFor(sql, design, userId!, textsIn(sender?.locale))
    place = `/p/d/${await linkSecret(sql, backend.secrets, { kind: 'design', id })}`
    const [share] = await sql.query<{ is_restricted: boolean }>('select is_restricted from design_share($1)', [id])
    needsAccount = !isColleague && share?.is_restricted === true
  } else if (!isColleague) {
    place = `/auth/login?${new URLSearchParams({ email: grant.email, redirect: editor })}`
    needsAccount = true
  }
  for (const { email } of addresses) {
    /* oxlint-disable no-await-in-loop -- one transaction takes one after the other */
    const { t } = await letterTo(sql, design.workspace_id, email, { sender: userId })
    const news = t('letters:shared.subject', '{{person}} shared “{{name}}” with you', {
      person: sender?.display_name ?? '',
      name: design.name,
    })
    const account = needsAccount && t(signInFirst.key, signInFirst.english, { email: grant.email })
    await sendMessage(sql, {
      kind: 'mail',
      to: email,
      workspace_id: design.workspace_id,
      company: sender?.company,
      ...(sender && { headers: { to: email, 'reply-to': fullAddress(sender.display_name, sender.email) } }),
      subject: news,
      text: [grant.message ?? news, account].filter(Boolean).join('\n\n'),
      link: { label: t('letters:shared.open', 'Open'), href: backend.address + place },
    })
    /* oxlint-enable no-await-in-loop */
  }
}

/** Gives a person, a group or an address access to a design, and tells them where to find it. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const grant = await readBody(call.request, body)
  if (grant.notify && !(await mails.take(call.backend.database, call.userId))) {
    throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  }
  const design = await call.asCaller((sql) => keepGrant(sql, grant))
  if (grant.notify) await call.asService((sql) => tell(call, sql, grant, design))
  return {}
})
