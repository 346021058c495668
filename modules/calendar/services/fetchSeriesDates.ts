import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'
import { expandRecurringEvents } from '~/packages/core/calendar/recurrence'
import { backendClient } from '~/packages/db/backendClient'

type Wanted = {
  workspaceId: string
  userId: string
  from: Date
  until: Date
  /** Series that begin later have no dates yet. */
  begunBefore?: Date
  onlyMeetings?: boolean
}

/** The dates between two instants of series that began before, without those that the person has declined. */
export async function fetchSeriesDates(
  { workspaceId, userId, from, until, begunBefore = from, onlyMeetings }: Wanted,
  signal?: AbortSignal,
): Promise<CalendarEvent[]> {
  const series = backendClient
    .from('mail_calendar_events')
    .select(
      'id, title, start_time, end_time, all_day, timezone, recurrence, meeting_id, meeting:meetings(ended_at, ended_by), declined:mail_calendar_event_invitees(id)',
    )
    .eq('workspace_id', workspaceId)
    .neq('recurrence', 'none')
    .lt('start_time', begunBefore.toISOString())
    .eq('declined.invitee_user_id', userId)
    .eq('declined.status', 'declined')
    .is('declined', null)
    .order('start_time')
    .limit(500)
  const wanted = onlyMeetings ? series.not('meeting_id', 'is', null) : series
  const { data } = await (signal ? wanted.abortSignal(signal) : wanted).throwOnError()
  const events = data.map((row) => ({
    id: row.id,
    title: row.title,
    start: row.start_time,
    end: row.end_time,
    allDay: row.all_day ?? false,
    timezone: row.timezone ?? undefined,
    recurrence: row.recurrence ?? undefined,
    meetingId: row.meeting_id ?? undefined,
    // Only the host ends a date for all.
    endedAt: (row.meeting?.ended_by && row.meeting.ended_at) || undefined,
  }))
  const [first, last] = [from.toISOString(), until.toISOString()]
  return expandRecurringEvents(events, until, from).filter(({ start }) => start >= first && start < last)
}
