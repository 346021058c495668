import { queryOptions, useQuery } from '@tanstack/react-query'
import { fetchSeriesDates } from '~/modules/calendar/services/fetchSeriesDates'
import { backendClient } from '~/packages/db/backendClient'
import {
  type MeetingListItem,
  type MeetingSummary,
  sortMeetingList,
  toMeetingListItems,
  toMeetingSummary,
} from './meetingList'

export type ListedMeeting = MeetingListItem & Pick<MeetingSummary, 'format' | 'watchPath' | 'livestreamStatus'>

const month = 31 * 86_400_000

/** All meetings of the person in a workspace. A series stands there by its next date. */
export const meetingListQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['my-meetings', workspaceId, userId],
    queryFn: async ({ signal }): Promise<ListedMeeting[]> => {
      const from = new Date()
      const until = new Date(from.getTime() + month)
      const dates = fetchSeriesDates({ workspaceId, userId, from, until, onlyMeetings: true }, signal)
      const { data } = await backendClient
        .rpc('list_my_meetings', { p_workspace_id: workspaceId })
        .abortSignal(signal)
        .throwOnError()
      const next = new Map((await dates).toReversed().map(({ meetingId, start }) => [meetingId, start]))
      const items = toMeetingListItems(data.map((meeting) => ({ meeting, role: meeting.role })))
      const known = new Map(data.map((meeting) => [meeting.id, meeting]))
      return sortMeetingList(
        items.map((item) => {
          // Whoever ended one of a series for all finds its next date a little later, when the room opens again.
          const isNow = item.meetingStatus === 'live' || known.get(item.meetingId)?.is_closed
          const start = isNow ? undefined : next.get(item.meetingId)
          return start ? { ...item, scheduledAt: start, meetingStatus: 'scheduled' } : item
        }),
      ).map((item) => {
        const meeting = known.get(item.meetingId)!
        const { format, watchPath, livestreamStatus } = toMeetingSummary(meeting)
        return { ...item, liveParticipantCount: meeting.live_participant_count, format, watchPath, livestreamStatus }
      })
    },
    enabled: workspaceId !== '' && userId !== '',
  })

/** Who took part at some time or else the last one, guests too. Whoever never came, or was removed, did not. */
export function useMeetingAttendees(meetingId: string, time?: { since: string; until: string }) {
  return useQuery({
    queryKey: ['meeting-attendees', meetingId, time?.since],
    queryFn: async ({ signal }) => {
      const asked = backendClient.rpc('meeting_attendees', {
        p_meeting_id: meetingId,
        ...(time && { p_since: time.since, p_until: time.until }),
      })
      const { data } = await asked.abortSignal(signal).throwOnError()
      return data.map(({ user_id, name }, index) => ({ id: user_id ?? `guest ${index}`, name: name ?? '' }))
    },
    enabled: meetingId !== '',
    staleTime: 60_000,
  })
}

/** The conversation in which a meeting was begun. */
export const meetingConversationQuery = (meetingId: string) =>
  queryOptions({
    queryKey: ['meeting-conversation', meetingId],
    queryFn: async ({ signal }) => {
      const meeting = backendClient.from('meetings').select('channel:settings->>channelId').eq('id', meetingId)
      return (await meeting.abortSignal(signal).maybeSingle().throwOnError()).data?.channel ?? null
    },
    enabled: meetingId !== '',
  })
