import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { CardMeeting } from './cardMeeting'

/** Null for one that is gone, or of another workspace. */
export const meetingCardQuery = (code: string) =>
  queryOptions({
    queryKey: ['meeting-card', code],
    queryFn: async ({ signal }): Promise<CardMeeting | null> => {
      const { data } = await backendClient
        .from('meetings')
        .select(
          `title, status, scheduled_at, started_at, ended_at, ended_by,
           visitors:video_meeting_participants(id, display_name, user_id, joined_at, left_at)`,
        )
        .eq('meeting_code', code)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return (
        data && {
          title: data.title,
          status: data.status,
          scheduledAt: data.scheduled_at,
          startedAt: data.started_at,
          endedAt: data.ended_at,
          isClosed: data.ended_by !== null,
          visitors: data.visitors.map((one) => ({
            id: one.id,
            name: one.display_name ?? '',
            userId: one.user_id,
            joinedAt: one.joined_at,
            leftAt: one.left_at,
          })),
        }
      )
    },
  })
