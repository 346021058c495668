/*
 * Gives a screen the order numbers in preparation, those ready and the queue numbers called, in
 * one query. The venue is found by its slug, and the optional key of a guest's order is handed to
 * findVenue along with it. The answer picks four fields of the venue by name, so a new field there
 * does not reach the screen by itself.
 */
import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import { queueDay } from '~/packages/core/ordering/queueDay'
import { findVenue } from './guests/findVenue'

const tries = perMinute(300)
const body = v.object({
  slug: v.pipe(v.string(), v.maxLength(100)),
  /** Of an order that its guest follows. */
  key: v.optional(v.pipe(v.string(), v.maxLength(200))),
})

type Board = { preparing: number[]; ready: number[]; called: number[] }

/**
 * Each list is an array of its own, so an empty one arrives as [] and not as null. Orders in
 * preparation run from the oldest, so past 40 the newest are left out; the other two lists keep
 * their newest entries.
 */
const numbers = `
  select
    to_jsonb(array(select order_number from epos_orders where venue_id = $1 and kitchen_state in ('new', 'preparing') and created_at > now() - interval '12 hours'
      and status not in ('cancelled', 'refunded') order by created_at limit 40)) as preparing,
    to_jsonb(array(select order_number from epos_orders where venue_id = $1 and kitchen_state = 'ready' and created_at > now() - interval '12 hours'
      and status not in ('cancelled', 'refunded') order by kitchen_at desc limit 20)) as ready,
    to_jsonb(array(select number from epos_queue_entries where venue_id = $1 and status = 'called' and day = $2
      order by called_at desc limit 10)) as called`

/** What a screen in the venue shows: numbers, and nobody's name. */
export default edgeFunction(async (call) => {
  const { slug: asked, key } = await readBody(call.request, body)
  const venue = await findVenue(call, asked, tries, { kind: 'guest order', key })
  // The day of the queue depends on the venue's time zone, not on the server's.
  const [board] = await call.asService((sql) => sql.query<Board>(numbers, [venue.id, queueDay(new Date(), venue.zone)]))
  const { name, slug, workspace, settings } = venue
  return { venue: { name, slug, workspace, settings }, ...board! }
})
