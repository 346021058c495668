import * as v from 'valibot'
import { askForJson } from '~/backend/functions/core/ai/askForJson'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { bookTable } from './guests/bookTable'
import { bookingText } from './guests/guestWords'
import { readBooking, type ReadBooking } from './guests/readBooking'
import { textGuest } from './guests/textGuest'

const line = v.pipe(v.string(), v.trim(), v.maxLength(200))
const id = v.pipe(v.string(), v.uuid())
const day = v.pipe(v.string(), v.isoDate())
const clock = v.pipe(v.string(), v.regex(/^([01]\d|2[0-3]):[0-5]\d$/))
const party = v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(500))
const body = v.variant('mode', [
  v.object({
    mode: v.literal('parse'),
    venue_id: id,
    utterance: v.pipe(v.string(), v.maxLength(2000)),
    history: v.optional(
      v.pipe(
        v.array(v.object({ role: v.picklist(['user', 'assistant']), content: v.pipe(v.string(), v.maxLength(2000)) })),
        v.maxLength(6),
      ),
      [],
    ),
  }),
  v.object({
    mode: v.literal('book'),
    venue_id: id,
    table_id: id,
    guest_name: v.pipe(line, v.nonEmpty()),
    party_size: party,
    date: day,
    time: clock,
    phone: v.nullish(line),
  }),
])

const read = v.object({
  intent: v.picklist(['book', 'cancel', 'other']),
  party_size: v.fallback(v.optional(party), undefined),
  date: v.fallback(v.optional(day), undefined),
  time: v.fallback(v.optional(clock), undefined),
  guest_name: v.fallback(v.optional(v.pipe(line, v.nonEmpty())), undefined),
})

type Venue = { id: string; workspace_id: string; name: string; zone: string; hours: unknown }

async function venueOf({ asCaller, asService }: FunctionCall, venueId: string): Promise<Venue> {
  const allowed = `select id from epos_venues where id = $1 and workspace_id in (select my_workspaces('retail', 'contribute'))`
  const [own] = await asCaller((sql) => sql.query(allowed, [venueId]))
  if (!own) throw new FunctionProblem(403, 'You may not book tables in this venue')
  const [venue] = await asService((sql) =>
    sql.query<Venue>(
      `select v.id, v.workspace_id, v.name, internal.clock_of(v) as zone, s.opening_hours as hours
       from epos_venues v left join epos_store_settings s on s.venue_id = v.id where v.id = $1`,
      [venueId],
    ),
  )
  return venue!
}

const taskOf = (today: string) =>
  `You read what staff of a restaurant type about table bookings. Today is ${today}. Answer with JSON alone: {"intent": "book" | "cancel" | "other", "party_size": number, "date": "yyyy-MM-dd", "time": "HH:mm", "guest_name": ""}. Leave out what nobody said. Days lie ahead. An hour without morning or evening is the one at which restaurants are open.`

type Answer = Partial<ReadBooking> & { success: boolean; error?: string; confirmation_sent?: boolean }

/** Understands what staff type about bookings, and books the table that they tap. */
export default edgeFunction(async (call): Promise<Answer> => {
  const asked = await readBody(call.request, body)
  const venue = await venueOf(call, asked.venue_id)
  if (asked.mode === 'parse') {
    const today = dateToZonedWallTime(new Date(), venue.zone).date
    const plain = readBooking(asked.utterance, today, venue.hours)
    const provider = providerFor(venue.workspace_id, call.backend.database)
    if (!provider) return { success: true, ...plain }
    const said = [...asked.history, { role: 'user', content: asked.utterance }]
    const data = said.map(({ role, content }) => `${role === 'user' ? 'Staff' : 'You'}: ${content}`).join('\n')
    // Whoever stands at the door does not wait for a provider that is down.
    const found = await askForJson(provider, { task: taskOf(today), data }, read).catch(() => undefined)
    return { success: true, ...(found ?? plain) }
  }
  const { guest_name: name, party_size, date, time, phone, table_id: tableId } = asked
  const wish = { id: crypto.randomUUID(), date, time, party: party_size, name, phone: phone || null, tableId }
  const isBooked = await call.asService((sql) => bookTable(sql, { ...wish, venueId: venue.id, source: 'agent' }))
  if (!isBooked) return { success: false, error: 'This table is taken at that time' }
  if (!phone) return { success: true, confirmation_sent: false }
  const text = await bookingText(call, venue.name, { date, time, party: party_size })
  // The table is booked, whatever becomes of the text.
  const isSent = await textGuest(call.backend, venue.workspace_id, { to: phone, text }).then(
    () => true,
    () => false,
  )
  return { success: true, confirmation_sent: isSent }
})
