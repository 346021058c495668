import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type Meeting = {
  id: string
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
        .select('id, title, status, scheduled_at, created_at, people:video_meeting_participants(user_id)')
        .eq('workspace_id', workspaceId)
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      if (!data) return null
      const { title, status } = data
      const people = data.people.flatMap(({ user_id }) => user_id ?? [])
      return { id: data.id, title, status, start: new Date(data.scheduled_at ?? data.created_at), people }
    },
    enabled: workspaceId !== '',
  })
}

/** The next meetings that the workspace has planned. */
export function nextMeetingsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['meeting', workspaceId, 'next'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('meetings')
        .select('id, title, start_time')
        .eq('workspace_id', workspaceId)
        .eq('status', 'scheduled')
        .gt('start_time', new Date().toISOString())
        .order('start_time')
        .limit(5)
        .abortSignal(signal)
        .throwOnError()
      return data.flatMap(({ start_time, ...meeting }) =>
        start_time ? { ...meeting, start: new Date(start_time) } : [],
      )
    },
    enabled: workspaceId !== '',
  })
}
