import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const customSizesKey = 'custom-sizes'

/** The sizes that people of the workspace have kept, the newest first. */
export const customSizesQuery = (workspaceId: string) =>
  backendQuery([customSizesKey, workspaceId], () =>
    backendClient
      .from('workspace_custom_sizes')
      .select('id, label, width, height, unit, source, created_by')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )
