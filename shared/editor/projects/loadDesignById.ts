import { backendClient } from '~/packages/db/backendClient'

export type ProjectRecord = { id: string; workspace_id: string; name: string; current_version: number | null }

/** What an editor has to know of a project to save it, without its content; null when this person can open none. */
export async function loadDesignById(id: string): Promise<ProjectRecord | null> {
  const { data } = await backendClient
    .from('studio_projects')
    .select('id, workspace_id, name, current_version')
    .eq('id', id)
    .maybeSingle()
    .overrideTypes<ProjectRecord, { merge: false }>()
    .throwOnError()
  return data
}
