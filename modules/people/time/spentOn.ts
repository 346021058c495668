import { useQuery } from '@tanstack/react-query'
import { expandRecurringEvents } from '~/packages/core/calendar/recurrence'
import { dateToZonedWallTime, knownZone } from '~/packages/core/calendar/zonedTime'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { daysBetween } from '~/shared/ui/days'

/** What time was spent on. */
export type SpentOn = { project_id: string | null; task_id: string | null; external_issue_id: string | null }

type OwnTask = { id: string; title: string; progress_percent: number | null }

const openTasks = (projectId: string) =>
  backendClient
    .from('hub_tasks')
    .select('id, title, progress_percent')
    .eq('project_id', projectId)
    .is('deleted_at', null)
    .neq('status', 'done')

/** The open tasks of a project that somebody works on, each once: first those that are theirs, then those where they help. */
export const useMyProjectTasksForTimeEntry = (projectId: string | null, userId: string) =>
  useQuery({
    queryKey: ['my-project-tasks-for-time-entry', projectId, userId],
    queryFn: async ({ signal }): Promise<OwnTask[]> => {
      const [own, helped] = await Promise.all([
        openTasks(projectId ?? '')
          .eq('assigned_to', userId)
          .limit(50)
          .abortSignal(signal),
        backendClient
          .from('hub_tasks')
          .select('id, title, progress_percent, helpers:hub_task_assignees!inner(user_id)')
          .eq('project_id', projectId ?? '')
          .is('deleted_at', null)
          .neq('status', 'done')
          .eq('helpers.user_id', userId)
          .limit(50)
          .abortSignal(signal),
      ])
      const tasks = [...(own.data ?? []), ...(helped.data ?? [])].map(({ id, title, progress_percent }) => ({
        id,
        title,
        progress_percent,
      }))
      return [...new Map(tasks.map((task) => [task.id, task])).values()]
    },
    enabled: Boolean(projectId && userId),
  })

/** Issues of the connected tracker, by their key. */
export const externalIssuesQuery = (workspaceId: string) =>
  backendQuery(
    ['external-issues', workspaceId],
    () =>
      backendClient
        .from('external_issues')
        .select('id, external_key, title, status, project:external_projects(name)')
        .eq('workspace_id', workspaceId)
        .order('external_key')
        .limit(1000),
    { staleTime: 60_000 },
  )

/** Meetings of a project that are to count as hours, the latest first, with the dates that are logged already. */
export const linkedMeetingsQuery = (workspaceId: string, projectId: string) =>
  backendQuery(['ops-linked-meetings', workspaceId, projectId], () =>
    backendClient
      .from('mail_calendar_events')
      .select(
        'id, title, start_time, end_time, timezone, recurrence, is_billable, entries:time_entries!time_entries_calendar_event_id_fkey(user_id, calendar_event_day)',
      )
      .eq('workspace_id', workspaceId)
      .eq('project_id', projectId)
      .eq('track_time', true)
      .eq('all_day', false)
      .lt('start_time', new Date().toISOString())
      .order('start_time', { ascending: false })
      .limit(200),
  )
type LinkedMeeting = AnswerOf<typeof linkedMeetingsQuery>[number]

/** One time at which a meeting took place. */
export type MeetingDate = {
  eventId: string
  /** Its day where it was planned, which tells the dates of a series apart. */
  day: string
  title: string
  start: string
  end: string
  isBillable: boolean
}

/** A series may go back for years. */
const oldest = 92 * 86_400_000

/**
 * When a series is moved, all its dates go along, also those that were logged before. So many days around one that was logged
 * there is only one date.
 */
function daysAround(recurrence: string | null): number {
  if (recurrence === 'monthly') return 13
  if (recurrence === 'weekly') return 3
  return 0
}

/** The dates that are over and stand in no entry of the person yet, the latest first. */
export function datesToLog(meetings: LinkedMeeting[], userId: string, now = Date.now()): MeetingDate[] {
  return meetings
    .flatMap(({ id, title, start_time, end_time, timezone, recurrence, is_billable, entries }) => {
      const zone = knownZone(timezone) ?? 'UTC'
      const event = { id, title, start: start_time, end: end_time, timezone: zone, recurrence: recurrence ?? undefined }
      const logged = entries.flatMap((entry) => (entry.user_id === userId ? (entry.calendar_event_day ?? []) : []))
      const isLogged = (day: string) => logged.some((one) => Math.abs(daysBetween(one, day)) <= daysAround(recurrence))
      return expandRecurringEvents([event], new Date(now), new Date(now - oldest))
        .filter(({ end, seriesId }) => Date.parse(end) <= now && (!seriesId || Date.parse(end) > now - oldest))
        .map(({ start, end }) => {
          const day = dateToZonedWallTime(start, zone).date
          return { eventId: id, day, title, start, end, isBillable: is_billable ?? false }
        })
        .filter(({ day }) => !isLogged(day))
    })
    .toSorted((one, other) => Date.parse(other.start) - Date.parse(one.start))
}
