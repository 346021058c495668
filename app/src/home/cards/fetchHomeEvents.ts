import { knownZone } from '~/packages/core/calendar/zonedTime'
import { backendClient } from '~/packages/db/backendClient'
import { fetchHomeSeries } from './fetchHomeSeries'
import { shownRows, type CardData, type SnippetOf } from './snippets'

/** A whole day is the same day everywhere, wherever it begins at another hour. */
function dayIn(timeZone: string | null, instant: string): string {
  const parts = { year: 'numeric', month: '2-digit', day: '2-digit' } as const
  return new Intl.DateTimeFormat('en-CA', { ...parts, timeZone: knownZone(timeZone) }).format(new Date(instant))
}

/** An event may be a meeting, which can be opened. */
type HomeEvent = SnippetOf<'calendar'> & { meetingId: string | null }

/**
 * What stands in the person's calendar and is not over; of a series its next date. The meetings of today have a card of their
 * own.
 */
export async function fetchHomeEvents(
  workspaceId: string,
  userId: string,
  [from, tomorrow, until]: [from: Date, tomorrow: Date, until: Date],
  signal: AbortSignal,
): Promise<CardData<HomeEvent>> {
  const standing = fetchHomeSeries('calendar', { workspaceId, userId, from, begunBefore: tomorrow, until })
  const { data, count } = await backendClient
    .from('mail_calendar_events')
    .select(
      'id, title, start_time, end_time, all_day, timezone, meeting_id, declined:mail_calendar_event_invitees(id), called_off:meetings(id)',
      {
        count: 'exact',
      },
    )
    .eq('workspace_id', workspaceId)
    .eq('declined.invitee_user_id', userId)
    .eq('declined.status', 'declined')
    .is('declined', null)
    .eq('called_off.status', 'cancelled')
    .is('called_off', null)
    .or(`meeting_id.is.null,start_time.gte.${tomorrow.toISOString()}`)
    .gt('end_time', from.toISOString())
    .lt('start_time', until.toISOString())
    .order('start_time')
    .limit(shownRows)
    .abortSignal(signal)
    .throwOnError()
  const dates = (await standing).filter(({ meetingId, start }) => !meetingId || start >= tomorrow.toISOString())
  // The first date of a series is an event like any other.
  const series = dates.filter(
    ({ seriesId, isOccurrence }, at) => isOccurrence && dates.findIndex((one) => one.seriesId === seriesId) === at,
  )
  const rows = [
    ...data.map(({ id, title, start_time, end_time, all_day, timezone, meeting_id }) => ({
      id,
      title,
      startIso: all_day ? dayIn(timezone, start_time) : new Date(start_time).toISOString(),
      endIso: end_time,
      allDay: all_day ?? false,
      meetingId: meeting_id,
    })),
    ...series.map(({ id, title, start, end, allDay = false, timezone = null, meetingId = null }) => ({
      id,
      title,
      startIso: allDay ? dayIn(timezone, start) : start,
      endIso: end,
      allDay,
      meetingId,
    })),
  ].toSorted((a, b) => a.startIso.localeCompare(b.startIso))
  return {
    count: (count ?? 0) + series.length,
    rows: rows.slice(0, shownRows).map((row) => ({ kind: 'calendar', ...row })),
  }
}
