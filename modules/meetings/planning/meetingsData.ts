import { queryOptions } from '@tanstack/react-query'
import { fetchSeriesDates } from '~/modules/calendar/services/fetchSeriesDates'
import { backendClient } from '~/packages/db/backendClient'

export type Meeting = {
  id: string
  code: string
  title: string
  status: string | null
  start: Date
  people: string[]
}

/** Null for one that is gone, or of another workspace. */
export function meetingQuery(workspaceId: string, id: string) {
  return queryOptions({
    queryKey: ['meeting', workspaceId, id],
    queryFn: async ({ signal }): Promise<Meeting | null> => {
      const { data } = await backendClient
        .from('meetings')
        .select('id, title, meeting_code, status, scheduled_at, created_at, people:video_meeting_participants(user_id)')
        .eq('workspace_id', workspaceId)
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      if (!data) return null
      const { title, status } = data
      const people = data.people.flatMap(({ user_id }) => user_id ?? [])
      return {
        id: data.id,
        code: data.meeting_code ?? '',
        title,
        status,
        start: new Date(data.scheduled_at ?? data.created_at),
        people,
      }
    },
    enabled: workspaceId !== '',
  })
}

/** The next meetings of the person, each series once. */
export function nextMeetingsQuery(workspaceId: string, userId: string) {
  return queryOptions({
    queryKey: ['meeting', workspaceId, 'next', userId],
    queryFn: async ({ signal }) => {
      const from = new Date()
      const until = new Date(from.getTime() + 31 * 86_400_000)
      const standing = fetchSeriesDates({ workspaceId, userId, from, until, onlyMeetings: true }, signal)
      const { data } = await backendClient
        .from('meetings')
        .select('id, title, start_time, mine:video_meeting_participants(user_id)')
        .eq('workspace_id', workspaceId)
        .eq('mine.user_id', userId)
        .or(`host_id.eq.${userId},mine.not.is.null`)
        .eq('status', 'scheduled')
        .gt('start_time', from.toISOString())
        .order('start_time')
        .limit(5)
        .abortSignal(signal)
        .throwOnError()
      const planned = data.map(({ id, title, start_time }) => ({ id, title, start: new Date(start_time ?? 0) }))
      const series = (await standing).map(({ meetingId = '', title, start }) => ({
        id: meetingId,
        title,
        start: new Date(start),
      }))
      const all = [...planned, ...series].toSorted((a, b) => a.start.getTime() - b.start.getTime())
      return all.filter(({ id }, place) => all.findIndex((one) => one.id === id) === place).slice(0, 5)
    },
    enabled: workspaceId !== '',
  })
}
