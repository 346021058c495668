import { keepPreviousData, queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshFreeTimes } from '~/modules/calendar/services/freeTimes/freeTimesData'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { wholeName } from '~/packages/core/people/wholeName'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { rememberShown } from '~/packages/db/shownTables'
import type { Database } from '~/packages/db/database.types'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'

export type BookingType = Database['public']['Tables']['hub_booking_types']['Row']

async function readUpcoming(workspaceId: string, count: number, signal: AbortSignal) {
  const found = backendClient
    .from('hub_bookings')
    .select('*, booking_type:hub_booking_types(*), contact:hub_contacts(id, first_name, last_name, avatar_url)')
  const { data } = await rememberShown(['bookings'], found)
    .eq('workspace_id', workspaceId)
    .gte('start_time', new Date().toISOString())
    .order('start_time')
    .limit(count)
    .abortSignal(signal)
    .throwOnError()
  return data
}

export type Booking = Awaited<ReturnType<typeof readUpcoming>>[number]

export const guestOf = ({ contact, guest_name }: Booking) => wholeName(contact ?? {}) || (guest_name ?? '—')

export const upcomingQuery = (workspaceId: string, count: number) =>
  queryOptions({
    queryKey: ['bookings', workspaceId, 'upcoming', count],
    queryFn: ({ signal }) => readUpcoming(workspaceId, count, signal),
    enabled: workspaceId !== '',
    placeholderData: keepPreviousData,
  })

/** What is booked from now on, with what and by whom; the next ones first. */
export const useUpcomingBookings = (count = 20) => useQuery(upcomingQuery(useWorkspaceId(), count))

const typesQuery = (workspaceId: string) =>
  backendQuery<BookingType[]>(['booking-types', workspaceId], () =>
    backendClient.from('hub_booking_types').select().eq('workspace_id', workspaceId).order('name'),
  )

/** All that can be booked in the workspace. */
export const useBookingTypes = () => useQuery(typesQuery(useWorkspaceId()))

export type BookingTypeForm = {
  name: string
  description: string | null
  duration_minutes: number
  price: number | null
  color: string | null
  buffer_before: number
  buffer_after: number
  is_active: boolean
  assigned_to: string
  is_default: boolean
  place: string | null
  address: string | null
  works_on_holidays: boolean
  /** The shop whose hours hold. A new type takes the only one until somebody chooses. */
  venue_id?: string | null
  opening_hours: BookingType['opening_hours']
}
/** With the changes of one that is there already: what a colleague has written meanwhile stays. */
type SavedType = { id: string; form: BookingTypeForm; changes?: Partial<BookingTypeForm> }

export function useBookingChanges() {
  const { t } = useTranslation('bookings')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const refreshTables = useTableRefresh()
  const refresh = () =>
    Promise.all([
      refreshTables('calendar_events'),
      ...['bookings', 'booking-types'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })),
    ])
  /** Its address is made by the database, and stays when the name changes. */
  const saveBookingType = useMutation({
    mutationFn: async ({ id, form, changes }: SavedType) => {
      if (changes) return changeRow('hub_booking_types', id, changes)
      const added = backendClient.from('hub_booking_types').upsert({ ...form, id, workspace_id: workspaceId })
      requireChanged((await added.select('id').throwOnError()).data)
    },
    onSettled: refresh,
    meta: { failureTitle: t('types.notSaved', 'The booking type could not be saved') },
  })
  const removeBookingType = useMutation({
    mutationFn: (id: string) => deleteRow('hub_booking_types', id),
    onSettled: refresh,
    meta: { failureTitle: t('types.notDeleted', 'The booking type could not be deleted') },
  })
  const cancel = useMutation({
    mutationFn: async (id: string) => {
      await backendClient.rpc('cancel_booking', { p_id: id }).throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('notCancelled', 'The booking could not be cancelled') },
  })
  const move = useMutation({
    mutationFn: async ({ id, start, wish }: { id: string; start: string; wish: string | null }) => {
      await backendClient.rpc('move_booking', { p_id: id, p_start: start, p_wish: wish ?? undefined }).throwOnError()
    },
    onSettled: () => Promise.all([refresh(), refreshFreeTimes(queryClient)]),
    meta: { failureTitle: t('notMoved', 'The booking could not be moved') },
  })
  const keepTime = useMutation({
    mutationFn: async (id: string) => {
      await backendClient.rpc('keep_booking_time', { p_id: id }).throwOnError()
    },
    onSettled: refresh,
    meta: { failureTitle: t('timeNotKept', 'The time could not be kept') },
  })
  return { saveBookingType, removeBookingType, cancel, move, keepTime, userId }
}
