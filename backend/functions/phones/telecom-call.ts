/*
 * Carries a member's telephone call from dialling to hanging up, one action per request. Calling,
 * answering and declining name the call by its id and rest on the person who is signed in; the
 * other actions go by the seat that `seatIdOf` finds in the request. With a provider only the
 * call's row is written and the seat stays null, while on this machine `takeCallSeat` runs the
 * same write and adds a seat in `media_sessions`. Updates that match only a fitting status settle
 * which page wins.
 */
import * as v from 'valibot'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, type FunctionCall, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import type { Sql } from '~/backend/server/database/database'
import { normalizeDialNumber } from '~/packages/core/phones/dialNumber'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'
import { seatIdOf } from '~/backend/functions/meetings/room/seats'
import {
  backWithin,
  hangUp,
  leaveToOthers,
  type PhoneCall,
  takeCallSeat,
  tellOfCall,
  watchCall,
} from './provider/calls'
import { type Agreed, keepAgreed, orderWith } from './provider/mayOrder'
import { telephonyOf } from './provider/telephony'

const id = v.pipe(v.string(), v.uuid())
const text = v.pipe(v.string(), v.maxLength(80))
/**
 * The page cannot say from which number it calls, only give the id of one, which `readLine` then
 * looks for among those assigned to the person.
 */
const begin = v.object({
  action: v.literal('call'),
  /** Made by the page: a call that is asked for twice rings once. */
  callId: id,
  workspaceId: id,
  to: text,
  country: v.nullish(text),
  /** The number to call from, where somebody has several. */
  numberId: v.nullish(id),
  contactId: v.nullish(id),
  companyId: v.nullish(id),
  dealId: v.nullish(id),
  /** The caller's place in their list of people to call. */
  queuedId: v.nullish(id),
})
/**
 * `action` picks the shape, so the handler knows after each check which fields are there. Keys are
 * 1 to 20 digits, stars or hashes: `12#` passes, `+1` does not.
 */
const request = v.variant('action', [
  begin,
  v.object({ action: v.picklist(['answer', 'decline']), callId: id }),
  // By the pass for one call.
  v.object({ action: v.picklist(['stay', 'hang-up', 'return']) }),
  // The page goes. Whoever only reloads it is back at once. With its session, as the next one may be faster.
  v.object({ action: v.literal('away'), sessionId: text }),
  v.object({ action: v.literal('keys'), keys: v.pipe(v.string(), v.regex(/^[\d*#]{1,20}$/)) }),
])

/**
 * Counted per person and only for calls that begin. Answering, hanging up and the regular signs of
 * life use up nothing.
 */
const calls = limiter(30, 60_000)

/** From which number somebody calls, and which one they mean. */
async function readLine(sql: Sql, userId: string, asked: v.InferOutput<typeof begin>) {
  // The primary number comes first, then the oldest. An incoming call counts as talking only once
  // it is answered, and rows older than four hours no longer count, so one that was never closed
  // cannot block somebody for good. The call being asked for is left out, so that a repeated
  // request gets as far as the insert in `placeCall` and is told there that it has begun.
  const [own] = await sql.query<{
    phone_number: string
    country_code: string | null
    home_country: string | null
    is_talking: boolean
  }>(
    `select phone_number, country_code,
       (select coalesce(country_code, settings #>> '{company_details,country}') from workspaces where id = $1) as home_country, exists (
       select from hub_communication_logs l where l.created_by = $2 and l.id <> $4 and l.type = 'call'
         and l.status in ('ringing', 'in-progress') and (l.direction = 'outbound' or l.answered_at is not null)
         and l.created_at > now() - interval '4 hours') as is_talking
     from user_phone_numbers where workspace_id = $1 and assigned_to = $2 and ($3::uuid is null or id = $3)
     order by is_primary desc, created_at limit 1`,
    [asked.workspaceId, userId, asked.numberId ?? null, asked.callId],
  )
  // A `numberId` that belongs to a colleague or another workspace finds no row either and ends
  // here.
  if (!own) throw new FunctionProblem(403, 'No phone number assigned')
  if (own.is_talking) throw new FunctionProblem(409, 'You are on the phone already')
  const to = normalizeDialNumber(asked.to, {
    contactCountry: asked.country,
    homeCountry: own.home_country,
    callerCountry: own.country_code,
  })
  // Whatever the normalizing gives must be a plus and 7 to 15 digits, the first of them not zero:
  // `+15551234567` passes, `+0155512345` does not.
  if (!/^\+[1-9]\d{6,14}$/.test(to)) throw new FunctionProblem(422, 'Invalid phone number')
  return { from: own.phone_number, to }
}

async function beginCall(call: FunctionCall, asked: v.InferOutput<typeof begin>) {
  const userId = await requireMember(call, asked.workspaceId)
  // Membership is checked first, because the limit is counted by the user id which that check
  // returns.
  if (!calls.take(userId)) throw new FunctionProblem(429, 'Too many calls. Wait a minute')
  if (telephonyOf(call) === 'none') throw new FunctionProblem(503, 'Telephony is not connected')
  // Read before the order, which needs both numbers, and once more in `placeCall`, since another
  // page may have begun a call in between.
  const line = await call.asService((sql) => readLine(sql, userId, asked))
  return orderWith(call.backend.database, asked.workspaceId, { what: 'call', ...line }, (agreed) =>
    placeCall(call, userId, asked, agreed),
  )
}

async function placeCall(call: FunctionCall, userId: string, asked: v.InferOutput<typeof begin>, agreed: Agreed) {
  const isProvided = telephonyOf(call) === 'provider'
  // Everything in here goes through one `sql`, whether `asService` or `takeCallSeat` runs it. The
  // lock below lasts until its transaction ends, so the steps after it must stay in the same one.
  const begin = async (sql: Sql) => {
    // Two pages of one person that call at the same moment do so one after another.
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`phone ${userId}`])
    // Now under the lock: of two pages that both passed the first check, the later one finds the
    // call of the earlier one here and gets the 409.
    const { from, to } = await readLine(sql, userId, asked)
    // A `callId` that exists already inserts nothing, so no row comes back. A contact is looked up
    // by the number only if the page named neither contact nor company: with a company alone the
    // contact stays empty, rather than being one from elsewhere. The company is the one named,
    // else that of the named contact, else the one known for the number. `is_busy` looks for
    // another call of the last four hours with the same number.
    const [row] = await sql.query<PhoneCall & { is_busy: boolean; is_new: boolean }>(
      `with known as (select * from internal.caller_of($2, $5)), made as (
         insert into hub_communication_logs (id, workspace_id, created_by, type, direction, from_number, to_number, status, contact_id, company_id, deal_id)
         select $1, $2, $3, 'call', 'outbound', $4, $5, 'ringing', coalesce($6, case when $7::uuid is null then (select contact_id from known) end),
           coalesce($7, (select company_id from hub_contacts where id = $6), (select company_id from known)), $8
         on conflict do nothing returning *)
       select *, exists (select from hub_communication_logs o where o.other_number = $5 and o.status in ('ringing', 'in-progress')
         and o.type = 'call' and o.id <> $1 and o.created_at > now() - interval '4 hours') as is_busy from made`,
      [
        asked.callId,
        asked.workspaceId,
        userId,
        from,
        to,
        asked.contactId ?? null,
        asked.companyId ?? null,
        asked.dealId ?? null,
      ],
    )
    if (!row) throw new FunctionProblem(409, 'This call has begun already')
    // Comes after the insert, since what was agreed is kept under the id of the row.
    if (isProvided) await keepAgreed(sql, row.id, to, agreed)
    if (asked.queuedId)
      await sql.query('update dial_queues set call_id = $1 where id = $2 and user_id = $3', [
        row.id,
        asked.queuedId,
        userId,
      ])
    // The provider tells itself how it goes on, unless it never hears of the call.
    await watchCall(sql, row.id, isProvided ? 40 : 2)
    return row
  }
  const told = ({ id: callId, to_number: number, contact_id: contactId }: PhoneCall) => ({ callId, number, contactId })
  // `is_busy` is not read on this way, and the page gets no seat.
  if (isProvided) return { ...told(await call.asService(begin)), status: 'ringing' as const, seat: null }
  const made = await takeCallSeat(call, { userId }, begin)
  if (!made) throw new Error('No call was made')
  // The row exists by now, so a busy line is ended through `hangUp` and reported as a status, not
  // thrown as an error.
  if (made.taken.is_busy) {
    await hangUp(call, made.taken.id, 'busy')
    return { ...told(made.taken), status: 'busy' as const, seat: null }
  }
  return { ...told(made.taken), status: 'ringing' as const, seat: made.seat }
}

/** The first page that answers has the call; all others stop ringing. */
async function answerCall(call: FunctionCall, callId: string) {
  // Finding and claiming are one update, so of two pages that answer together the second no longer
  // finds 'ringing' and gets nothing. Without `rings` only the person in `created_by` may answer.
  // Otherwise an entry with their id is enough, whatever else it holds: `[{user: A, from: 0,
  // until: 25}]` contains `[{user: A}]`.
  const answer = async (sql: Sql) =>
    (
      await sql.query<PhoneCall & { taker: string | null }>(
        `update hub_communication_logs set status = 'in-progress', answered_at = now(), taken_by = $2
         where id = $1 and direction = 'inbound' and status = 'ringing'
           and case when rings is null then created_by = $2 else rings @> jsonb_build_array(jsonb_build_object('user', $2::uuid)) end
         returning *, (select display_name from profiles where user_id = $2) as taker`,
        [callId, call.userId],
      )
    )[0]
  // The empty object lets a failed `takeCallSeat` look like an update without a row, so both ways
  // end in the same 409.
  const { taken, seat } =
    telephonyOf(call) === 'provider'
      ? { taken: await call.asService(answer), seat: null }
      : ((await takeCallSeat(call, call, answer)) ?? {})
  if (!taken) throw new FunctionProblem(409, 'This call is over, or was answered elsewhere')
  tellOfCall(call.backend, taken, { takenBy: { id: call.userId, name: taken.taker } })
  return {
    callId,
    number: taken.other_number,
    contactId: taken.contact_id,
    status: 'in-progress' as const,
    seat: seat ?? null,
  }
}

/** Ends a call of the person by its name: one that rings, or one for which there is no seat. */
async function declineCall(call: FunctionCall, callId: string) {
  // A call that rings with several people is first left to the others. Only if that does not apply
  // is the call itself ended below.
  if (call.userId && (await leaveToOthers(call, callId, { user: call.userId }, 'declined'))) return { isDone: true }
  // Whoever stands in `created_by` cannot end a call here while it still rings by its list. Once
  // it is past ringing, or if it has no list, they can.
  const [own] = await call.asService((sql) =>
    sql.query<PhoneCall>(
      `select direction from hub_communication_logs
       where id = $1 and created_by = $2 and (rings is null or status <> 'ringing')`,
      [callId, call.userId],
    ),
  )
  // The direction decides the reason: an incoming call was declined, an outgoing one called off.
  // If no row matched, nothing happens and the answer is the same.
  if (own) await hangUp(call, callId, own.direction === 'inbound' ? 'declined' : 'canceled')
  return { isDone: true }
}

/**
 * Filled straight from the query in `stayOnPhone`, so these names must match its quoted aliases.
 */
type Standing = {
  callId: string
  status: PhoneCall['status']
  /**
   * The stored duration if there is one, else the time since the answer. Null as long as nobody
   * has answered.
   */
  seconds: number | null
  isRecorded: boolean
  /** The seat at the other end, once somebody is there. */
  otherSeat: string | null
  /**
   * Changes when the other end reloads, while `otherSeat` stays: `returnToPhone` puts a new
   * session on the same seat.
   */
  otherSession: string | null
}

/** A sign of life from one end of a call, answered by how it stands. */
export async function stayOnPhone({ asService }: FunctionCall, seatId: string): Promise<Standing> {
  // The update finds the seat and marks it as alive in one step, and clearing `away_since` undoes
  // what `leavePhone` has set. The left join keeps the row while nobody is at the other end.
  // Whether the call is recorded depends on the workspace's own number, which is `to_number` for
  // incoming calls and `from_number` for outgoing ones.
  const [standing] = await asService((sql) =>
    sql.query<Standing>(
      `with own as (update media_sessions set seen_at = now(), away_since = null where id = $1 and call_id is not null returning *)
       select l.id as "callId", l.status, coalesce(l.duration_seconds, extract(epoch from now() - l.answered_at)::int) as seconds,
         coalesce((select records_calls from user_phone_numbers n where n.workspace_id = l.workspace_id
           and n.phone_number = case l.direction when 'inbound' then l.to_number else l.from_number end limit 1), false) as "isRecorded",
         o.id as "otherSeat", o.session_id as "otherSession"
       from own join hub_communication_logs l on l.id = own.call_id
       left join media_sessions o on o.call_id = l.id and o.id <> own.id and o.state = 'inside'`,
      [seatId],
    ),
  )
  if (!standing) throw new FunctionProblem(410, 'This call is over')
  return standing
}

/**
 * Only marks the seat and does not end the call. A later 'stay' or 'return' takes the mark away,
 * and `watchCall` is asked only if a seat matched.
 */
async function leavePhone({ asService }: FunctionCall, seatId: string, sessionId: string) {
  await asService(async (sql) => {
    const [seat] = await sql.query<{ call_id: string }>(
      `update media_sessions set away_since = now() where id = $1 and session_id = $2 and state = 'inside' returning call_id`,
      [seatId, sessionId],
    )
    if (seat) await watchCall(sql, seat.call_id, backWithin)
  })
  return { isDone: true }
}

/** A new line for whoever has reloaded the page. The other end goes on from it by itself. */
async function returnToPhone(call: FunctionCall, seatId: string) {
  // Opened before the row is touched, so from here on every outcome has to close one session: see
  // below.
  const sessionId = await mediaUnit.openSession()
  // The old session is read and locked in `own`, because returning it from `s` would give the new
  // one.
  const [seat] = await call.asService((sql) =>
    sql.query<{ former: string | null }>(
      `with own as (select id, session_id from media_sessions where id = $1 and call_id is not null and state = 'inside' for update)
       update media_sessions s set session_id = $2, seen_at = now(), away_since = null from own where s.id = own.id
       returning own.session_id as former`,
      [seatId, sessionId],
    ),
  )
  // With a seat the former session is done with. Without one nobody will use the new session, so
  // that is closed before the error is thrown.
  await mediaUnit.closeSession(seat ? (seat.former ?? '') : sessionId)
  if (!seat) throw new FunctionProblem(410, 'This call is over')
  return { line: { sessionId, iceServers: mediaUnit.iceServers } }
}

/** Telephone calls of members, from press to end. Their state is written here and by `watch-phone-call` alone. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, request)
  if (asked.action === 'call') return { begun: await beginCall(call, asked) }
  if (asked.action === 'answer') return { begun: await answerCall(call, asked.callId) }
  if (asked.action === 'decline') return declineCall(call, asked.callId)
  // The three actions above need no seat. All that follow do.
  const seatId = seatIdOf(call)
  if (asked.action === 'stay') return stayOnPhone(call, seatId)
  if (asked.action === 'away') return leavePhone(call, seatId, asked.sessionId)
  if (asked.action === 'return') return returnToPhone(call, seatId)
  // Serves both 'keys' and 'hang-up', which needs only the `call_id` it returns. The last 40 keys
  // are kept: with 38 there and 5 new ones, the oldest 3 drop out.
  const [seat] = await call.asService((sql) =>
    sql.query<{ call_id: string }>(
      `update media_sessions set keys = right(concat(keys, $2::text), 40) where id = $1 and call_id is not null returning call_id`,
      [seatId, asked.action === 'keys' ? asked.keys : ''],
    ),
  )
  if (seat && asked.action === 'hang-up') await hangUp(call, seat.call_id, 'canceled')
  return { isDone: true }
})
