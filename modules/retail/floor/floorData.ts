/*
 * Reads the alerts and areas of a venue's floor and takes tables out of it. The two queries carry
 * workspace and venue in their keys, so each venue has its own cache entry.
 */
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { changeRow } from '~/shared/records/changeRow'

/**
 * Alerts nobody has acknowledged, the newest first and at most 50.
 */
export const floorAlertsQuery = (workspaceId: string, venueId: string) =>
  backendQuery(['epos-floor-alerts', workspaceId, venueId], () =>
    backendClient
      .from('epos_floor_alerts')
      .select('id, kind, severity, message, table_id, table_number, created_at')
      .eq('venue_id', venueId)
      .is('acknowledged_at', null)
      .order('created_at', { ascending: false })
      .limit(50),
  )
export type FloorAlert = AnswerOf<typeof floorAlertsQuery>[number]

/**
 * The id settles the order of areas that share a sort_order.
 */
export const areasQuery = (workspaceId: string, venueId: string) =>
  backendQuery(['epos-areas', workspaceId, venueId], () =>
    backendClient
      .from('epos_areas')
      .select('id, name, sort_order')
      .eq('venue_id', venueId)
      .order('sort_order')
      .order('id'),
  )

/** Takes a table out of the plan; past orders keep it. Whoever has booked it gets another one: answers for whom none was free. */
export async function removeTable(id: string, today: string) {
  // Read before the table is switched off: afterwards a booking may carry another table_id or
  // none, and this filter would miss it.
  const { data: booked } = await backendClient
    .from('epos_reservations')
    .select('id')
    .eq('table_id', id)
    .in('status', ['pending', 'confirmed'])
    .gte('reservation_date', today)
    .order('reservation_date')
    .limit(100)
    .throwOnError()
  await changeRow('epos_tables', id, { is_active: false })
  if (booked.length === 0) return []
  // Of those bookings, the ones now without a table, the three earliest at most.
  const { data: lost } = await backendClient
    .from('epos_reservations')
    .select('guest_name, reservation_date, reservation_time')
    .in(
      'id',
      booked.map((one) => one.id),
    )
    .is('table_id', null)
    .order('reservation_date')
    .order('reservation_time')
    .limit(3)
    .throwOnError()
  return lost
}
