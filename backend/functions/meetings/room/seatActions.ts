import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'
import { findSeat, keepHost, leaveSeat, type Seat, seatIdOf, takeSeat, tellOfSeats } from './seats'

type Person = {
  id: string
  name: string
  role: Seat['role']
  state: 'inside' | 'waiting' | 'invited'
  isGuest: boolean
  isMuted: boolean
}

/** Who is there; hosts also read who waits, and colleagues who is still expected. */
const readPeople = (sql: Sql, { meeting_id, role, user_id }: Seat) =>
  sql.query<Person>(
    `select id, display_name as name, role, state, user_id is null as "isGuest", is_muted as "isMuted" from media_sessions s
     where meeting_id = $1 and is_present(s) and (state = 'inside' or $2)
     union all
     select p.id, coalesce(f.display_name, p.display_name, ''), 'participant', 'invited', false, false
     from video_meeting_participants p left join profiles f on f.user_id = p.user_id
     where p.meeting_id = $1 and $3 and p.user_id is not null and not exists (
       select from media_sessions s where s.meeting_id = $1 and s.user_id = p.user_id and is_present(s))`,
    [meeting_id, role === 'host', user_id !== null],
  )

/** A sign of life, answered by how things stand. With `isNew` the caller gets a fresh session at the forwarding unit. */
export async function stayInMeeting(call: FunctionCall, isNew: boolean) {
  const seatId = seatIdOf(call)
  const now = await call.asService(async (sql) => {
    const seat = await findSeat(sql, seatId)
    // Whoever slept too long takes their place again. It still has its session: who went away or only knocked has none.
    if (seat?.state === 'left' && seat.session_id && isNew) {
      await takeSeat(sql, seat)
      seat.state = 'inside'
    }
    if (!seat || !['inside', 'waiting'].includes(seat.state)) return { state: seat?.state ?? ('moved' as const) }
    await sql.query('update media_sessions set seen_at = now() where id = $1', [seatId])
    await keepHost(sql, seat.meeting_id)
    const { role } = (await findSeat(sql, seatId)) ?? seat
    return {
      seat,
      state: seat.state,
      role,
      people: seat.state === 'inside' ? await readPeople(sql, { ...seat, role }) : [],
    }
  })
  if (!now.seat) return { state: now.state, people: [] }
  const { seat, ...told } = now
  if (!isNew || seat.state !== 'inside') return told
  const sessionId = await mediaUnit.openSession()
  await call.asService((sql) =>
    sql.query('update media_sessions set session_id = $2 where id = $1', [seatId, sessionId]),
  )
  if (seat.session_id) await mediaUnit.closeSession(seat.session_id)
  return { ...told, sessionId, iceServers: mediaUnit.iceServers }
}

export async function leaveMeeting(call: FunctionCall) {
  const seat = await call.asService(async (sql) => {
    const found = await findSeat(sql, seatIdOf(call))
    if (found && ['inside', 'waiting'].includes(found.state)) await leaveSeat(sql, found, 'left')
    return found
  })
  if (seat?.session_id) await mediaUnit.closeSession(seat.session_id)
  if (seat) tellOfSeats(call, seat.meeting_id)
  return { isDone: true }
}

/** People in a meeting believe nobody but the backend about who is muted: each speaks for themselves, and the host for all. */
function tellOfMute({ backend }: FunctionCall, { id, meeting_id }: Seat, isMuted: boolean, isByHost = false): void {
  backend.realtime.send(`meeting-seats:${meeting_id}`, {
    event: 'mute-changed',
    payload: { userId: id, isMuted, isByHost },
  })
}

const setMuted = (sql: Sql, seatId: string, isMuted: boolean) =>
  sql.query<Seat>(`update media_sessions set is_muted = $2 where id = $1 and state = 'inside' returning *`, [
    seatId,
    isMuted,
  ])

export async function muteSelf(call: FunctionCall, isMuted: boolean) {
  const [seat] = await call.asService((sql) => setMuted(sql, seatIdOf(call), isMuted))
  if (seat) tellOfMute(call, seat, isMuted)
  return { isDone: true }
}

export type HostAct = { act: 'admit' | 'decline' | 'remove' | 'mute' | 'end'; seatId?: string }

/** What only the host does with others. */
export async function actAsHost(call: FunctionCall, { act, seatId }: HostAct) {
  const { host, ended, muted } = await call.asService(async (sql) => {
    const own = await findSeat(sql, seatIdOf(call))
    if (own?.role !== 'host' || own.state !== 'inside') throw new FunctionProblem(403, 'Only the host can do this')
    if (act === 'end') {
      const all = await sql.query<Seat>(
        `select * from media_sessions where meeting_id = $1 and (state in ('inside', 'waiting') or state = 'left' and session_id is not null) for update`,
        [own.meeting_id],
      )
      for (const seat of all) await leaveSeat(sql, seat, 'ended')
      await sql.query(
        `update meetings m set ended_at = now(), ended_by = $2, status = case when exists (
           select from mail_calendar_events e where e.meeting_id = m.id and e.recurrence is not null) then 'scheduled' else 'ended' end
         where id = $1`,
        [own.meeting_id, own.user_id],
      )
      return { host: own, ended: all, muted: [] }
    }
    const other = seatId ? await findSeat(sql, seatId) : undefined
    if (!other || other.meeting_id !== own.meeting_id)
      throw new FunctionProblem(404, 'This person is not here any more')
    if (act === 'admit' && other.state === 'waiting') await takeSeat(sql, other)
    if (act === 'decline' && other.state === 'waiting') await leaveSeat(sql, other, 'declined')
    if (act === 'remove') await leaveSeat(sql, other, 'removed')
    const silenced = act === 'mute' ? await setMuted(sql, other.id, true) : []
    return { host: own, ended: act === 'remove' ? [other] : [], muted: silenced }
  })
  for (const seat of muted) tellOfMute(call, seat, true, true)
  if (act !== 'mute') tellOfSeats(call, host.meeting_id)
  for (const { session_id } of ended) if (session_id) await mediaUnit.closeSession(session_id)
  return { isDone: true }
}
