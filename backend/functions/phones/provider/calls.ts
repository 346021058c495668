import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'
import { seatToken } from '~/backend/functions/meetings/room/seats'
import { payMinutes } from './mayOrder'
import { endProviderCall } from './providerAccount'
import { isFor, type Ring, ringsAt, ringsUntil, type Whom, withoutRing } from './rings'

export type CallEnd = 'completed' | 'no_answer' | 'busy' | 'declined' | 'failed' | 'canceled'

export type PhoneCall = {
  id: string
  workspace_id: string
  /** Nobody, while a call rings with a group and its number has no owner. */
  created_by: string | null
  type: 'call' | 'voicemail'
  direction: 'inbound' | 'outbound'
  from_number: string
  to_number: string
  other_number: string
  status: CallEnd | 'ringing' | 'in-progress' | 'voicemail_left'
  contact_id: string | null
  duration_seconds: number | null
  answered_at: string | null
  recording_url: string | null
  /** What the provider that carries it calls it. */
  twilio_sid: string | null
  /** The account there, if not the main one. */
  provider_account: string | null
  /** A voice agent leads it. */
  ai_handled: boolean
  phone_number_id: string | null
  /** Where it rings, if not with its person alone. */
  rings: Ring[] | null
  /** The number outside at which somebody of the group has taken it. */
  answered_number: string | null
}

export const isLive = ({ status }: Pick<PhoneCall, 'status'>): boolean => ['ringing', 'in-progress'].includes(status)

/** For how long it rings, in seconds; shorter where no telephone stands for the number. */
export const ringsFor = { seconds: 25, alone: 8 }
/** The same for one that comes in. */
export const ringsAtMost = ({ rings }: Pick<PhoneCall, 'rings'>): number =>
  rings ? ringsUntil(rings) : ringsFor.seconds
/** A browser that says nothing for so many seconds is gone. */
export const goneAfter = 30
const looksEvery = 5
/** So many seconds the next page has to say that it goes on, after a reload. A closed one leaves nobody on a silent line. */
export const backWithin = 4
/** What the provider carries it tells itself. In case a word of it was lost it is asked, so many seconds apart. */
export const asksEvery = 60

/** What somebody says and hears goes through the forwarding unit of the meetings: each end has its session there. */
export type CallSeat = { seatId: string; token: string; sessionId: string; iceServers: { urls: string }[] }

/**
 * Begins or answers a call by `take`, with a seat in the same step: without a line nobody has been put through. It is that of a
 * member, or of the telephone with a number.
 */
export async function takeCallSeat<Taken extends PhoneCall>(
  call: FunctionCall,
  holder: { userId: string | null } | { number: string },
  take: (sql: Sql) => Promise<Taken | undefined>,
): Promise<{ taken: Taken; seat: CallSeat } | undefined> {
  const sessionId = await mediaUnit.openSession()
  let isUsed = false
  try {
    const made = await call.asService(async (sql) => {
      const taken = await take(sql)
      if (!taken) return undefined
      const [seat] = await sql.query<{ id: string }>(
        `insert into media_sessions (workspace_id, call_id, user_id, display_name, state, session_id, joined_at)
         values ($1, $2, $3, $4, 'inside', $5, now()) returning id`,
        [
          taken.workspace_id,
          taken.id,
          'userId' in holder ? holder.userId : null,
          'number' in holder ? holder.number : '',
          sessionId,
        ],
      )
      return seat && { taken, seatId: seat.id }
    })
    if (!made) return undefined
    isUsed = true
    const { taken, seatId } = made
    return { taken, seat: { seatId, token: seatToken(call, seatId), sessionId, iceServers: mediaUnit.iceServers } }
  } finally {
    if (!isUsed) await mediaUnit.closeSession(sessionId)
  }
}

/** Looks after a call from now on: until it ends, its browsers need not say that they are gone. */
export const watchCall = (sql: Sql, id: string, seconds = looksEvery) =>
  runLater(sql, 'watch-phone-call', { id }, { key: id, at: new Date(Date.now() + seconds * 1000) })

/** Whatever pages the people of a call have open hear that something is new with it; they ask what. */
export function tellOfCall({ realtime }: Backend, call: PhoneCall, more: object = {}, rings = call.rings): void {
  const { id: callId, status, direction, created_by } = call
  const people = rings?.flatMap((one) => ('user' in one ? one.user : [])) ?? [created_by]
  for (const person of new Set(people))
    realtime.send(`phone:${person}`, { event: 'call', payload: { callId, status, direction, ...more } })
}

/** Rings in every page that the people have open whose turn it is, by name where the number is known. */
export async function ring(sql: Sql, backend: Backend, call: PhoneCall): Promise<void> {
  const [caller] = await sql.query<{ name: string; company: string | null; rang_for: number }>(
    `select extract(epoch from now() - l.created_at)::float8 as rang_for, coalesce(nullif(c.full_name, ''), c.email, f.name) as name, case when c.id is not null then f.name end as company
     from hub_communication_logs l left join hub_contacts c on c.id = l.contact_id left join hub_companies f on f.id = l.company_id
     where l.id = $1`,
    [call.id],
  )
  const about = {
    from: call.other_number,
    contactId: call.contact_id,
    contactName: caller?.name ?? null,
    company: caller?.company ?? null,
    workspaceId: call.workspace_id,
  }
  const second = caller?.rang_for ?? 0
  tellOfCall(backend, call, about, call.rings && ringsAt(call.rings, second))
  // Whose turn is over stops ringing, and does not wait until nothing was heard for a while.
  const former = call.rings?.filter(({ until }) => until <= second && second < until + 5)
  if (former?.length) tellOfCall(backend, { ...call, status: 'no_answer' }, {}, former)
}

const tellOfMissed = `
  with call as (select * from hub_communication_logs where id = $1), rung as (
    select (one ->> 'user')::uuid as person from call, jsonb_array_elements(rings) one
    where one ? 'user' and (one ->> 'from')::float8 <= extract(epoch from now() - call.created_at)
    union select created_by from call where coalesce(rings, '[]') = '[]' and created_by is not null
  ), told as (
    select person from rung
    union all select helper from call, internal.helpers_of(workspace_id, internal.has_helper(workspace_id)) helper
    where coalesce(rings, '[]') = '[]' and not exists (select from rung))
  insert into notifications (user_id, workspace_id, type, title, link, dedupe_key)
  select person, workspace_id, 'missed_call', $2 || coalesce(
    (select nullif(full_name, '') from hub_contacts c where c.id = contact_id), (select name from hub_companies f where f.id = company_id), other_number),
    '/customers/calls?call=' || id, 'call ' || id
  from call, told
  on conflict (user_id, dedupe_key) do update set title = excluded.title, is_read = false`

/**
 * Tells everybody with whom it rang whom they missed, or the owner where all were busy, else those who answer customers. A message left
 * afterwards takes its place.
 */
export const noteMissed = (sql: Sql, id: string, hasMessage = false) =>
  sql.query(tellOfMissed, [id, hasMessage ? 'Voice message from ' : 'Missed call from '])

/**
 * Ends a call, unless it is over. Answers the sessions at the forwarding unit that are free by that, to be closed after the
 * transaction. The length counts to the last sign of both, or to when the provider says that it ended.
 */
export async function endCall(
  sql: Sql,
  id: string,
  status: CallEnd,
  endedAt: Date | null = null,
): Promise<{ call?: PhoneCall; sessions: string[] }> {
  const [call] = await sql.query<PhoneCall>(
    `update hub_communication_logs l set status = case when answered_at is null then $2 else 'completed' end,
       duration_seconds = greatest(0, round(extract(epoch from least(now(), $3::timestamptz, (
         select min(seen_at) + interval '10 seconds' from media_sessions where call_id = l.id and state = 'inside')) - answered_at)))::int
     where id = $1 and status in ('ringing', 'in-progress') returning *`,
    [id, status, endedAt],
  )
  if (!call) return { sessions: [] }
  await payMinutes(sql, id)
  const seats = await sql.query<{ session_id: string }>(
    `with seats as (select id, session_id from media_sessions where call_id = $1 for update)
     update media_sessions s set state = 'ended', session_id = null from seats where s.id = seats.id returning seats.session_id`,
    [id],
  )
  if (call.answered_at) {
    // Whoever was to be called back has been talked with.
    await sql.query(
      `update hub_communication_logs set callback_on = null
       where workspace_id = $1 and callback_on is not null and id <> $2 and created_at < now() and (contact_id = $3 or other_number = $4)`,
      [call.workspace_id, id, call.contact_id, call.other_number],
    )
    await sql.query('update hub_contacts set last_activity_at = now() where id = $1', [call.contact_id])
  } else if (call.direction === 'inbound' && status !== 'declined') {
    await noteMissed(sql, id)
    if (call.rings) await runLater(sql, 'text-missed-call', { id }, { key: id })
    await runLater(sql, 'text-back', { id }, { key: id })
  }
  return { call, sessions: seats.flatMap(({ session_id }) => session_id ?? []) }
}

type Work = Pick<FunctionCall, 'asService' | 'backend'>

/** The same with all that follows from it. Where the provider has ended the call already, it is not told so again. */
export async function hangUp(
  { asService, backend }: Work,
  id: string,
  status: CallEnd,
  hasEndedThere = false,
): Promise<void> {
  const { call, sessions } = await asService((sql) => endCall(sql, id, status))
  if (call) tellOfCall(backend, call)
  // Who goes on talking all the same would do so at the platform's cost. Whose call nobody took may still leave a message.
  if (!hasEndedThere && call?.twilio_sid && (call.direction === 'outbound' || call.answered_at))
    await endProviderCall(call.twilio_sid, call.provider_account)
  for (const session of sessions) await mediaUnit.closeSession(session)
}

/** Whoever does not take the call of a group leaves it to the others, or ends it as the last one. False where it does not ring there. */
export async function leaveToOthers(
  { asService, backend }: Work,
  id: string,
  whom: Whom,
  status: CallEnd,
): Promise<boolean> {
  const left = await asService(async (sql) => {
    const [ringing] = await sql.query<PhoneCall & { rang_for: number }>(
      `select *, extract(epoch from now() - created_at)::float8 as rang_for from hub_communication_logs
       where id = $1 and status = 'ringing' and rings @> jsonb_build_array($2::jsonb) for update`,
      [id, JSON.stringify(whom)],
    )
    if (!ringing?.rings) return undefined
    const rings = withoutRing(ringing.rings, whom, ringing.rang_for)
    const others = ringing.rings.filter((one) => !isFor(one, whom))
    if (!rings && (status !== 'declined' || others.length === 0)) return endCall(sql, id, status)
    const left = JSON.stringify(rings ?? others)
    await sql.query('update hub_communication_logs set rings = $2::jsonb where id = $1', [id, left])
    // The others let it ring: they have missed it, unlike who declines it as the last one.
    if (!rings) return { ...(await endCall(sql, id, 'no_answer')), rings: ringing.rings }
    return { call: { ...ringing, status }, rings: [{ ...whom, from: 0, until: 0 }], sessions: [] }
  })
  if (!left) return false
  // Where it goes on, only the other pages of this person stop ringing.
  if (left.call) tellOfCall(backend, left.call, {}, 'rings' in left ? left.rings : undefined)
  for (const session of left.sessions) await mediaUnit.closeSession(session)
  return true
}
