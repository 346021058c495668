import { createHash } from 'node:crypto'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { allowLong } from '~/backend/server/readText'

export type Access = {
  id: string
  project_id: string
  workspace_id: string
  allowed_origins: string[] | null
  role: string | null
  module_permissions: Record<string, unknown> | null
}

/** What the token of somebody without an account opens, as long as it counts and comes from where it may be used. */
export async function openAccessToken({ request, asService, backend }: FunctionCall, token: string): Promise<Access> {
  const hash = createHash('sha256').update(token).digest('hex')
  const [access] = await asService((sql) =>
    sql.query<Access>(
      `select t.id, t.project_id, t.external_user_id, t.workspace_id, w.name as workspace_name, w.favicon_url, w.logo_url,
         t.permissions, t.expires_at, t.workspace_id as omnar_tenant_id, coalesce(t.app_type, p.kind) as app_type,
         t.allowed_origins, t.role, t.module_permissions
       from embed_access_tokens t
       join studio_projects p on p.id = t.project_id and p.workspace_id = t.workspace_id and p.trashed_at is null
       join workspaces w on w.id = t.workspace_id and w.deleted_at is null and w.is_suspended is not true
       where t.token_hash = $1 and coalesce(t.expires_at > now(), true)`,
      [hash],
    ),
  )
  const origin = request.headers.get('origin')
  const isOwn = !origin || origin === new URL(backend.address).origin
  const isAllowed = isOwn || !access?.allowed_origins?.length || access.allowed_origins.includes(origin)
  if (!access || !isAllowed) throw new FunctionProblem(401, 'This access has ended')
  allowLong(request)
  return access
}
