import * as v from 'valibot'
import type { Caller, Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { signFile } from '~/backend/server/storage/fileLinks'
import type { MeetingMessage } from '~/packages/core/meetings/meetingMessage'
import { findSeat, type Seat, seatIdOf } from './room/seats'

const bucket = 'documents'
/** Longer than a meeting. Whoever opens it anew gets new links. */
const linkLasts = 24 * 3600
/** The uploads of guests are stored by the platform: they have no account. */
const service: Caller = { role: 'service_role', claims: { role: 'service_role' } }

const name = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200))
const file = v.object({ key: v.pipe(v.string(), v.maxLength(300)), name, mime: v.pipe(v.string(), v.maxLength(100)) })
const id = v.pipe(v.string(), v.uuid())
const request = v.variant('action', [
  v.object({ action: v.literal('read') }),
  v.object({ action: v.literal('of-notes'), recordingId: id }),
  v.object({ action: v.literal('file') }),
  v.object({
    action: v.literal('write'),
    id,
    content: v.pipe(v.string(), v.trim(), v.maxLength(4000)),
    files: v.pipe(v.array(file), v.maxLength(10)),
  }),
  v.object({ action: v.literal('react'), id, emoji: v.pipe(v.string(), v.nonEmpty(), v.maxLength(16)) }),
])

type StoredFile = v.InferOutput<typeof file>
type Row = Omit<MeetingMessage, 'attachments'> & { attachments: StoredFile[] }
const columns = `id, person_id as "personId", sender_name as "senderName", content, attachments, reactions, created_at as "createdAt"`

const personOf = ({ user_id, id: seatId }: Seat) => user_id ?? seatId
const folderOf = ({ workspace_id, meeting_id }: Seat) => `${workspace_id}/meetings/${meeting_id}/`

const withLinks = ({ backend }: FunctionCall, row: Row): MeetingMessage => ({
  ...row,
  attachments: row.attachments.map(({ key, ...shown }) => ({
    ...shown,
    url: `/storage/v1/object/sign/${bucket}/${key}?token=${signFile({ bucket, name: key }, linkLasts, backend.secrets)}`,
  })),
})

const writes = limiter(60, 60_000)

async function write(
  call: FunctionCall,
  sql: Sql,
  seat: Seat,
  message: { id: string; content: string; files: StoredFile[] },
) {
  const { files } = message
  if (!message.content && files.length === 0) throw new FunctionProblem(400, 'Write a message first')
  const stored = await sql.query(
    'select from storage.objects where bucket_id = $1 and name = any ($2) and starts_with(name, $3)',
    [bucket, files.map(({ key }) => key), folderOf(seat)],
  )
  if (stored.length !== files.length) throw new FunctionProblem(404, 'The file has not arrived')
  const [row] = await sql.query<Row>(
    `insert into meeting_messages (id, workspace_id, meeting_id, person_id, sender_name, content, attachments)
     select $1, $2, $3, $4, display_name, $5, $6::jsonb from media_sessions where id = $7
     on conflict (id) do nothing returning ${columns}`,
    [message.id, seat.workspace_id, seat.meeting_id, personOf(seat), message.content, JSON.stringify(files), seat.id],
  )
  // It was there already: sent once more after an answer got lost.
  return row && withLinks(call, row)
}

/** Sets a sign under a message, or takes it back. */
async function react(sql: Sql, seat: Seat, message: string, emoji: string): Promise<MeetingMessage['reactions']> {
  const [found] = await sql.query<Pick<MeetingMessage, 'reactions'>>(
    'select reactions from meeting_messages where id = $1 and meeting_id = $2 for update',
    [message, seat.meeting_id],
  )
  if (!found) throw new FunctionProblem(404, 'This message no longer exists')
  const { [emoji]: before = [], ...others } = found.reactions
  const person = personOf(seat)
  const people = before.includes(person) ? before.filter((one) => one !== person) : [...before, person]
  const reactions = people.length > 0 ? { ...others, [emoji]: people } : others
  if (Object.keys(reactions).length > 20)
    throw new FunctionProblem(400, 'This message has as many reactions as it can hold')
  await sql.query('update meeting_messages set reactions = $2::jsonb where id = $1', [
    message,
    JSON.stringify(reactions),
  ])
  return reactions
}

/**
 * What was written while a recording was made, for whoever may open that. A series has one room for all its times: no new one
 * begins between a message and the middle of the recording, as the clock of the browser that made it may be wrong. Anybody can name
 * a meeting and its time in notes of their own: only what was written around a stay of whoever made them stands there.
 */
async function readWithNotes(call: FunctionCall, recordingId: string): Promise<MeetingMessage[]> {
  const open = await call.asCaller((sql) =>
    sql.query('select from notetaker_transcriptions where id = $1', [recordingId]),
  )
  if (open.length === 0) throw new FunctionProblem(404, 'This recording no longer exists')
  const rows = await call.asService((sql) =>
    sql.query<Row>(
      `with recording as (
         select r, r.meeting_id, r.user_id as maker, r.started_at + (coalesce(r.ended_at, r.started_at) - r.started_at) / 2 as middle
         from notetaker_transcriptions r where id = $1
       ), beginning as (
         select held_at from meeting_attendances join recording using (meeting_id)
         union select started_at from meetings m join recording on meeting_id = m.id)
       select ${columns} from meeting_messages c join recording using (meeting_id)
       where internal.is_visit_of(r, created_at, created_at) and not exists (
         select from beginning where held_at > least(created_at, middle) and held_at <= greatest(created_at, middle))
         and exists (select from internal.people_inside(array[c.meeting_id], c.created_at - interval '4 hours', c.created_at + interval '4 hours') i
           where i.user_id = maker)
       order by c.created_at limit 500`,
      [recordingId],
    ),
  )
  return rows.map((row) => withLinks(call, row))
}

/** What people in a meeting write to each other, guests too. Only whoever is inside writes, and reads it before there are notes. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  if (asked.action === 'of-notes') return { messages: await readWithNotes(call, asked.recordingId) }
  const seatId = seatIdOf(call)
  if (asked.action !== 'read' && !writes.take(seatId))
    throw new FunctionProblem(429, 'Too many messages. Wait a minute')
  const { backend } = call
  const answer = await call.asService(async (sql) => {
    const seat = await findSeat(sql, seatId)
    if (seat?.state !== 'inside') throw new FunctionProblem(403, 'You are not in this meeting')
    if (asked.action === 'read') {
      // Of a series each time has its own conversation. A very long one is read from its end.
      const rows = await sql.query<Row>(
        `select ${columns} from meeting_messages c where meeting_id = $1 and created_at >= (
           select coalesce(started_at, '-infinity') from meetings where id = $1) order by c.created_at desc limit 500`,
        [seat.meeting_id],
      )
      return { seat, messages: rows.toReversed().map((row) => withLinks(call, row)) }
    }
    if (asked.action === 'write') return { seat, message: await write(call, sql, seat, asked) }
    if (asked.action === 'react') return { seat, reactions: await react(sql, seat, asked.id, asked.emoji) }
    return { seat }
  })
  const { seat, messages, message, reactions } = answer
  const tell = (event: string, payload: object) =>
    backend.realtime.send(`meeting-seats:${seat.meeting_id}`, { event, payload })
  if (message) tell('chat-message', message)
  if (reactions && asked.action === 'react') tell('chat-reactions', { id: asked.id, reactions })
  if (asked.action === 'file') {
    const key = folderOf(seat) + crypto.randomUUID()
    const token = signFile({ bucket, name: key }, 3600, backend.secrets, { caller: service, replace: false })
    return { key, path: `/storage/v1/object/upload/sign/${bucket}/${key}?token=${token}` }
  }
  return { me: personOf(seat), messages, message, reactions }
})
