import { queryOptions } from '@tanstack/react-query'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { addDays } from '~/shared/ui/days'

/** What can be booked, as visitors see it. */
export type BookingPage = {
  id: string
  name: string
  description: string | null
  duration_minutes: number | null
  price: number | null
  place: 'video' | 'phone' | 'address' | null
  address: string | null
  currency: string
  host: string
  host_picture: string | null
  workspace: WorkspaceSigns & { name: string }
}

export type Slot = { start: string; end: string }

/** `page` is where the guest calls it off, `file` is for their calendar, `join` leads into the room. */
export type Booked = Slot & { page?: string; file?: string; join?: string }

export type Guest = { id: string; start: string; name: string; email: string; phone: string; notes: string }

export const pageQuery = (access: LinkAccess) =>
  queryOptions({
    queryKey: ['booking-page', access],
    queryFn: () => callAsVisitor<BookingPage>('/functions/v1/public-booking', { ...access, action: 'view' }),
    retry: false,
  })

const askTimes = async (bookingTypeId: string, date: string, until?: string) =>
  callAsVisitor<{ slots: Slot[]; days: string[] }>('/functions/v1/booking-availability', {
    bookingTypeId,
    date,
    until,
    timezone: browserZone(),
  })

/** The free times of a day, by the visitor's own clock. */
export const slotsQuery = (bookingTypeId: string, date: string) =>
  queryOptions({
    queryKey: ['booking-day', bookingTypeId, date],
    queryFn: async () => (await askTimes(bookingTypeId, date)).slots,
    staleTime: 30_000,
  })

/** The first day from one on that has a free time, so that nobody has to look for it. */
export const firstDayQuery = (bookingTypeId: string, from: string) =>
  queryOptions({
    queryKey: ['booking-first-day', bookingTypeId, from],
    queryFn: async () => (await askTimes(bookingTypeId, from, addDays(from, 27))).days[0] ?? null,
    staleTime: Infinity,
  })

/** The days on which a time is free, of all that the calendar shows with a month. */
export const freeDaysQuery = (bookingTypeId: string, month: string) =>
  queryOptions({
    queryKey: ['booking-days', bookingTypeId, month],
    queryFn: async () => (await askTimes(bookingTypeId, addDays(`${month}-01`, -6), addDays(`${month}-01`, 37))).days,
    staleTime: 60_000,
  })

export const book = (access: LinkAccess, guest: Guest) =>
  callAsVisitor<Booked>('/functions/v1/public-booking', {
    ...access,
    ...guest,
    action: 'book',
    timezone: browserZone(),
    notes: guest.notes.trim() || null,
  })
