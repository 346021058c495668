import { infiniteQueryOptions, queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { type EventBoard, type EventPoll, newEventCode } from '~/packages/core/events/socialEvents'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database, Json } from '~/packages/db/database.types'
import { errorMessageOf } from '~/packages/db/backendError'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { queryInBatches } from '~/packages/db/queryInBatches'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { SocialEvent } from './events'

type Tables = Database['public']['Tables']
type Row = Tables['social_events']['Row']

const columns =
  'id, code, name, event_type, flow, status, description, event_date, ended_at, features, settings, slideshow_config, created_at'

/** The rules of the table say what its columns hold. */
const asEvent = (row: object) => row as unknown as SocialEvent

export type ListedEvent = SocialEvent & { photos: { count: number }[] }

export const eventsQuery = (workspaceId: string) => ({
  ...backendQuery(['social-events', workspaceId], () =>
    backendClient
      .from('social_events')
      .select(`${columns}, photos:social_event_photos(count)`)
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .limit(200),
  ),
  select: (rows: object[]) => rows as unknown as ListedEvent[],
})

/** By its code, as the address of its page names it, or by its id. Null where there is none, or none for this person. */
export const eventQuery = (by: 'code' | 'id', value: string) => ({
  ...backendQuery(['social-events', by, value], () =>
    backendClient.from('social_events').select(columns).eq(by, value).limit(1),
  ),
  select: ([row]: object[]) => (row ? asEvent(row) : null),
})

/** What guests see of an event, and the polls that are over. */
export type TeamBoard = EventBoard & { polls: EventPoll[] }

export const boardQuery = (eventId: string) => ({
  ...backendQuery(['social-event-board', eventId], () =>
    backendClient.rpc('social_event_board', { p_event_id: eventId }),
  ),
  select: (board: Json) => board as unknown as TeamBoard | null,
})

/** As many come at once. */
const photosOnPage = 100

async function readPhotos(eventId: string, status: string, from: number, signal: AbortSignal) {
  const found = backendClient
    .from('social_event_photos')
    .select('id, kind, url, small_url, width, height, caption, author_name, created_at, is_testimonial')
    .eq('event_id', eventId)
    .eq('status', status)
    .order('created_at', { ascending: false })
    .order('id', { ascending: false })
  return (
    await found
      .range(from, from + photosOnPage - 1)
      .abortSignal(signal)
      .throwOnError()
  ).data
}

/** What guests have added, the newest first; or only what still waits to be looked at. */
export const photosQuery = (eventId: string, status: 'shown' | 'waiting') =>
  infiniteQueryOptions({
    queryKey: ['social-event-photos', eventId, status],
    queryFn: ({ pageParam, signal }) => readPhotos(eventId, status, pageParam, signal),
    initialPageParam: 0,
    getNextPageParam: (last, pages) => (last.length === photosOnPage ? pages.length * photosOnPage : undefined),
    // One that came meanwhile pushes the last one of a page to the next.
    select: ({ pages }) => [...new Map(pages.flat().map((photo) => [photo.id, photo])).values()],
  })

type Paged = { hasNextPage: boolean; isFetchingNextPage: boolean; fetchNextPage: () => Promise<unknown> }

/** Reads on where somebody has come to the end of a list. */
export const nextPage = async ({ hasNextPage, isFetchingNextPage, fetchNextPage }: Paged): Promise<void> => {
  if (hasNextPage && !isFetchingNextPage) await fetchNextPage()
}

/** How many photos and words of guests somebody still has to look at. */
export const waitingQuery = (eventId: string) =>
  queryOptions({
    queryKey: ['social-event-board', eventId, 'waiting'],
    queryFn: async () => {
      const exact = { count: 'exact', head: true } as const
      const found = await Promise.all([
        backendClient
          .from('social_event_photos')
          .select('id', exact)
          .eq('event_id', eventId)
          .eq('status', 'waiting')
          .throwOnError(),
        backendClient
          .from('social_event_entries')
          .select('id', exact)
          .eq('event_id', eventId)
          .eq('status', 'waiting')
          .throwOnError(),
      ])
      return found.reduce((sum, { count }) => sum + (count ?? 0), 0)
    },
  })

export type HostPhoto = Pick<
  Tables['social_event_photos']['Row'],
  'id' | 'kind' | 'url' | 'small_url' | 'width' | 'height' | 'caption' | 'author_name' | 'created_at' | 'is_testimonial'
>

export const waitingWordsQuery = (eventId: string) =>
  backendQuery(['social-event-entries', eventId, 'waiting'], () =>
    backendClient
      .from('social_event_entries')
      .select('id, kind, text, author_name, created_at')
      .eq('event_id', eventId)
      .eq('status', 'waiting')
      .order('created_at', { ascending: false })
      .limit(500),
  )

export const guestsQuery = (eventId: string) =>
  queryOptions({
    queryKey: ['social-event-entries', eventId, 'guest'],
    queryFn: ({ signal }) =>
      fetchAllRows(() =>
        backendClient
          .from('social_event_entries')
          .select('id, author_name, email, created_at')
          .eq('event_id', eventId)
          .eq('kind', 'guest')
          .order('created_at')
          .order('id')
          .abortSignal(signal),
      ),
  })

export type NewEvent = Pick<
  SocialEvent,
  'name' | 'event_type' | 'flow' | 'features' | 'description' | 'event_date' | 'settings'
>
export type ChangedEvent = Partial<Omit<SocialEvent, 'id' | 'code' | 'created_at' | 'flow'>>

const lists = ['social-events', 'social-event-board', 'social-event-photos', 'social-event-entries']

/** Makes, changes and ends events, and says so. */
export function useEventChanges() {
  const { t } = useTranslation('social')
  const queryClient = useQueryClient()
  const onSettled = () => Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const failedToSave = t('failedToSave', 'Failed to save')

  const create = useMutation({
    mutationFn: async ({ workspaceId, ...event }: NewEvent & { workspaceId: string }) => {
      const row = { ...event, workspace_id: workspaceId, code: newEventCode() } as Tables['social_events']['Insert']
      return (await backendClient.from('social_events').insert(row).select('code').single().throwOnError()).data
    },
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('createEvent.failedToCreate', 'Failed to create event: {{message}}', {
          message: errorMessageOf(error),
        }),
      }),
    onSettled,
    meta: { tellsFailure: true },
  })
  const save = useMutation({
    mutationFn: ({ id, ...changes }: ChangedEvent & { id: string }) =>
      changeRow('social_events', id, changes as Partial<Row>),
    onSettled,
    meta: { failureTitle: failedToSave },
  })
  const remove = useMutation({
    mutationFn: ({ id }: { id: string }) => deleteRow('social_events', id),
    onSuccess: () => showToast({ title: t('events.eventDeleted', 'Event deleted') }),
    onSettled,
    meta: { failureTitle: t('failedToDeleteEvent', 'Failed to delete event') },
  })

  return {
    create,
    save,
    remove,
    async end({ id, name }: { id: string; name: string }): Promise<void> {
      const isAgreed = await askToConfirm({
        title: t('endEventConfirm', 'End "{{name}}"? Guests will no longer be able to add content.', { name }),
        text: t('endKeeps', 'They can still look at everything that is there.'),
        action: t('endEvent', 'End event'),
        danger: false,
      })
      if (!isAgreed) return
      await save.mutateAsync({ id, status: 'ended', ended_at: new Date().toISOString() })
      showToast({ title: t('eventEnded', 'Event ended') })
    },
    async askToDelete({ id, name }: { id: string; name: string }): Promise<boolean> {
      const isAgreed = await askToConfirm({
        title: t('dashboard.deleteConfirm', 'Delete "{{eventName}}"? This cannot be undone.', { eventName: name }),
        text: t('deleteTakes', 'All photos and words of its guests go with it.'),
        action: t('delete', 'Delete'),
      })
      if (isAgreed) await remove.mutateAsync({ id })
      return isAgreed
    },
  }
}

/** Lets through what guests have added, takes it away, and asks them something. */
export function useModeration(eventId: string) {
  const { t } = useTranslation('social')
  const queryClient = useQueryClient()
  const onSettled = () => Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const meta = { failureTitle: t('failedToSave', 'Failed to save') }
  type Kind = 'social_event_photos' | 'social_event_entries'
  return {
    show: useMutation({
      mutationFn: async ({ table, ids }: { table: Kind; ids: string[] }) => {
        const shown = { status: 'shown' }
        const { data } = await queryInBatches(ids, (some) =>
          table === 'social_event_photos'
            ? backendClient.from('social_event_photos').update(shown).in('id', some).select('id')
            : backendClient.from('social_event_entries').update(shown).in('id', some).select('id'),
        )
        requireChanged(data)
      },
      onSettled,
      meta,
    }),
    remove: useMutation({
      mutationFn: ({ table, id }: { table: Kind; id: string }) => deleteRow(table, id),
      onSettled,
      meta,
    }),
    answer: useMutation({
      mutationFn: ({ id, isAnswered }: { id: string; isAnswered: boolean }) =>
        changeRow('social_event_entries', id, { status: isAnswered ? 'done' : 'shown' }),
      onSettled,
      meta,
    }),
    ask: useMutation({
      mutationFn: async ({ id, text, options }: { id: string; text: string; options: string[] }) => {
        const poll = { id, event_id: eventId, kind: 'poll', text, options } as Tables['social_event_entries']['Insert']
        await backendClient.from('social_event_entries').insert(poll).throwOnError()
      },
      onSettled,
      meta,
    }),
    newPair: useMutation({
      mutationFn: async () => {
        await backendClient.rpc('new_event_pair', { p_event_id: eventId }).throwOnError()
      },
      onSettled,
      meta,
    }),
  }
}
