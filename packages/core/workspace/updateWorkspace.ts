import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import type { JsonObject } from '~/packages/db/jsonObject'

type Columns = Omit<Database['public']['Tables']['workspaces']['Update'], 'id' | 'settings'>

/** Stores what changes of a workspace; what is not named stays, also within `settings`. A refusal is thrown. */
export async function updateWorkspace(
  id: string,
  { settings, ...columns }: Columns & { settings?: JsonObject },
): Promise<void> {
  if (Object.keys(columns).length > 0) {
    // A row that the rules protect is skipped without an error.
    await backendClient.from('workspaces').update(columns).eq('id', id).select('id').single().throwOnError()
  }
  if (settings) {
    await backendClient.rpc('patch_workspace_settings', { p_workspace_id: id, p_patch: settings }).throwOnError()
  }
}
