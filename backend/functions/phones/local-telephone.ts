/*
 * Plays the outside end of phone calls and texts for a page on the machine that runs the server,
 * without a phone provider in between. The handler first checks where the request comes from, then
 * takes either a recorded message or a JSON action and passes it to one helper. Calling and
 * answering each take a seat in the call for the number that asks. State lives in the database: a
 * telephone learns what happens by asking for its line again and again, and that same question
 * marks it as still there.
 */
import { setTimeout } from 'node:timers/promises'
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, type FunctionCall, readBody } from '~/backend/server/functions/edgeFunction'
import { isAtThisMachine } from '~/backend/server/pages/isAtThisMachine'
import { upload } from '~/backend/server/storage/upload'
import { service } from '~/backend/server/database/database'
import { receiveText } from '~/backend/functions/phones/texts/receiveText'
import type { TelephoneLine, TelephoneText } from '~/packages/core/phones/telephoneLine'
import { answerOutside } from './provider/answerOutside'
import { hangUp, leaveToOthers, noteMissed, type PhoneCall, takeCallSeat, tellOfCall } from './provider/calls'
import { receiveCall } from './provider/receiveCall'

/**
 * A plus sign and 7 to 15 digits, so +4512345678 passes while 004512345678 and numbers with spaces
 * are refused.
 */
const number = v.pipe(v.string(), v.regex(/^\+\d{7,15}$/))
const callId = v.pipe(v.string(), v.uuid())
/**
 * The action picks the shape, so later code can rely on the fields that belong to it. A call takes
 * its target as free text of up to 40 characters, while a text needs a full number at both ends. A
 * line that names no wait is read at once.
 */
const request = v.variant('action', [
  v.object({ action: v.literal('line'), number, wait: v.optional(v.pipe(v.number(), v.maxValue(5000)), 0) }),
  v.object({ action: v.literal('numbers') }),
  v.object({ action: v.literal('call'), number, to: v.pipe(v.string(), v.maxLength(40)) }),
  v.object({ action: v.literal('text'), number, to: number, text: v.pipe(v.string(), v.trim(), v.nonEmpty()) }),
  v.object({ action: v.picklist(['answer', 'decline', 'hang-up']), number, callId }),
])

/** A sign of life from the telephone, answered by its call: one that goes on, or has just ended. */
async function readLine({ asService }: FunctionCall, own: string): Promise<TelephoneLine | null> {
  // The first statement records that this telephone exists and was seen now. The second picks one
  // call and refreshes this number's seat in it; Postgres runs that update although the final
  // select never reads from it.
  const [line] = await asService(async (sql) => {
    await sql.query(
      `insert into internal.telephones (number) values ($1) on conflict on constraint telephones_pkey do update set seen_at = now()`,
      [own],
    )
    // Live calls come before ended ones, then the newest first: with one call ended 30 seconds ago
    // and another ringing, the ringing one is shown. An ended call stays visible for a minute
    // after its last change, so the telephone can learn how it ended. A number that rings as part
    // of a group sees the call only during its own turn, counted in seconds since the call was
    // created. A call counts as outgoing here only when this number rang the workspace itself.
    return sql.query<TelephoneLine>(
      `with call as (
         select * from hub_communication_logs where type = 'call' and metadata is null and twilio_sid is null
           and created_at > now() - interval '4 hours' and (status in ('ringing', 'in-progress') or updated_at > now() - interval '1 minute')
           -- Whoever found the line busy never rang here.
           and (other_number = $1 and (direction = 'inbound' or status <> 'busy') or answered_number = $1
             or status = 'ringing' and exists (
               select from jsonb_to_recordset(rings) as turn (number text, "from" float8, until float8)
               where number = $1 and extract(epoch from now() - created_at) between turn."from" and turn.until))
         order by status in ('ringing', 'in-progress') desc, created_at desc limit 1),
       seen as (update media_sessions s set seen_at = now() from call where s.call_id = call.id and s.display_name = $1)
       select l.id as "callId", l.other_number <> $1 or l.direction = 'outbound' as "isIncoming", l.status, coalesce(w.brand_name, w.name) as company,
         (select greeting from phone_numbers n where n.workspace_id = l.workspace_id and n.phone_number = l.to_number and l.direction = 'inbound') as greeting,
         case l.direction when 'inbound' then l.to_number else l.from_number end as number,
         coalesce(l.duration_seconds, extract(epoch from now() - l.answered_at)::int) as seconds, o.keys,
         coalesce((select records_calls from user_phone_numbers n where n.workspace_id = l.workspace_id
           and n.phone_number = case l.direction when 'inbound' then l.to_number else l.from_number end limit 1), false) as "isRecorded",
         l.direction = 'inbound' and l.other_number = $1 and l.answered_at is null and l.status in ('no_answer', 'declined', 'busy') as "takesMessage",
         o.id as "otherSeat", o.session_id as "otherSession"
       from call l join workspaces w on w.id = l.workspace_id
       left join media_sessions o on o.call_id = l.id and o.display_name <> $1`,
      [own],
    )
  })
  // Several seats at the other end would give several rows; the first is enough, and null tells
  // the telephone that its line is free.
  return line ?? null
}

/** The numbers of the workspaces here, with the person, the group or the place that answers. */
const readNumbers = ({ asService }: FunctionCall) =>
  asService((sql) =>
    sql.query<{ number: string; company: string; person: string }>(
      `select n.phone_number as number, coalesce(w.brand_name, w.name) as company, coalesce(g.name, p.display_name, l.name, n.friendly_name, '') as person
       from phone_numbers n join workspaces w on w.id = n.workspace_id left join profiles p on p.user_id = n.owner_user_id
       left join phone_ring_groups g on g.id = n.route_ring_group_id left join phone_number_settings s on s.phone_number_id = n.id
       left join business_locations l on l.id = s.owner_location_id
       where n.verification_status is distinct from 'pending' order by company, person limit 50`,
    ),
  )

/** What was texted between this telephone and the workspaces here, the latest first. */
const readTexts = ({ asService }: FunctionCall, own: string) =>
  asService((sql) =>
    sql.query<TelephoneText>(
      `select id, direction = 'inbound' as "isOwn", transcript as text from hub_communication_logs
       where type = 'sms' and other_number = $1 order by created_at desc, id limit 20`,
      [own],
    ),
  )

/** Somebody outside calls a number of a workspace: it rings with whoever answers there. */
async function callWorkspace(call: FunctionCall, own: string, to: string) {
  // The call is created inside the callback of takeCallSeat, which then hands back both the call
  // and the caller's seat. Nothing comes back where no workspace has the number.
  const made = await takeCallSeat(call, { number: own }, (sql) => receiveCall(sql, call.backend, { from: own, to }))
  if (!made) throw new FunctionProblem(404, 'Nobody has this number')
  const { taken, seat } = made
  // A busy call is ended at once but still returned with its id, because the caller may leave a
  // message after 'busy' just as after 'no_answer' or 'declined'.
  if (taken.is_busy) await hangUp(call, taken.id, 'busy')
  return { callId: taken.id, seat }
}

async function answerHere(call: FunctionCall, own: string, id: string) {
  // The update in answerOutside succeeds only while the call still rings for this number. When two
  // telephones of a group answer together, the second finds the status changed, gets nothing and
  // is refused with 409.
  const answered = await takeCallSeat(call, { number: own }, (sql) => answerOutside(sql, id, own))
  if (!answered) throw new FunctionProblem(409, 'This call is over, or was answered elsewhere')
  tellOfCall(call.backend, answered.taken, { takenBy: { id: null, name: own } })
  return { callId: id, seat: answered.seat }
}

/** What somebody said after the tone. */
async function keepMessage(call: FunctionCall, id: string, seconds: number) {
  // A message is taken only for an incoming call that nobody answered and that began within the
  // last 15 minutes. Once it is stored the type is no longer 'call', so a second message for the
  // same call ends in the 404 below.
  const [missed] = await call.asService((sql) =>
    sql.query<PhoneCall>(
      `select * from hub_communication_logs where id = $1 and direction = 'inbound' and type = 'call' and answered_at is null
         and status in ('no_answer', 'declined', 'busy') and created_at > now() - interval '15 minutes'`,
      [id],
    ),
  )
  if (!missed) throw new FunctionProblem(404, 'Nobody waits for this message')
  // The name follows from the call, so a repeated try writes to the same place, which is why the
  // upload may replace what is there.
  const name = `${missed.workspace_id}/${id}.webm`
  await upload(
    call.request,
    { place: { bucket: 'call-recordings', name }, caller: service, replace: true },
    call.backend,
  )
  // This comes after the upload, so a failed upload leaves the call as it was and the row never
  // names a recording that was not stored. The length is kept between 1 and 600 seconds: 4.4
  // becomes 4, 4000 becomes 600, and a missing or unreadable value becomes 1.
  await call.asService(async (sql) => {
    await sql.query(
      `update hub_communication_logs set type = 'voicemail', status = 'voicemail_left', recording_url = $2, duration_seconds = $3 where id = $1`,
      [id, name, Math.max(1, Math.min(600, Math.round(seconds) || 1))],
    )
    await noteMissed(sql, id, true)
  })
  tellOfCall(call.backend, { ...missed, status: 'voicemail_left' })
  return { isDone: true }
}

/** The telephones at `/phones`, by which the person at this machine tries calls from both ends. */
export default edgeFunction(async (call) => {
  const url = new URL(call.request.url)
  // Browsers set this header themselves and page scripts cannot change it. Where it is present it
  // has to be 'same-origin'; a client that sends none is judged by the machine check alone.
  const site = call.request.headers.get('sec-fetch-site')
  // No other page may call in somebody's name.
  if (!isAtThisMachine({ ...call, url }, call.backend) || (site && site !== 'same-origin'))
    throw new FunctionProblem(403, 'Telephones open only on the machine that runs the server')
  // This is looked at before the body is read, because here the body is sound and would not parse
  // as a JSON action. The id must be a UUID, since it becomes part of the file name.
  const message = url.searchParams.get('message')
  if (message) return keepMessage(call, v.parse(callId, message), Number(url.searchParams.get('seconds')))
  const asked = await readBody(call.request, request)
  if (asked.action === 'line') {
    // The pause comes before the reading, so the answer shows the state after the wait and not the
    // one when the request arrived. It can last up to five seconds.
    await setTimeout(asked.wait)
    return { line: await readLine(call, asked.number), texts: await readTexts(call, asked.number) }
  }
  if (asked.action === 'numbers') return { numbers: await readNumbers(call) }
  if (asked.action === 'call') return callWorkspace(call, asked.number, asked.to)
  if (asked.action === 'text') {
    const { number: from, to, text } = asked
    // A falsy result means that the text found no workspace to go to.
    if (!(await call.asService((sql) => receiveText(sql, { from, to, text }))))
      throw new FunctionProblem(404, 'Nobody has this number')
    return { isDone: true }
  }
  if (asked.action === 'answer') return answerHere(call, asked.number, asked.callId)
  const { number } = asked
  // From here the action is 'decline' or 'hang-up'. Where leaveToOthers has dealt with it, the
  // call must not be hung up as well, or it would end for the others too.
  if (await leaveToOthers(call, asked.callId, { number }, 'declined')) return { isDone: true }
  // Only a number that takes part in the call may end it. The select names no columns, yet a match
  // still gives a row, an empty object, which is enough for the check below.
  const [own] = await call.asService((sql) =>
    sql.query('select from hub_communication_logs where id = $1 and $2 in (other_number, answered_number)', [
      asked.callId,
      number,
    ]),
  )
  // A telephone without a part in the call changes nothing and still gets the same answer, so
  // hanging up twice does no harm.
  if (own) await hangUp(call, asked.callId, asked.action === 'decline' ? 'declined' : 'canceled')
  return { isDone: true }
})
