import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { newCode } from './newCode'

/** The room in which people of a conversation talk now. The first one who wants to opens it. */
export async function startHuddle(call: FunctionCall, channelId: string) {
  const [channel] = await call.asCaller((sql) =>
    sql.query<{ workspace_id: string }>(
      'select workspace_id from chat_channels where id = $1 and id in (select my_open_channels())',
      [channelId],
    ),
  )
  if (!channel) throw new FunctionProblem(403, 'You cannot talk in this conversation')
  return call.asService(async (sql) => {
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`huddle ${channelId}`])
    const [open] = await sql.query<{ meetingCode: string }>(
      `select m.meeting_code as "meetingCode" from chat_huddles h join meetings m on m.id = h.meeting_id
       where h.channel_id = $1 and h.ended_at is null`,
      [channelId],
    )
    if (open) return open
    const meetingCode = newCode()
    await sql.query(
      `with room as (
         insert into meetings (workspace_id, channel_id, host_id, created_by, title, meeting_code, status, started_at)
         values ($1, $2, $3, $3, 'Huddle', $4, 'live', now()) returning id)
       insert into chat_huddles (workspace_id, channel_id, meeting_id, started_by) select $1, $2, id, $3 from room`,
      [channel.workspace_id, channelId, call.userId, meetingCode],
    )
    return { meetingCode }
  })
}
