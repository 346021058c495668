/*
 * Sends a named action with its data to the workspace endpoint and gives back the parsed answer,
 * or throws an error that carries the HTTP status.
 */
import type { Json } from '~/packages/db/database.types'
import type { JsonObject } from '~/packages/db/jsonObject'
import { omnarFetch } from '~/packages/db/omnarFetch'

/** Asks the backend for something that only it may do in a workspace, such as `set_member_access_end`. */
export async function workspaceApiAction<T = Json>(
  workspaceId: string,
  action: string,
  data: JsonObject = {},
  region?: string,
): Promise<T> {
  const path = `workspace-api?tenant_id=${encodeURIComponent(workspaceId)}`
  const answer = await omnarFetch(path, { body: { action, data }, tenantId: workspaceId, region })
  if (answer.ok) return answer.json()
  // A refusal need not carry JSON. The empty object then leads to the general message, and the
  // status is still passed on.
  const body: { details?: string; error?: string; code?: string } = await answer.json().catch(() => ({}))
  const message = body.details || body.error || `Workspace action ${action} failed`
  throw Object.assign(new Error(message), { status: answer.status, ...(body.code && { code: body.code }) })
}
