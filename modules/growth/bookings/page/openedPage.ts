import { queryOptions } from '@tanstack/react-query'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { addDays, dayOf } from '~/shared/ui/days'

/** What can be booked, as visitors see it. */
export type BookingPage = {
  id: string
  name: string
  description: string | null
  duration_minutes: number | null
  price: number | null
  currency: string
  host: string
  host_picture: string | null
  workspace: WorkspaceSigns & { name: string }
  color: string | null
}

export type Slot = { start: string; end: string }

/** `page` is where the guest calls it off. */
export type Booked = Slot & { page?: string }

export type Guest = { id: string; start: string; name: string; email: string; notes: string }

export const pageQuery = (access: LinkAccess) =>
  queryOptions({
    queryKey: ['booking-page', access],
    queryFn: () => callAsVisitor<BookingPage>('/functions/v1/public-booking', { ...access, action: 'view' }),
    retry: false,
  })

const askSlots = async (bookingTypeId: string, date: string) => {
  const asked = { bookingTypeId, date, timezone: browserZone() }
  return (await callAsVisitor<{ slots: Slot[] }>('/functions/v1/booking-availability', asked)).slots
}

/** The free times of a day, by the visitor's own clock. */
export const slotsQuery = (bookingTypeId: string, date: string) =>
  queryOptions({
    queryKey: ['booking-day', bookingTypeId, date],
    queryFn: () => askSlots(bookingTypeId, date),
    staleTime: 30_000,
  })

const mostDays = 28

/** The first day on which a time is free, so that nobody has to look for it. */
export const firstDayQuery = (bookingTypeId: string) =>
  queryOptions({
    queryKey: ['booking-first-day', bookingTypeId],
    queryFn: async ({ client }) => {
      const today = dayOf(new Date())
      for (let after = 0; after < mostDays; after++) {
        const day = addDays(today, after)
        // oxlint-disable-next-line no-await-in-loop -- one of the first days is free most often
        if ((await client.fetchQuery(slotsQuery(bookingTypeId, day))).length > 0) return day
      }
      return null
    },
    staleTime: Infinity,
  })

export const book = (access: LinkAccess, guest: Guest) =>
  callAsVisitor<Booked>('/functions/v1/public-booking', {
    ...access,
    ...guest,
    action: 'book',
    timezone: browserZone(),
    notes: guest.notes.trim() || null,
  })
