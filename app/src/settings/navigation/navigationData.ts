import { backendClient } from '~/packages/db/backendClient'

type Change = { nav_item_id: string; enabled?: boolean; position?: number | null; group_id?: string | null }

/** Writes only what a change names; all of it or nothing. */
export async function saveNavItems(workspaceId: string, changes: Change[]): Promise<void> {
  const rows = changes.map((change) => ({ ...change, workspace_id: workspaceId }))
  await backendClient
    .from('workspace_nav_items')
    .upsert(rows, { onConflict: 'workspace_id,nav_item_id' })
    .throwOnError()
}

/** Gives every entry back its own place. What was switched off stays off. */
export async function forgetArrangement(workspaceId: string): Promise<void> {
  await backendClient
    .from('workspace_nav_items')
    .update({ position: null, group_id: null })
    .eq('workspace_id', workspaceId)
    .throwOnError()
}
