import { backendClient } from '~/packages/db/backendClient'

/** Makes an empty list of contacts, to which people are added one by one. */
export async function createSegment(workspaceId: string, name: string): Promise<string> {
  const row = { workspace_id: workspaceId, name: name.trim(), is_dynamic: false }
  const { data } = await backendClient.from('contact_segments').insert(row).select('id').single().throwOnError()
  return data.id
}
