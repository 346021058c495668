import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { markOf, readMark } from '~/backend/server/links/marks'
import { perMinute } from '~/backend/server/links/openLink'
import { visitorLimiter } from '~/backend/server/links/visitorLimiter'
import { dateToZonedWallTime } from '~/packages/core/calendar/zonedTime'
import { isHeld, tableTimes } from '~/packages/core/ordering/tableTimes'
import { bookTable } from './guests/bookTable'
import { findVenue, isGuestOf, type FoundVenue } from './guests/findVenue'

const tries = perMinute(120)
/** Of one machine, as offices share one. */
const bookingsOfDay = visitorLimiter('table bookings', 5, 24 * 3_600_000)
const line = v.pipe(v.string(), v.trim(), v.maxLength(200))
const slug = v.pipe(line, v.nonEmpty())
const date = v.pipe(v.string(), v.isoDate())
const party = v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(500))
const body = v.variant('action', [
  /** With `key` for whoever has booked already. */
  v.object({ slug, action: v.literal('times'), date: v.nullish(date), party, key: v.nullish(line) }),
  v.object({
    slug,
    action: v.literal('book'),
    id: v.pipe(v.string(), v.uuid()),
    date,
    time: v.pipe(v.string(), v.regex(/^\d\d:\d\d$/)),
    party,
    name: v.pipe(line, v.nonEmpty()),
    phone: v.pipe(line, v.nonEmpty(), v.maxLength(50)),
    notes: v.nullish(v.pipe(v.string(), v.trim(), v.maxLength(2000))),
  }),
  v.object({ slug, action: v.literal('see'), key: line }),
  v.object({ slug, action: v.literal('cancel'), key: line }),
])

const mostDays = 180

/** The times of a day at which a table for so many guests is free. */
async function freeOn(sql: Sql, venue: FoundVenue, day: string, guests: number): Promise<string[]> {
  const now = new Date()
  const today = dateToZonedWallTime(now, venue.zone).date
  if (day < today || Date.parse(day) > Date.parse(today) + mostDays * 86_400_000) return []
  const tables = await sql.query<{ id: string }>(
    'select id from epos_tables where venue_id = $1 and is_active and $2 between min_capacity and capacity',
    [venue.id, guests],
  )
  const taken = await sql.query<{ table_id: string; time: string }>(
    `select table_id, to_char(reservation_time, 'HH24:MI') as time from epos_reservations
     where venue_id = $1 and reservation_date = $2 and table_id is not null and internal.holds_table(status)`,
    [venue.id, day],
  )
  return tableTimes(venue.opening_hours, day, venue.zone, now).filter((time) =>
    tables.some(({ id }) => !taken.some((one) => one.table_id === id && isHeld(one.time, time))),
  )
}

/** The bookings that somebody has made here by themselves and that are still to come. */
const comingOfPhone = `
  select id from epos_reservations where venue_id = $1 and source = 'web' and right(internal.digits(phone), 8) = right(internal.digits($2), 8)
    and reservation_date >= $3 and internal.holds_table(status) and id <> $4 limit 2`

type Booked = { name: string; date: string; time: string; party: number; status: string }

/** Where guests book a table, and call it off by what only their phone has. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const own = { kind: 'guest booking' as const, key: 'key' in asked ? asked.key : null }
  const venue = await findVenue(call, asked.slug, tries, own)
  const { secrets } = call.backend
  if (asked.action === 'see' || asked.action === 'cancel') {
    const id = readMark(secrets, 'guest booking', asked.key)
    const [booked] = await call.asService((sql) =>
      sql.query<Booked>(
        `${asked.action === 'cancel' ? `with gone as (update epos_reservations set status = 'cancelled' where id = $1 and venue_id = $2 and status in ('pending', 'confirmed') returning id)` : 'with gone as (select null::uuid as id)'}
         select guest_name as name, reservation_date::text as date, to_char(reservation_time, 'HH24:MI') as time, party_size as party,
           case when id in (select id from gone) then 'cancelled' when reservation_date < $3 then 'completed' else status end as status
         from epos_reservations where id = $1 and venue_id = $2`,
        [id ?? null, venue.id, dateToZonedWallTime(new Date(), venue.zone).date],
      ),
    )
    if (!booked) throw new FunctionProblem(404, 'This booking no longer exists')
    return { booked }
  }
  if (venue.settings.takes_bookings === false && !(await isGuestOf(call, venue.id, own)))
    throw new FunctionProblem(404, 'This page is closed')
  const { name, slug: address, workspace, settings, zone, opening_hours } = venue
  const shown = { name, slug: address, workspace, settings, zone, opening_hours }
  if (asked.action === 'times') {
    return call.asService(async (sql) => {
      const first = asked.date ?? dateToZonedWallTime(new Date(), zone).date
      // Without a day the next one that has a free time.
      for (let step = 0; step < (asked.date ? 1 : 14); step++) {
        const day = new Date(Date.parse(first) + step * 86_400_000).toISOString().slice(0, 10)
        // oxlint-disable-next-line no-await-in-loop -- the first one that has some ends it
        const times = await freeOn(sql, venue, day, asked.party)
        if (times.length > 0 || asked.date) return { venue: shown, date: day, times }
      }
      return { venue: shown, date: first, times: [] }
    })
  }
  const { id, date: day, time, party: guests, phone, notes } = asked
  const mark = markOf(secrets, 'guest booking', id)
  const [known] = await call.asService((sql) =>
    sql.query('select id from epos_reservations where id = $1 and venue_id = $2', [id, venue.id]),
  )
  if (known) return { key: mark }
  if (!(await bookingsOfDay.take(call, venue.workspace_id, venue.id))) return { isLimit: true }
  const answer = await call.asService(async (sql) => {
    // Whoever books in this venue stands in line here, so that bookings that come at once are counted one after the other.
    await sql.query('select pg_advisory_xact_lock(hashtextextended($1, 0))', [`tables ${venue.id}`])
    const coming = await sql.query(comingOfPhone, [venue.id, phone, dateToZonedWallTime(new Date(), zone).date, id])
    if (coming.length >= 2) return { isLimit: true }
    const wish = { id, date: day, time, party: guests, name: asked.name, phone, notes, source: 'web' as const }
    const isPossible = tableTimes(opening_hours, day, zone, new Date()).includes(time)
    if (isPossible && (await bookTable(sql, { ...wish, venueId: venue.id }))) return { key: mark }
    return { taken: true, date: day, times: await freeOn(sql, venue, day, guests) }
  })
  if (!('key' in answer)) await bookingsOfDay.giveBack(call, venue.id)
  return answer
})
