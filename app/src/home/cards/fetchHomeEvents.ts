import { backendClient } from '~/packages/db/backendClient'
import { shownRows, type CardData, type SnippetOf } from './snippets'

/** A whole day is the same day everywhere, wherever it begins at another hour. */
function dayIn(timeZone: string | null, instant: string): string {
  const parts = { year: 'numeric', month: '2-digit', day: '2-digit' } as const
  return new Intl.DateTimeFormat('en-CA', { ...parts, timeZone: timeZone ?? undefined }).format(new Date(instant))
}

/** An event may be a meeting, which can be opened. */
type HomeEvent = SnippetOf<'calendar'> & { meetingId: string | null }

/** What stands in the person's calendar and is not over. The meetings of today have a card of their own. */
export async function fetchHomeEvents(
  workspaceId: string,
  [from, tomorrow, until]: [from: Date, tomorrow: Date, until: Date],
  signal: AbortSignal,
): Promise<CardData<HomeEvent>> {
  const { data, count } = await backendClient
    .from('mail_calendar_events')
    .select('id, title, start_time, end_time, all_day, timezone, meeting_id', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .or(`meeting_id.is.null,start_time.gte.${tomorrow.toISOString()}`)
    .gt('end_time', from.toISOString())
    .lt('start_time', until.toISOString())
    .order('start_time')
    .limit(shownRows)
    .abortSignal(signal)
    .throwOnError()
  return {
    count: count ?? 0,
    rows: data.map(({ id, title, start_time, end_time, all_day, timezone, meeting_id }) => ({
      kind: 'calendar',
      id,
      title,
      startIso: all_day ? dayIn(timezone, start_time) : start_time,
      endIso: end_time,
      allDay: all_day ?? false,
      meetingId: meeting_id,
    })),
  }
}
