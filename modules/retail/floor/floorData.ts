import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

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

export const areasQuery = (workspaceId: string, venueId: string) =>
  backendQuery(['epos-areas', workspaceId, venueId], () =>
    backendClient
      .from('epos_areas')
      .select('id, name, sort_order')
      .eq('venue_id', venueId)
      .order('sort_order')
      .order('id'),
  )
