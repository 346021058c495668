import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const tablesQuery = (workspaceId: string, venueId: string) =>
  backendQuery(['epos-tables', workspaceId, venueId], () =>
    backendClient
      .from('epos_tables')
      .select('*, area:epos_areas(id, name, sort_order)')
      .eq('venue_id', venueId)
      .eq('is_active', true)
      .order('table_number')
      .order('id'),
  )
export type VenueTable = AnswerOf<typeof tablesQuery>[number]
