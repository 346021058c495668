import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { isProjectId } from './projectRow'

/** The projects of a workspace, the newest first, and how many there are; with `count_only` nothing but the number. */
export async function listProjects({ asCaller }: FunctionCall, search: URLSearchParams): Promise<object> {
  const workspaceId = search.get('workspace_id')
  if (!isProjectId(workspaceId)) return { projects: [], total: 0 }
  const [limit, offset] = [Number(search.get('limit')) || 50, Number(search.get('offset')) || 0]
  const listed = 'from studio_projects where workspace_id = $1 and trashed_at is null and is_archived is not true'
  return asCaller(async (sql) => {
    const [row] = await sql.query<{ total: number }>(`select count(*)::int as total ${listed}`, [workspaceId])
    const total = row?.total ?? 0
    if (search.get('count_only') === 'true') return { total }
    const projects = await sql.query(`select * ${listed} order by created_at desc, id limit $2 offset $3`, [
      workspaceId,
      Math.min(limit, 200),
      offset,
    ])
    return { projects, total }
  })
}
