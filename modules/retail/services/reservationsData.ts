/*
 * Reads a venue's bookings for one day, and finds in such a list the tables that are free at a
 * time or the booking a table should expect next. Both searches leave it to isHeld whether two
 * times are close enough to clash. They compare clock times without a date, so the list passed in
 * must be of a single day. A table is offered only if the party lies between its smallest and
 * largest size, and a booking being changed does not block its own table.
 */
import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { isHeld } from '~/packages/core/ordering/tableTimes'
import { text, type Text } from '~/packages/core/text'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Tone } from '~/shared/ui/tones'
import type { VenueTable } from './tablesData'
import type { Venue } from './venue'
import { zoneOf } from './venueDay'

export const reservationStatuses: Record<string, { label: Text; tone: Tone }> = {
  pending: { label: text('common:i18n.pending', 'Pending'), tone: 'amber' },
  confirmed: { label: text('common:reservation.status.confirmed', 'Confirmed'), tone: 'teal' },
  seated: { label: text('common:reservation.status.seated', 'Seated'), tone: 'blue' },
  completed: { label: text('common:buttons.done', 'Done'), tone: 'green' },
  cancelled: { label: text('common:reservation.status.cancelled', 'Cancelled'), tone: 'neutral' },
  no_show: { label: text('common:reservation.status.noShow', 'No-show'), tone: 'red' },
}

/** Whether a booking keeps its table from others. */
export const holdsTable = (status: string): boolean => !['cancelled', 'no_show', 'completed'].includes(status)

/**
 * Venue and day are part of the key, so each day is cached by itself. The id settles the order of
 * bookings at the same time, which would otherwise be free to change between reads.
 */
export const reservationsQuery = ({ workspace_id, id }: Venue, day: string) =>
  backendQuery(['epos_reservations', workspace_id, id, day], () =>
    backendClient
      .from('epos_reservations')
      .select('*, table:epos_tables(id, name, table_number)')
      .eq('venue_id', id)
      .eq('reservation_date', day)
      .order('reservation_time')
      .order('id'),
  )
export type Reservation = AnswerOf<typeof reservationsQuery>[number]

/** "20:00" */
export const clockOf = (time: string): string => time.slice(0, 5)

/** The tables for so many guests that nobody has booked around that time. */
export const freeTables = (
  tables: VenueTable[],
  reservations: Pick<Reservation, 'id' | 'table_id' | 'status' | 'reservation_time'>[],
  wish: { time: string; party: number; own?: string },
): VenueTable[] =>
  tables
    .filter((table) => table.is_active && table.capacity >= wish.party && table.min_capacity <= wish.party)
    .filter(
      ({ id }) =>
        !reservations.some(
          (one) =>
            one.id !== wish.own &&
            one.table_id === id &&
            holdsTable(one.status) &&
            isHeld(one.reservation_time, wish.time),
        ),
    )

/** The next booking of a table that guests will soon come for. */
export function nextReservation(reservations: Reservation[], tableId: string, venue: Venue, now: Date) {
  // Bookings are compared in the clock time of the venue, which may differ from that of the
  // device.
  const { time } = dateToZonedWallTime(now, zoneOf(venue))
  // Seated guests are already there, so their booking is no longer a next one. The first match is
  // the earliest only while the list keeps the query's order by time.
  return reservations.find(
    (one) =>
      one.table_id === tableId && ['pending', 'confirmed'].includes(one.status) && isHeld(one.reservation_time, time),
  )
}
