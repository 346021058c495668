import type { QueryClient } from '@tanstack/react-query'
import { freeTables, reservationsQuery } from '~/modules/retail/services/reservationsData'
import { tablesQuery } from '~/modules/retail/services/tablesData'
import type { Venue } from '~/modules/retail/services/venue'
import { zoneOf } from '~/modules/retail/services/venueDay'
import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'

export type AgentMessage = {
  role: 'user' | 'bot'
  text: string
  /** It says that something is booked or cancelled. */
  confirmed?: boolean
  cancelOptions?: { id: string; label: string }[]
}

/** What somebody asks for in plain words, with what was said before. */
export async function parseBookingUtterance(venue: Venue, utterance: string, messages: AgentMessage[]) {
  const history = messages
    .slice(-6)
    .map(({ role, text }) => ({ role: role === 'user' ? ('user' as const) : ('assistant' as const), content: text }))
  const answer = await callFunction('ai-reservation-book', { mode: 'parse', venue_id: venue.id, utterance, history })
  if (!answer.success) throw new Error('parse_failed')
  const { intent = 'other', party_size: partySize, date, time, guest_name: guestName } = answer
  return { intent, partySize, date, time, guestName }
}

/** The tables with room for so many that nobody has booked around that time. */
export async function findAvailableTables(
  queryClient: QueryClient,
  venue: Venue,
  wish: { date: string; time: string; party: number },
) {
  const [all, reservations] = await Promise.all([
    queryClient.fetchQuery(tablesQuery(venue.workspace_id, venue.id)),
    queryClient.fetchQuery({ ...reservationsQuery(venue, wish.date), staleTime: 0 }),
  ])
  return freeTables(all, reservations, wish)
}

/** The next bookings under a name, or a part of it. */
export async function findUpcoming(venue: Venue, guest: string) {
  const { data } = await backendClient
    .from('epos_reservations')
    .select('id, guest_name, reservation_date, reservation_time, party_size, table:epos_tables(name)')
    .eq('venue_id', venue.id)
    .gte('reservation_date', dateToZonedWallTime(new Date(), zoneOf(venue)).date)
    .in('status', ['pending', 'confirmed'])
    .ilike('guest_name', `%${guest.replace(/[\\%_]/g, String.raw`\$&`)}%`)
    .order('reservation_date')
    .order('reservation_time')
    .limit(5)
    .throwOnError()
  return data
}
