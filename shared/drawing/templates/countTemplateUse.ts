import { backendClient } from '~/packages/db/backendClient'

/** Somebody added pages of a template to an open project of this workspace. Nobody waits for the count. */
export function countTemplateUse(id: string, workspaceId: string): void {
  const counted = backendClient.rpc('count_template_use', { p_template_id: id, p_workspace_id: workspaceId })
  void counted.then(({ error }) => error && console.warn('[templates] The use was not counted:', error.message))
}
