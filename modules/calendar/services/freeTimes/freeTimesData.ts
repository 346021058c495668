import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import { addDays } from '~/shared/ui/days'

export type Slot = { start: string; end: string }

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

/** After something was booked or moved. */
export const refreshFreeTimes = (queryClient: QueryClient) =>
  Promise.all(
    ['booking-day', 'booking-first-day', 'booking-days'].map((name) =>
      queryClient.invalidateQueries({ queryKey: [name] }),
    ),
  )
