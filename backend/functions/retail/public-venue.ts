/*
 * Answers a guest's request for a venue's menu with one object that holds all the page shows. The
 * slug becomes a venue first, under the shared limit, and the table, dishes and categories are
 * then read in a single asService callback. Whatever is still spread from the venue reaches the
 * guest, so a field that must stay inside has to be taken out by name, as id and workspace_id are.
 */
import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { perMinute } from '~/backend/server/links/openLink'
import type { GuestMenu } from '~/packages/core/ordering/guestVenue'
import { findVenue, takesCards } from './guests/findVenue'
import { dishesOf, tableOf } from './guests/menuOf'

// All guests of a café are one machine to us.
const tries = perMinute(300)
const line = v.pipe(v.string(), v.maxLength(100))
const body = v.object({ slug: line, table: v.nullish(line) })

/** The menu of a venue, with its hours, its offers and its look. */
export default edgeFunction(async (call): Promise<GuestMenu> => {
  const { slug, table: number } = await readBody(call.request, body)
  const { id, workspace_id, ...venue } = await findVenue(call, slug, tries)
  return call.asService(async (sql) => {
    const found = { ...venue, id, workspace_id }
    const table = await tableOf(sql, found, number)
    // Whether a table was found decides which dishes are asked for, so the table has to be read
    // first.
    const dishes = await dishesOf(sql, found, table !== null)
    // Dishes in categories a, a and null give [a, null]; the null is dropped before the query, and
    // a category without a listed dish is not sent.
    const shown = [...new Set(dishes.map((dish) => dish.category_id))]
    return {
      ...venue,
      now: new Date().toISOString(),
      promotions: venue.promotions.filter(({ active }) => active),
      stripe_connected: await takesCards(sql, call, workspace_id),
      table: table && { number: table.number, name: table.name },
      categories: await sql.query<{ id: string; name: string }>(
        'select id, name from epos_menu_categories where id = any($1) order by sort_order, id',
        [shown.filter((one) => one !== null)],
      ),
      items: dishes.map(({ tax_rate: _tax, prep_time_minutes: _minutes, ...dish }) => dish),
    }
  })
})
