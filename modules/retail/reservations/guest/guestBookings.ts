import { queryOptions } from '@tanstack/react-query'
import type { VenueLook } from '~/modules/retail/services/guests/GuestFrame'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'

const ask = <Answer>(body: object) => callAsVisitor<Answer>('/functions/v1/book-table', body)

export type FreeTimes = {
  venue: VenueLook & { slug: string; zone: string; opening_hours: unknown }
  date: string
  times: string[]
}

/** When a table for so many is free on a day. Without one, on the next that has a time. `key` is that of a booking that the guest has. */
export const tableTimesQuery = (slug: string, date: string | null, party: number, key: string | null = null) =>
  queryOptions({
    queryKey: ['guest-tables', slug, date, party, key],
    queryFn: () => ask<FreeTimes>({ slug, action: 'times', date, party, key }),
    staleTime: 30_000,
    placeholderData: (before) => before,
    retry: false,
  })

export type TableWish = {
  id: string
  date: string
  time: string
  party: number
  name: string
  phone: string
  notes: string
}

/** The way back to the booking, or the times that are left after somebody was faster. */
export const bookTable = (slug: string, wish: TableWish) =>
  ask<{ key?: string; taken?: true; isLimit?: true; date?: string; times?: string[] }>({
    slug,
    action: 'book',
    ...wish,
  })

export type BookedTable = { name: string; date: string; time: string; party: number; status: string }

export const bookedTableQuery = (slug: string, key: string) =>
  queryOptions({
    queryKey: ['guest-booking', slug, key],
    queryFn: async () => (await ask<{ booked: BookedTable }>({ slug, action: 'see', key })).booked,
    retry: false,
  })

export const callOffTable = async (slug: string, key: string) =>
  (await ask<{ booked: BookedTable }>({ slug, action: 'cancel', key })).booked
