import { readKey } from '~/backend/server/connections/keptKeys'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { Limiter } from '~/backend/server/limiter'
import { readMark } from '~/backend/server/links/marks'
import type { GuestVenue } from '~/packages/core/ordering/guestVenue'

export type FoundVenue = GuestVenue & { id: string; workspace_id: string }

const find = `
  select v.id, v.workspace_id, v.name, v.slug, coalesce(v.currency, 'EUR') as currency, internal.clock_of(v) as zone, coalesce(s.is_open, false) as is_open,
    coalesce(s.opening_hours, '{}') as opening_hours, coalesce(s.promotions, '[]') as promotions,
    -- Without a colour of its own a venue has the one of the company.
    jsonb_strip_nulls(jsonb_build_object('primary_color', signs ->> 'color')) || coalesce(s.settings, '{}') as settings,
    signs - 'color' || jsonb_build_object('name', v.name) as workspace
  from epos_venues v join workspaces w on w.id = v.workspace_id left join epos_store_settings s on s.venue_id = v.id
  cross join lateral internal.seller_signs(w, (select entity_id from business_locations where id = v.location_id)) signs
  where v.slug = $1 and w.deleted_at is null and w.is_suspended is not true`

/** What guests have of a venue, by the subject of its mark. */
const kept = {
  'guest order': 'select from epos_guest_orders where id = $1 and venue_id = $2',
  'guest booking':
    'select from epos_reservations where id = $1 and venue_id = $2 and reservation_date >= current_date - 1',
  'guest in queue': `select from epos_queue_entries where id = $1 and venue_id = $2 and day >= current_date - 1
    and status in ('waiting', 'called', 'ready')`,
}
type Kept = { kind: keyof typeof kept; key: string | null | undefined }

/** Whether somebody has ordered, booked or queued here already: they see how it stands, also while the venue takes no others. */
export async function isGuestOf(call: FunctionCall, venueId: string, { kind, key }: Kept): Promise<boolean> {
  const id = key ? readMark(call.backend.secrets, kind, key) : undefined
  return id !== undefined && (await call.asService((sql) => sql.query(kept[kind], [id, venueId]))).length > 0
}

/** The venue of a guest's address. Until its store is open only its own people see it, and who is its guest by what they have kept. */
export async function findVenue(call: FunctionCall, slug: string, tries: Limiter, own?: Kept): Promise<FoundVenue> {
  const [venue] = await call.asService((sql) => sql.query<FoundVenue>(find, [slug]))
  if (venue && !tries.take(`${venue.id} ${call.from}`))
    throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  const isShut = venue && !venue.is_open && !(own && (await isGuestOf(call, venue.id, own)))
  if (!venue || (isShut && !(await isColleague(call, venue.id)))) {
    throw new FunctionProblem(404, 'This page is closed')
  }
  return venue
}

async function isColleague({ userId, asCaller }: FunctionCall, venueId: string): Promise<boolean> {
  if (!userId) return false
  return (await asCaller((sql) => sql.query('select id from epos_venues where id = $1', [venueId]))).length > 0
}

/** Whether guests can pay by card before they come. */
export async function takesCards(sql: Sql, { backend }: FunctionCall, workspaceId: string): Promise<boolean> {
  return (await readKey(sql, backend, workspaceId, 'stripe')) !== undefined
}
