import { missingSettings } from '~/backend/functions/meetings/bots/noteTaker'
import { repeatedJob } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { fromCalendarEventRow } from '~/packages/core/calendar/calendarEvent'
import { expandRecurringEvents } from '~/packages/core/calendar/recurrence'
import { detectMeetingProvider } from '~/packages/core/meetings/meetingProviders'

type Found = { event: Parameters<typeof fromCalendarEventRow>[0]; is_wanted: boolean }

/** All that begin soon and may be recorded, with series that began long ago. */
const soon = `
  select to_jsonb(e) as event, internal.wants_recording(e) as is_wanted from mail_calendar_events e
  where e.meeting_link ~* '^https://' and e.all_day is not true and e.start_time <= $2
    and (e.start_time > $1 or is_repeated(e.recurrence))
    and (internal.wants_recording(e) or exists (
      select from notetaker_scheduled_recordings s where s.event_id = e.id and s.bot_status = 'marked'))
    and exists (select from memberships m where m.workspace_id = e.workspace_id and m.user_id = e.user_id and is_live(m))`

/** For the organiser, if they want it, and for each who marked it. Dates that somebody took out stay out. */
const take = `
  insert into notetaker_scheduled_recordings as s (user_id, workspace_id, event_id, scheduled_at, meeting_url, title, bot_status)
  select person, e.workspace_id, e.id, $2, e.meeting_link, e.title, 'joining' from mail_calendar_events e cross join lateral (
    select e.user_id as person where $3 union
    select user_id from notetaker_scheduled_recordings m where m.event_id = e.id and m.scheduled_at = $2 and m.bot_status = 'marked'
      and (m.user_id = e.user_id or m.user_id = any (e.invited_member_ids))
  ) people where e.id = $1
  on conflict (user_id, event_id, scheduled_at) do update set bot_status = 'joining', meeting_url = excluded.meeting_url, title = excluded.title
  where s.bot_status = 'marked' returning id`

/** Whoever switches this on in the middle of a meeting gets the rest of it. */
const late = `
  update notetaker_scheduled_recordings s set bot_status = 'joining', meeting_url = e.meeting_link, title = e.title
  from mail_calendar_events e where e.id = s.event_id and s.bot_status = 'marked' and s.scheduled_at <= $1
    and s.created_at > greatest(s.scheduled_at, now() - interval '10 minutes')
    and e.meeting_link ~* '^https://' and e.meeting_link !~* '/chat/(meet|huddle)/' returning s.id`

/** Nothing was heard of these for half a day. */
const lost = `
  update notetaker_scheduled_recordings set bot_status = 'failed', failure = 'The note-taker did not come back'
  where bot_status in ('joining', 'waiting', 'recording', 'processing') and meeting_url like 'https://%' and updated_at < now() - interval '12 hours'`

const ofGoogle = `select id from notetaker_scheduled_recordings
  where bot_status = 'marked' and google_event_id is not null and scheduled_at <= $1 and scheduled_at > $1::timestamptz - interval '1 hour'`

/** Sends note-takers to meetings that begin within a minute, as the calendar stands then: what was moved or called off is not there. */
export default repeatedJob(1, async ({ finish, backend }) => {
  if (missingSettings().length > 0) return
  const now = Date.now()
  const [from, until] = [new Date(now - 60_000), new Date(now + 90_000)]
  await finish(async (sql) => {
    const events = await sql.query<Found>(soon, [from.toISOString(), until.toISOString()])
    for (const { event, is_wanted } of events) {
      const isOurs = !detectMeetingProvider(event.meeting_link, [new URL(backend.address).host])?.recordable
      const dates = isOurs ? [] : expandRecurringEvents([fromCalendarEventRow(event)], until, from)
      for (const { start } of dates) {
        const time = new Date(start)
        if (time <= from || time > until) continue
        // oxlint-disable-next-line no-await-in-loop
        for (const { id } of await sql.query<{ id: string }>(take, [event.id, time.toISOString(), is_wanted]))
          // oxlint-disable-next-line no-await-in-loop
          await runLater(sql, 'send-note-taker', { id }, { key: id })
      }
    }
    await sql.query(lost)
    const others = [
      ...(await sql.query<{ id: string }>(late, [from.toISOString()])),
      ...(await sql.query<{ id: string }>(ofGoogle, [until.toISOString()])),
    ]
    for (const { id } of others)
      // oxlint-disable-next-line no-await-in-loop
      await runLater(sql, 'send-note-taker', { id }, { key: id })
  })
})
