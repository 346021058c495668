import { queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { CALENDAR_ROW_LIMIT, type CalendarWindow } from '~/modules/calendar/services/calendarData'

export type FeedItem = {
  id: string
  title: string
  start: string
  end: string
  allDay: boolean
  description?: string
  source: 'ops' | 'crm'
}

type FeedTable = 'calendar_events' | 'hub_calendar_events'

/** One of the two calendars; undefined where it fails, as the other still counts. */
async function readFeed(
  table: FeedTable,
  source: FeedItem['source'],
  workspaceId: string,
  { fromISO, toISO }: CalendarWindow,
): Promise<FeedItem[] | undefined> {
  const rows = await fetchAllRows(
    () =>
      backendClient
        .from(table)
        .select('id, title, description, start_date, end_date, all_day')
        .eq('workspace_id', workspaceId)
        .gte('start_date', fromISO)
        .lte('start_date', toISO)
        .order('start_date')
        .order('id'),
    { maxRows: CALENDAR_ROW_LIMIT },
  ).catch((error: unknown) => {
    console.warn(`[calendar] ${table} could not be read`, error)
    return undefined
  })
  return rows?.map(({ id, title, description, start_date, end_date, all_day }) => ({
    id,
    title,
    start: start_date,
    end: end_date ?? start_date,
    allDay: all_day ?? false,
    description: description ?? undefined,
    source,
  }))
}

/** What stands in both calendars shows once. */
export function mergeFeeds(...feeds: FeedItem[][]): FeedItem[] {
  const seen = new Set<string>()
  return feeds.flat().filter(({ title, start }) => {
    const key = `${title.trim().toLowerCase()} ${Date.parse(start)}`
    return !seen.has(key) && seen.add(key)
  })
}

/** The calendars of operations and of customers. */
export function useUnifiedCalendarFeed(window: CalendarWindow, { enabled = true } = {}) {
  const workspaceId = useWorkspaceId()
  return useQuery({
    queryKey: ['unified-calendar', workspaceId, window.fromISO, window.toISO],
    queryFn: async () => {
      const feeds = await Promise.all([
        readFeed('calendar_events', 'ops', workspaceId, window),
        readFeed('hub_calendar_events', 'crm', workspaceId, window),
      ])
      return { items: mergeFeeds(...feeds.map((feed) => feed ?? [])), isWhole: !feeds.includes(undefined) }
    },
    enabled: enabled && workspaceId !== '',
    staleTime: 60_000,
  })
}

/** Whether anything stands in the calendar of operations: nobody is offered an empty one. */
export const hasOperationsQuery = (workspaceId: string) => ({
  ...backendQuery(
    ['unified-calendar', workspaceId, 'operations'],
    () => backendClient.from('calendar_events').select('id').eq('workspace_id', workspaceId).limit(1),
    { staleTime: 10 * 60_000 },
  ),
  select: (rows: object[]) => rows.length > 0,
})

/** When colleagues have something planned, and where they are. */
export async function fetchMembersCalendar(
  workspaceId: string,
  people: string[],
  { fromISO, toISO }: CalendarWindow,
  signal: AbortSignal,
) {
  const [from, to] = [fromISO.slice(0, 10), toISO.slice(0, 10)]
  const span = { p_workspace_id: workspaceId, p_members: people, p_from: fromISO, p_to: toISO }
  const [events, places, leave] = await Promise.all([
    fetchAllRows(
      () =>
        backendClient
          .rpc('calendar_of_members', span)
          .order('start_time')
          .order('id')
          .order('user_id')
          .abortSignal(signal),
      { maxRows: CALENDAR_ROW_LIMIT },
    ),
    backendClient
      .from('profile_temporary_locations')
      .select('id, user_id, city, start_date, end_date')
      .in('user_id', people)
      .lte('start_date', to)
      .gte('end_date', from)
      .abortSignal(signal)
      .throwOnError(),
    backendClient
      .rpc('absences_of', { p_workspace_id: workspaceId, p_user_ids: people, p_from: from, p_to: to })
      .abortSignal(signal)
      .throwOnError(),
  ])
  return { events, places: places.data, leave: leave.data.filter(({ status }) => status === 'approved') }
}

export function membersCalendarQuery(workspaceId: string, people: string[], window: CalendarWindow) {
  return queryOptions({
    queryKey: ['calendar-members', workspaceId, people, window.fromISO, window.toISO],
    queryFn: ({ signal }) => fetchMembersCalendar(workspaceId, people, window, signal),
    enabled: workspaceId !== '' && people.length > 0,
    // Whoever adds a person goes on seeing the others.
    placeholderData: (before) => before,
  })
}

/** People who like colleagues to know their birthday. */
export function birthdaysQuery(workspaceId: string, members: string[]) {
  return queryOptions({
    queryKey: ['birthdays', workspaceId, members.length],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('profiles')
        .select('user_id, display_name, birth_month, birth_day')
        .not('birth_month', 'is', null)
        .not('birth_day', 'is', null)
        .abortSignal(signal)
        .throwOnError()
      return data
        .filter(({ user_id }) => members.includes(user_id))
        .map((one) => ({
          userId: one.user_id,
          name: one.display_name ?? '',
          month: one.birth_month ?? 0,
          day: one.birth_day ?? 0,
        }))
    },
    enabled: workspaceId !== '' && members.length > 0,
    staleTime: 10 * 60_000,
  })
}
