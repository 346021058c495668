import { queryOptions } from '@tanstack/react-query'
import type { Venue } from '~/modules/retail/services/venue'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** The hours of each weekday, as they are stored; null before there are any. */
export const openingHoursQuery = ({ workspace_id, id }: Venue) =>
  queryOptions({
    queryKey: ['epos-store-settings', workspace_id, id],
    queryFn: async (): Promise<unknown> => {
      const settings = backendClient.from('epos_store_settings').select('opening_hours').eq('venue_id', id)
      return (await settings.maybeSingle().throwOnError()).data?.opening_hours ?? null
    },
  })

/** The places of the workspace. */
export const locationsQuery = (workspaceId: string) =>
  backendQuery(['business-locations', workspaceId], () =>
    backendClient
      .from('business_locations')
      .select('id, name, currency, country_code, entity_id, phone, timezone')
      .eq('workspace_id', workspaceId)
      .not('is_active', 'is', false)
      .order('name')
      .order('id'),
  )
export type Location = AnswerOf<typeof locationsQuery>[number]
