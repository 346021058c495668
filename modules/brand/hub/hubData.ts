import { queryOptions } from '@tanstack/react-query'
import { backendQuery } from '~/packages/db/backendQuery'
import { backendClient } from '~/packages/db/backendClient'
import { fetchAllRows } from '~/packages/db/fetchAllRows'

/** A folder of the brand, with the groups that see it; everybody does without any. */
export type HubFolder = {
  id: string
  name: string
  description: string | null
  asset_class: string | null
  parent_id: string | null
  groups: string[]
}

/** All folders that the person may see, from A to Z. */
export const hubFoldersQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['dam-brand-folders', workspaceId, 'hub'],
    queryFn: async ({ signal }): Promise<HubFolder[]> => {
      const rows = await fetchAllRows(() =>
        backendClient
          .from('brand_hub_folders')
          .select('id, name, description, asset_class, parent_id, brand_folder_visibility_groups(group_id)')
          .eq('workspace_id', workspaceId)
          .order('sort_order')
          .order('name')
          .order('id')
          .abortSignal(signal),
      )
      return rows.map(({ brand_folder_visibility_groups: groups, ...folder }) => ({
        ...folder,
        groups: groups.map(({ group_id }) => group_id),
      }))
    },
    enabled: workspaceId !== '',
  })

/** How many assets of each class lie in each folder. */
export const countsQuery = (workspaceId: string) =>
  backendQuery(['dam-brand-assets', workspaceId, 'counts'], () =>
    backendClient.rpc('count_brand_assets', { p_workspace_id: workspaceId }),
  )

/** The groups that each kit is for. Kits for everyone have none. */
export const kitGroupsQuery = (workspaceId: string) =>
  backendQuery(['brand-kits', workspaceId, 'groups'], () =>
    backendClient.from('brand_kit_visibility_groups').select('brand_kit_id, group_id').eq('workspace_id', workspaceId),
  )

/** One asset, also where its list is not loaded. */
export const assetQuery = (workspaceId: string, id: string) =>
  backendQuery(['dam-brand-assets', workspaceId, 'one', id], () =>
    backendClient.from('brand_hub_assets').select().eq('id', id),
  )
