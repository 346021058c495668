import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { mediaUnit } from '~/backend/server/meetings/mediaUnit'

/** The sessions of those who present, the host first. */
export async function presentersOf({ asService }: FunctionCall, meetingId: string): Promise<string[]> {
  const rows = await asService((sql) =>
    sql.query<{ session_id: string }>(
      `select session_id from media_sessions where meeting_id = $1 and state = 'inside' and session_id is not null
       order by role = 'host' desc, joined_at`,
      [meetingId],
    ),
  )
  return rows.map(({ session_id }) => session_id)
}

export async function showOnStage(call: FunctionCall, meetingId: string): Promise<void> {
  await mediaUnit.show?.(meetingId, await presentersOf(call, meetingId))
}
