import * as v from 'valibot'
import { colleaguesIn, googleMeetings } from '~/backend/functions/meetings/bots/googleMeetings'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { job } from '~/backend/server/jobs/job'
import { isOfKind, toCalendarMeeting } from '~/packages/core/meetings/calendarMeeting'
import { detectMeetingProvider } from '~/packages/core/meetings/meetingProviders'
import { type AutoRecordKind, marksAhead } from '~/packages/core/meetings/noteTakers'

const person = v.object({ userId: v.string(), workspaceId: v.string() })

/** What somebody took out stays out. */
const mark = `
  insert into notetaker_scheduled_recordings as s (user_id, workspace_id, google_event_id, scheduled_at, bot_status, meeting_url, title)
  values ($1, $2, $3, $4, 'marked', $5, left($6, 500))
  on conflict (user_id, google_event_id) do update set scheduled_at = excluded.scheduled_at where s.bot_status = 'marked'`

/** Marks what soon begins in somebody's Google Calendar, if it is of a kind that they always have recorded. */
export default job(person, async (place, { asService, finish, backend }) => {
  const now = new Date()
  const events = await googleMeetings(backend, place, now, new Date(now.getTime() + marksAhead)).catch((error) => {
    // It is asked again in a few minutes.
    if (error instanceof ConnectionProblem) return null
    throw error
  })
  if (!events?.length) return
  const [kinds, colleagues] = await asService(async (sql) => {
    const [settings] = await sql.query<{ auto_record: AutoRecordKind[] }>(
      'select auto_record from notetaker_user_settings where user_id = $1',
      [place.userId],
    )
    return [settings?.auto_record ?? [], await colleaguesIn(sql, place.workspaceId)]
  })
  const ownHosts = [new URL(backend.address).host]
  await finish(async (sql) => {
    for (const event of events.filter((one) => isOfKind(one, kinds, colleagues))) {
      const { calId, title, start, url, isAllDay } = toCalendarMeeting(event)
      if (isAllDay || start < now || !detectMeetingProvider(url, ownHosts)?.recordable) continue
      // oxlint-disable-next-line no-await-in-loop
      await sql.query(mark, [place.userId, place.workspaceId, calId, start.toISOString(), url, title])
    }
  })
})
