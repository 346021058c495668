import * as v from 'valibot'
import { googleMeeting } from '~/backend/functions/meetings/bots/googleMeetings'
import { sendBot, tellOfBot } from '~/backend/functions/meetings/bots/noteTaker'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { job } from '~/backend/server/jobs/job'
import { type GoogleEvent, toCalendarMeeting } from '~/packages/core/meetings/calendarMeeting'

type Mark = { user_id: string; workspace_id: string; google_event_id: string | null; bot_status: string }

/** Sends the note-taker of one meeting. What stands in another calendar is looked up there first. */
export default job(v.object({ id: v.string() }), async ({ id }, { asService, backend }) => {
  const [mark] = await asService((sql) =>
    sql.query<Mark>(
      'select user_id, workspace_id, google_event_id, bot_status from notetaker_scheduled_recordings where id = $1',
      [id],
    ),
  )
  if (mark?.google_event_id && mark.bot_status === 'marked') {
    const place = { workspaceId: mark.workspace_id, userId: mark.user_id }
    let event: GoogleEvent | null
    try {
      event = await googleMeeting(backend, place, mark.google_event_id)
    } catch (error) {
      if (!(error instanceof ConnectionProblem && ['missing', 'expired'].includes(error.trouble))) throw error
      await asService((sql) =>
        sql.query(
          `update notetaker_scheduled_recordings set bot_status = 'failed', failure = $2 where id = $1 and bot_status = 'marked'`,
          [id, error.message],
        ),
      )
      return tellOfBot(backend, mark.user_id, 'failed', id)
    }
    const meeting = event && toCalendarMeeting(event)
    const isLater = meeting && meeting.start.getTime() > Date.now() + 2 * 60_000
    const status = !meeting?.url ? 'cancelled' : isLater ? 'marked' : 'joining'
    await asService((sql) =>
      sql.query(
        `update notetaker_scheduled_recordings set bot_status = $2, meeting_url = coalesce($3, meeting_url), scheduled_at = coalesce($4, scheduled_at)
         where id = $1 and bot_status = 'marked'`,
        [id, status, meeting?.url ?? null, meeting?.start.toISOString() ?? null],
      ),
    )
    if (status !== 'joining') return
  }
  await sendBot(asService, backend, id)
})
