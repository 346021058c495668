/*
 * Reads and changes the items agreed in meetings, through TanStack Query and the database. Two
 * queries read them, one for a single meeting and one for a whole workspace, where rows are
 * gathered into meetings. The mutations write through database functions and then mark these
 * lists, and those of the note-taker, as stale, so the new state comes from the server and not
 * from a local guess.
 */
import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'

export type MeetingPromise = StoredActionItem & {
  /** In which it stands, once there is one. */ recordingId: string | null
}

/** What was written down as agreed in a meeting, the last time that it was held, with what its recording holds. */
export const meetingPromisesQuery = (meetingId: string) =>
  queryOptions({
    queryKey: ['meeting-promises', meetingId],
    queryFn: async ({ signal }): Promise<MeetingPromise[]> => {
      const { data } = await backendClient
        .rpc('promises_of_meeting', { p_meeting_id: meetingId })
        .abortSignal(signal)
        .throwOnError()
      return data.map(({ recording_id, item }) => ({ ...(item as StoredActionItem), recordingId: recording_id }))
    },
    enabled: meetingId !== '',
  })

/**
 * One meeting at one time: a meeting that was held twice gives two of these, with the same id and
 * different keys.
 */
type NotedMeeting = { key: string; heldAt: string; id: string; title: string; items: StoredActionItem[] }

/** The same of meetings that nobody recorded, by meeting and by the time at which it was held. */
export const notedPromisesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['noted-promises', workspaceId],
    queryFn: async ({ signal }): Promise<NotedMeeting[]> => {
      // Newest meetings come first, and within one the items in the order in which they were
      // written. The limit counts items, not meetings.
      const { data } = await backendClient
        .from('meeting_promises')
        .select('held_at, item, meeting:meetings!inner(id, title)')
        .eq('workspace_id', workspaceId)
        .order('held_at', { ascending: false })
        .order('created_at')
        .limit(500)
        .abortSignal(signal)
        .throwOnError()
      const meetings = new Map<string, NotedMeeting>()
      for (const { held_at: heldAt, item, meeting } of data) {
        // Rows (m1, t2, a), (m1, t2, b) and (m1, t1, c) become two entries, 'm1 t2' with a and b,
        // then 'm1 t1' with c. A Map keeps the order of insertion, so the order of the query
        // survives.
        const key = `${meeting.id} ${heldAt}`
        const known = meetings.get(key) ?? { key, heldAt, ...meeting, items: [] }
        known.items.push(item as StoredActionItem)
        meetings.set(key, known)
      }
      return [...meetings.values()]
    },
    enabled: workspaceId !== '',
  })

type Change = { item: string; changes: Partial<StoredActionItem> | null; heldAt?: string }

/** Writes down and changes what was agreed in a meeting. Without changes an item is taken out. */
export function useMeetingPromises(meetingId: string) {
  const { t } = useTranslation('meeting')
  const queryClient = useQueryClient()
  // A key of one name matches every query that begins with it, so all meetings and workspaces are
  // covered. As onSettled returns this promise, a mutation stays pending until the refetching is
  // over, also after a failure.
  const refresh = () =>
    Promise.all(
      ['meeting-promises', 'noted-promises', 'notetaker-promises', 'notetaker-recording'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )
  const note = useMutation({
    mutationFn: async (item: StoredActionItem) => {
      await backendClient
        .rpc('note_promise', { p_meeting_id: meetingId, p_item: item as unknown as Json })
        .throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('meetingAI.notNoted', 'This could not be written down') },
  })
  const change = useMutation({
    mutationFn: async ({ item, changes, heldAt }: Change) => {
      // Null changes leave p_changes out altogether, which is how an item is taken out. An empty
      // object would still be sent as a change.
      await backendClient
        .rpc('change_promise', {
          p_meeting_id: meetingId,
          p_item: item,
          ...(changes && { p_changes: changes as Json }),
          ...(heldAt && { p_held_at: heldAt }),
        })
        .throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('meetingAI.notChanged', 'This could not be changed') },
  })
  return { note, change }
}
