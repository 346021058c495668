/*
 * Brings the meetings of the workspace and of Google Calendar into one shape and one list, and
 * saves what the person wants recorded. The query holds the list together with the rest of the
 * server's answer. Both mutations first write the new choice into that cached answer, so the
 * switch moves at once, then save it, and finally fetch again. That last step also puts back the
 * true state when saving failed.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type CalendarMeeting, toCalendarMeeting } from '~/packages/core/meetings/calendarMeeting'
import type { AutoRecordKind } from '~/packages/core/meetings/noteTakers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'

export type ComingMeeting = CalendarMeeting & {
  isRecorded: boolean
  /** Planned by the person, who alone says whether a room of ours records. */
  isOwn?: boolean
}

/** The next meetings of all calendars, by time, and whether a note-taker can join them. */
export function useComingMeetings() {
  const { t } = useTranslation('notes')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const queryKey = ['notetaker-meetings', workspaceId, userId]
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const answer = await callFunction('notetaker-meetings', { workspace_id: workspaceId })
      // The id joins event and start, so two occurrences of one event stay apart in the list. The
      // bare event id is kept as calId, which is what marking a meeting sends.
      const own = answer.meetings.map(({ eventId, title, start, end, url, isRecorded, isOwn }): ComingMeeting => ({
        id: `zorvex-${eventId}-${start}`,
        calId: eventId,
        title,
        start: new Date(start),
        end: new Date(end),
        url,
        isAllDay: false,
        source: 'zorvex',
        isRecorded,
        isOwn,
      }))
      // The Google part may be missing from the answer and then counts as empty.
      const google = (answer.google ?? []).map(({ event, isRecorded }): ComingMeeting => ({
        ...toCalendarMeeting(event),
        isRecorded,
      }))
      // Google entries that last all day or have no link are dropped, as there is nothing to join.
      // Own meetings are all kept.
      const meetings = [...own, ...google.filter(({ isAllDay, url }) => !isAllDay && url)]
      // Sorted after joining and cut last, so the limit takes the earliest of both sources: 6 own
      // and 5 from Google make 11, of which the first 8 remain.
      return { ...answer, meetings: meetings.toSorted((a, b) => a.start.getTime() - b.start.getTime()).slice(0, 8) }
    },
    enabled: workspaceId !== '' && userId !== '',
  })
  // The promise is returned, so a mutation counts as pending until the list has been fetched
  // again.
  const refresh = () => queryClient.invalidateQueries({ queryKey })
  const marking = useMutation({
    mutationFn: async ({ calId, source, start, url, title, isOn }: ComingMeeting & { isOn: boolean }) => {
      await backendClient
        .rpc('mark_meeting', {
          p_workspace_id: workspaceId,
          p_start: start.toISOString(),
          p_is_on: isOn,
          p_url: url ?? '',
          p_title: title,
          ...(source === 'google' ? { p_google_event_id: calId } : { p_event_id: calId }),
        })
        .throwOnError()
    },
    // Changes the one entry with this id and copies the rest. Without a cached answer nothing is
    // written.
    onMutate: ({ id, isOn }) =>
      queryClient.setQueryData<typeof query.data>(
        queryKey,
        (found) =>
          found && {
            ...found,
            meetings: found.meetings.map((one) => (one.id === id ? { ...one, isRecorded: isOn } : one)),
          },
      ),
    onSettled: refresh,
    meta: { failureTitle: t('coming.notMarked', 'This could not be changed') },
  })
  const choosing = useMutation({
    // Sends the user id and this one column, so other settings in the same row, such as the
    // default template, keep their values.
    mutationFn: async (auto_record: AutoRecordKind[]) => {
      await backendClient
        .from('notetaker_user_settings')
        .upsert({ user_id: userId, auto_record }, { onConflict: 'user_id' })
        .throwOnError()
    },
    onMutate: (kinds) => queryClient.setQueryData<typeof query.data>(queryKey, (found) => found && { ...found, kinds }),
    onSettled: refresh,
    meta: { failureTitle: t('settingsFailed', 'The settings could not be saved') },
  })
  return { query, mark: marking.mutate, choose: choosing.mutate }
}
