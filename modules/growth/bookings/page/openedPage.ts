import { queryOptions } from '@tanstack/react-query'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import type { Slot } from '~/modules/calendar/services/freeTimes/freeTimesData'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'

/** What can be booked, as visitors see it. */
export type BookingPage = {
  id: string
  name: string
  description: string | null
  duration_minutes: number | null
  price: number | null
  place: 'video' | 'phone' | 'address' | null
  address: string | null
  /** The clock of the address. */
  timezone: string | null
  currency: string
  host: string
  host_picture: string | null
  workspace: WorkspaceSigns & { name: string }
}

/** `page` is where the guest calls it off, `file` is for their calendar, `join` leads into the room. */
export type Booked = Slot & { page?: string; file?: string; join?: string }

export type Guest = { id: string; start: string; name: string; email: string; phone: string; notes: string }

export const pageQuery = (access: LinkAccess) =>
  queryOptions({
    queryKey: ['booking-page', access],
    queryFn: () => callAsVisitor<BookingPage>('/functions/v1/public-booking', { ...access, action: 'view' }),
    retry: false,
  })

export const book = (access: LinkAccess, guest: Guest) =>
  callAsVisitor<Booked>('/functions/v1/public-booking', {
    ...access,
    ...guest,
    action: 'book',
    timezone: browserZone(),
    notes: guest.notes.trim() || null,
  })
