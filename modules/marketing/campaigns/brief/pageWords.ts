import { backendClient } from '~/packages/db/backendClient'

/** What stands on some pages of the knowledge base, as far as the reader may open them and an AI may know them. */
export async function pageWords(workspaceId: string, ids: string[]): Promise<string> {
  if (ids.length === 0) return ''
  const { data } = await backendClient
    .rpc('pages_for_ai', { p_workspace_id: workspaceId }, { get: true })
    .select('id, title, plain_text')
    .in('id', ids)
    .throwOnError()
  return data.map(({ title, plain_text }) => `${title ?? ''}\n${plain_text ?? ''}`).join('\n\n')
}
