import { fetchSeriesDates } from '~/modules/calendar/services/fetchSeriesDates'
import type { CalendarEvent } from '~/packages/core/calendar/calendarEvent'

type Span = { workspaceId: string; userId: string; from: Date; begunBefore: Date; until: Date }
type Card = 'meetings' | 'calendar'

/** In milliseconds. The cards ask one after the other while the page opens. */
const together = 3000
let latest: { about: string; until: number; answer: Promise<CalendarEvent[]>; taken: Set<Card> } | undefined

/**
 * The coming dates of what stands in the calendar again and again. Two cards show them and get one answer, each only once: who
 * asks again has heard of a change.
 */
export function fetchHomeSeries(card: Card, span: Span): Promise<CalendarEvent[]> {
  const about = JSON.stringify(span)
  if (latest?.about !== about || latest.taken.has(card) || Date.now() > latest.until)
    latest = { about, until: Date.now() + together, answer: fetchSeriesDates(span), taken: new Set() }
  latest.taken.add(card)
  return latest.answer
}
