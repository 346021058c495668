import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { signToken } from '~/backend/server/auth/tokens'

export type SeatState = 'waiting' | 'inside' | 'left' | 'declined' | 'removed' | 'ended'

export type Seat = {
  id: string
  meeting_id: string
  workspace_id: string
  user_id: string | null
  role: 'host' | 'participant'
  state: SeatState
  session_id: string | null
  invitation_id: string | null
}

/** Says who somebody is in one meeting, and nothing else: elsewhere they stay a visitor. */
export const seatToken = (call: FunctionCall, seatId: string): string =>
  signToken(
    { role: 'anon', seat: seatId, exp: Math.floor(Date.now() / 1000) + 24 * 3600 },
    call.backend.secrets.signingKey,
  )

export function seatIdOf({ caller }: FunctionCall): string {
  const { seat } = caller.claims
  if (typeof seat !== 'string') throw new FunctionProblem(401, 'You are not in a meeting')
  return seat
}

export async function findSeat(sql: Sql, seatId: string): Promise<Seat | undefined> {
  const [seat] = await sql.query<Seat>('select * from media_sessions where id = $1 for update', [seatId])
  return seat
}

/** A meeting always has a host while a colleague is inside: the one who has been there longest. A huddle has none. */
export const keepHost = (sql: Sql, meetingId: string) =>
  sql.query(
    `update media_sessions set role = 'host' where id = (
       select id from media_sessions s where meeting_id = $1 and state = 'inside' and is_present(s) and user_id is not null
       order by joined_at limit 1)
     and not exists (select from media_sessions s where meeting_id = $1 and state = 'inside' and role = 'host' and is_present(s))
     and not exists (select from meetings where id = $1 and channel_id is not null)`,
    [meetingId],
  )

/** Lets somebody in: the meeting runs, and its history knows that they came. */
export async function takeSeat(sql: Sql, { id, meeting_id }: Pick<Seat, 'id' | 'meeting_id'>): Promise<void> {
  await sql.query(
    `update media_sessions set state = 'inside', joined_at = coalesce(joined_at, now()), seen_at = now(), away_since = null where id = $1`,
    [id],
  )
  await sql.query(
    `update meetings set status = 'live', started_at = case when status = 'live' then started_at else now() end,
       ended_at = null, ended_by = null where id = $1`,
    [meeting_id],
  )
  await sql.query(
    `with seat as (select * from media_sessions where id = $1), known as (
       -- Of a series the former times are over.
       update video_meeting_participants p set left_at = null, status = 'joined',
         joined_at = case when p.joined_at >= m.started_at then p.joined_at else now() end
       from seat join meetings m on m.id = seat.meeting_id
       where p.meeting_id = seat.meeting_id and (p.user_id = seat.user_id or p.id = seat.id
         or p.invitation_id = seat.invitation_id and p.joined_at >= m.started_at) returning p.id), came as (
       insert into video_meeting_participants (id, workspace_id, meeting_id, user_id, invitation_id, display_name, role, status, joined_at)
       select id, workspace_id, meeting_id, user_id, invitation_id, display_name, case when user_id is null then 'guest' else 'participant' end,
         'joined', now() from seat where not exists (select from known) returning *)
     insert into meeting_guests (workspace_id, participant_id, email)
     select came.workspace_id, came.id, i.invitee_email from came join mail_calendar_event_invitees i on i.id = came.invitation_id`,
    [id],
  )
  await keepHost(sql, meeting_id)
}

export async function leaveSeat(sql: Sql, seat: Seat, state: SeatState): Promise<void> {
  await sql.query(`update media_sessions set state = $2, role = 'participant', session_id = null where id = $1`, [
    seat.id,
    state,
  ])
  await sql.query(
    `update video_meeting_participants p set left_at = now(), status = case when $5 then 'kicked' else p.status end from meetings m
     where m.id = $1 and p.meeting_id = m.id and (p.id = $2 or p.user_id = $3 or p.invitation_id = $4 and p.joined_at >= m.started_at)
       and p.joined_at is not null`,
    [seat.meeting_id, seat.id, seat.user_id, seat.invitation_id, state === 'removed'],
  )
  await keepHost(sql, seat.meeting_id)
}

/** All who are inside ask again who is there; who waits, whether they may come in. */
export function tellOfSeats({ backend }: FunctionCall, meetingId: string): void {
  for (const channel of [`meeting-seats:${meetingId}`, `meeting-lobby:${meetingId}`])
    backend.realtime.send(channel, { event: 'seats-changed', payload: {} })
}
