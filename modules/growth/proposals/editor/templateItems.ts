import { queryOptions } from '@tanstack/react-query'
import { itemsOf } from '~/modules/growth/proposals/proposals'
import { backendClient } from '~/packages/db/backendClient'

/** The lines with which a template begins. */
export const templateItemsQuery = (workspaceId: string, id: string) =>
  queryOptions({
    queryKey: ['proposal-template', workspaceId, id, 'items'],
    queryFn: async ({ signal }) => {
      const found = backendClient.from('hub_proposal_templates').select('items:json_content->items').eq('id', id)
      return itemsOf((await found.abortSignal(signal).single().throwOnError()).data.items)
    },
  })
