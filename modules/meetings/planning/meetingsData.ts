import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { spanOf, type MeetingPlan } from './meetings'

export type Meeting = {
  id: string
  title: string
  status: string | null
  hostId: string | null
  start: Date
  /** Known to those who are asked, with the place. */
  end: Date | undefined
  people: string[]
  location: string | null
  link: string | null
}

/** Null for one that is gone, or of another workspace. */
export function meetingQuery(workspaceId: string, id: string) {
  return queryOptions({
    queryKey: ['meeting', workspaceId, id],
    queryFn: async ({ signal }): Promise<Meeting | null> => {
      const { data } = await backendClient
        .from('meetings')
        .select(
          'id, title, status, host_id, scheduled_at, created_at, people:video_meeting_participants(user_id), events:mail_calendar_events(end_time, location, meeting_link)',
        )
        .eq('workspace_id', workspaceId)
        .eq('id', id)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      if (!data) return null
      const [event] = data.events
      return {
        id: data.id,
        title: data.title,
        status: data.status,
        hostId: data.host_id,
        start: new Date(data.scheduled_at ?? data.created_at),
        end: event && new Date(event.end_time),
        people: data.people.flatMap(({ user_id }) => user_id ?? []),
        location: event?.location ?? null,
        link: event?.meeting_link ?? null,
      }
    },
    enabled: workspaceId !== '',
  })
}

/** What the person hosts or is asked to, from a moment on. */
export function comingMeetingsQuery(workspaceId: string, from: Date) {
  return queryOptions({
    queryKey: ['meeting', workspaceId, 'coming', from],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('mail_calendar_events')
        .select('id: meeting_id, title, start_time')
        .eq('workspace_id', workspaceId)
        .not('meeting_id', 'is', null)
        .gte('start_time', from.toISOString())
        .order('start_time')
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ id, title, start_time }) => ({ id: id ?? '', title, start: new Date(start_time) }))
    },
    enabled: workspaceId !== '',
  })
}

const isCall = (place: string) => /^https?:\/\/\S+$/i.test(place)

/** Repeated with the same id it changes nothing, so a lost answer may be asked for again. */
export async function saveMeeting(workspaceId: string, id: string, plan: MeetingPlan): Promise<void> {
  const span = spanOf(plan)
  if (!span) throw new Error('The meeting has no time')
  const place = plan.place.trim()
  const meeting = {
    p_id: id,
    p_workspace_id: workspaceId,
    p_title: plan.title,
    p_start: span.start.toISOString(),
    p_end: span.end.toISOString(),
    p_timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    p_people: plan.people,
    ...(place && (isCall(place) ? { p_link: place } : { p_location: place })),
  }
  await backendClient.rpc('save_meeting', meeting).throwOnError()
}

export async function cancelMeeting(id: string): Promise<void> {
  await backendClient.rpc('cancel_meeting', { p_id: id }).throwOnError()
}
