import { isEmail } from '~/packages/core/people/isEmail'
import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { fullAddress } from '~/backend/server/mail/fullAddress'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  transcription_id: id,
  email: v.pipe(v.string(), v.trim(), v.toLowerCase(), v.maxLength(320)),
  message: v.optional(v.pipe(v.string(), v.maxLength(5000))),
  principalGroupId: v.optional(id),
  /** Everybody in a conversation, to which the recording was posted. */
  channel_id: v.optional(id),
  notify: v.boolean(),
})

type Wish = v.InferOutput<typeof body>
type Recording = { id: string; title: string; workspace_id: string }

const mails = sharedLimiter('shared recording', 100, 60 * 60_000)

/** The colleagues who are meant: by their address, in a group, or in a conversation. Whoever it belongs to has it already. */
const colleagues = `
  select m.user_id, p.email from memberships m join profiles p on p.user_id = m.user_id
  where m.workspace_id = $1 and is_live(m) and m.user_id <> $2 and case
    when $4::uuid is not null then m.user_id in (select user_id from user_group_members where group_id = $4 and workspace_id = $1)
    when $5::uuid is not null then m.user_id in (select user_id from chat_channel_members where channel_id = $5)
    else lower(p.email) = $3 end`

const share = `
  insert into notetaker_shares (workspace_id, transcription_id, user_id, shared_with, message)
  select $1, $2, $3, person, $5 from unnest($4::uuid[]) person
  on conflict (transcription_id, shared_with) do update set message = excluded.message, is_guest = false`

/** Somebody outside gets a link of their own, which goes with their share. */
async function shareOutside(
  sql: Sql,
  { backend, userId }: FunctionCall,
  { id: recording, workspace_id }: Recording,
  wish: Wish,
) {
  const [made] = await sql.query<{ id: string }>(
    `insert into notetaker_shares (workspace_id, transcription_id, user_id, shared_email, message) values ($1, $2, $3, $4, $5)
     on conflict (transcription_id, lower(shared_email)) where shared_with is null do update set message = excluded.message returning id`,
    [workspace_id, recording, userId, wish.email, wish.message ?? null],
  )
  const [known] = await sql.query<{ id: string }>('select id from notetaker_share_links where share_id = $1', [
    made?.id,
  ])
  const [link] = known
    ? [known]
    : await sql.query<{ id: string }>(
        `insert into notetaker_share_links (workspace_id, transcription_id, share_id, name) values ($1, $2, $3, $4) returning id`,
        [workspace_id, recording, made?.id, wish.email],
      )
  return linkSecret(sql, backend.secrets, { kind: 'recording', id: link!.id })
}

type Sender = { display_name: string; email: string; company: string }
type Mail = { to: string; place: string; sender?: Sender; message?: string }

/** Writes to somebody where the recording is. */
async function writeTo(sql: Sql, call: FunctionCall, { title, workspace_id }: Recording, mail: Mail): Promise<void> {
  const { to, place, sender, message } = mail
  const { t } = await letterTo(sql, workspace_id, to, { sender: call.userId })
  const news = t('letters:shared.subject', '{{person}} shared “{{name}}” with you', {
    person: sender?.display_name ?? sender?.company,
    name: title,
  })
  await sendMessage(sql, {
    kind: 'mail',
    to,
    workspace_id,
    company: sender?.company,
    ...(sender?.email && { headers: { to, 'reply-to': fullAddress(sender.display_name, sender.email) } }),
    subject: news,
    text: message ?? news,
    link: { label: t('letters:shared.openRecording', 'Open recording'), href: call.backend.address + place },
  })
}

/** Shares a recording of the caller: colleagues find it in Catch up, too, others by a link. */
export default edgeFunction(async (call) => {
  const { userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const wish = await readBody(call.request, body)
  const [recording] = await call.asCaller((sql) =>
    sql.query<Recording>(
      `select r.id, coalesce(r.title, 'Meeting recording') as title, r.workspace_id from notetaker_transcriptions r
       where r.id = $1 and r.id in (select my_own_recordings()) and ($2::uuid is null or exists (select from chat_channels where id = $2))`,
      [wish.transcription_id, wish.channel_id ?? null],
    ),
  )
  if (!recording) throw new FunctionProblem(403, 'Only whoever made a recording can share it')
  const { workspace_id, title } = recording
  const isAddress = !wish.principalGroupId && !wish.channel_id
  const found = await call.asService((sql) =>
    sql.query<{ user_id: string; email: string | null }>(colleagues, [
      workspace_id,
      userId,
      wish.email,
      wish.principalGroupId ?? null,
      wish.channel_id ?? null,
    ]),
  )
  const isOutside = isAddress && found.length === 0
  if (isOutside && !isEmail(wish.email)) throw new FunctionProblem(400, 'Invalid email address')
  if (wish.notify && !(await call.asService((sql) => mails.take(sql, userId))))
    throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  await call.asService(async (sql) => {
    const [sender] = await sql.query<Sender>(
      'select p.display_name, internal.address_of_member(w.id, p.user_id) as email, w.name as company from profiles p, workspaces w where p.user_id = $1 and w.id = $2',
      [userId, workspace_id],
    )
    const subject = `${sender?.display_name ?? 'Somebody'} shared “${title}” with you`
    if (isOutside) {
      const secret = await shareOutside(sql, call, recording, wish)
      if (wish.notify)
        await writeTo(sql, call, recording, {
          to: wish.email,
          place: `/p/recording/${secret}`,
          sender,
          message: wish.message,
        })
      return
    }
    const people = found.map(({ user_id }) => user_id)
    await sql.query(share, [workspace_id, recording.id, userId, people, wish.message ?? null])
    if (!wish.notify) return
    const place = `/intelligence/live/ai-notes/${recording.id}`
    const told = await sql.query<{ id: string }>(
      `insert into notifications (workspace_id, user_id, source_user_id, type, title, message, link, related_entity_type, related_entity_id)
       select $1, person, $2, 'recording_shared', $3, $4, $5, 'recording', $6 from unnest($7::uuid[]) person returning id`,
      [workspace_id, userId, subject, wish.message ?? null, place, recording.id, people],
    )
    // A conversation has its post.
    if (wish.channel_id) return
    await sql.query('update notifications set mailed_at = now() where id = any ($1)', [told.map(({ id }) => id)])
    for (const { email } of found)
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      if (email) await writeTo(sql, call, recording, { to: email, place, sender, message: wish.message })
  })
  return { isOutside }
})
