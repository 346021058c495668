import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { findSeat, seatIdOf, tellOfSeats } from './seats'

/**
 * A colleague records the meeting for its notes, or stops. Everybody there and at the door reads it from then on, and each colleague finds the
 * notes by the meeting.
 */
export async function recordMeeting(call: FunctionCall, recordingId: string | null) {
  const { meetingId, workspaceId } = await call.asService(async (sql) => {
    const seat = await findSeat(sql, seatIdOf(call))
    if (seat?.state !== 'inside' || !seat.user_id) throw new FunctionProblem(403, 'Only colleagues can take notes')
    if (recordingId) {
      // Two who press at once wait for each other here.
      await sql.query('select from meetings where id = $1 for update', [seat.meeting_id])
      const [other] = await sql.query<{ display_name: string }>(
        `select display_name from media_sessions s where meeting_id = $1 and id <> $2 and state = 'inside' and recording_id is not null and is_present(s)`,
        [seat.meeting_id, seat.id],
      )
      if (other) throw new FunctionProblem(409, `${other.display_name} already takes notes`)
      await sql.query(
        `insert into notetaker_scheduled_recordings (user_id, workspace_id, meeting_url, bot_status, scheduled_at)
         select distinct s.user_id, m.workspace_id, '/chat/meet/' || m.meeting_code, 'recording', now()
         from media_sessions s join meetings m on m.id = s.meeting_id
         where m.id = $1 and s.state = 'inside' and s.user_id is not null and is_present(s)`,
        [seat.meeting_id],
      )
    }
    await sql.query('update media_sessions set recording_id = $2 where id = $1', [seat.id, recordingId])
    return { meetingId: seat.meeting_id, workspaceId: seat.workspace_id }
  })
  tellOfSeats(call, meetingId)
  return { meetingId, workspaceId }
}
