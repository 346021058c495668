import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { markOf, readMark } from '~/backend/server/links/marks'
import { perMinute } from '~/backend/server/links/openLink'
import { visitorLimiter } from '~/backend/server/links/visitorLimiter'
import { languageFor } from '~/packages/core/languages/languageFor'
import { queueDay } from '~/packages/core/ordering/queueDay'
import { findVenue, isGuestOf } from './guests/findVenue'

const tries = perMinute(300)
/** Of one machine, as the guests of a house share one: nobody fills the queue alone. */
const joins = visitorLimiter('queue joined', 30, 3_600_000)
const line = v.pipe(v.string(), v.trim(), v.maxLength(200))
const slug = v.pipe(line, v.nonEmpty())
const body = v.variant('action', [
  v.object({
    slug,
    action: v.literal('join'),
    id: v.pipe(v.string(), v.uuid()),
    name: v.pipe(line, v.nonEmpty()),
    phone: v.pipe(line, v.maxLength(50)),
    party: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(500)),
  }),
  /** How long the queue is, and where somebody stands in it. */
  v.object({ slug, action: v.literal('see'), key: v.nullish(line) }),
  v.object({ slug, action: v.literal('leave'), key: line }),
])

export type QueueStats = { waiting: number; called: number; ready: number; avgWaitMinutes: number; servedToday: number }
type Place = { number: number; status: string; before: number }

const place = `
  select number, status, (select count(*)::int from epos_queue_entries o where o.venue_id = e.venue_id and o.day = e.day and o.number < e.number and o.status = 'waiting') as before
  from epos_queue_entries e where id = $1 and venue_id = $2 and day = $3`

/** The queue at the door, as guests see it: numbers, and their own place. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const own = { kind: 'guest in queue' as const, key: asked.action === 'join' ? null : asked.key }
  const venue = await findVenue(call, asked.slug, tries, own)
  if (venue.settings.takes_queue === false && !(await isGuestOf(call, venue.id, own)))
    throw new FunctionProblem(404, 'This page is closed')
  const { secrets } = call.backend
  const today = queueDay(new Date(), venue.zone)
  if (asked.action === 'join' && !(await joins.take(call, venue.workspace_id, venue.id))) {
    throw new FunctionProblem(429, 'Too many requests. Try again in an hour')
  }
  return call.asService(async (sql) => {
    let id = asked.action === 'join' ? asked.id : readMark(secrets, 'guest in queue', asked.key)
    if (asked.action === 'join') {
      const { name, phone, party } = asked
      const language = languageFor(call.request.headers.get('accept-language'))
      const [joined] = await sql.query<{ id: string }>(
        'select j.id from epos_venues v, internal.join_queue($1, v, $3) j where v.id = $2',
        [asked.id, venue.id, JSON.stringify({ name, phone, party, language })],
      )
      id = joined?.id
    }
    if (asked.action === 'leave') {
      await sql.query(
        `update epos_queue_entries set status = 'left' where id = $1 and venue_id = $2 and status in ('waiting', 'called', 'ready')`,
        [id ?? null, venue.id],
      )
    }
    const [own] = await sql.query<Place>(place, [id ?? null, venue.id, today])
    const [sums] = await sql.query<{ stats: QueueStats }>('select internal.sum_queue($1, $2) as stats', [
      venue.id,
      today,
    ])
    const { name, slug: address, workspace, settings } = venue
    return {
      venue: { name, slug: address, workspace, settings },
      stats: sums!.stats,
      /** Whether guests are called by text, too. */
      texts: Boolean(process.env.TEXTS_ADDRESS),
      place: own ?? null,
      key: own && id ? markOf(secrets, 'guest in queue', id) : null,
    }
  })
})
