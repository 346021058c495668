import { backendClient } from '~/packages/db/backendClient'
import { shownRows, type CardData, type SnippetOf } from './snippets'

/** A whole day is the same day everywhere, wherever it begins at another hour. */
function dayIn(timeZone: string | null, instant: string): string {
  const parts = { year: 'numeric', month: '2-digit', day: '2-digit' } as const
  return new Intl.DateTimeFormat('en-CA', { ...parts, timeZone: timeZone ?? undefined }).format(new Date(instant))
}

/** What stands in the person's calendar and is not over. The meetings have a card of their own. */
export async function fetchHomeEvents(
  workspaceId: string,
  [from, until]: [from: Date, until: Date],
  signal: AbortSignal,
): Promise<CardData<SnippetOf<'calendar'>>> {
  const { data, count } = await backendClient
    .from('mail_calendar_events')
    .select('id, title, start_time, end_time, all_day, timezone', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .is('meeting_id', null)
    .gt('end_time', from.toISOString())
    .lt('start_time', until.toISOString())
    .order('start_time')
    .limit(shownRows)
    .abortSignal(signal)
    .throwOnError()
  return {
    count: count ?? 0,
    rows: data.map(({ id, title, start_time, end_time, all_day, timezone }) => ({
      kind: 'calendar',
      id,
      title,
      startIso: all_day ? dayIn(timezone, start_time) : start_time,
      endIso: end_time,
      allDay: all_day ?? false,
    })),
  }
}
