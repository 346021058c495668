import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { isProjectId } from './projectRow'

const mostAtOnce = 200

/**
 * The projects of a workspace, the newest first, and how many there are; with `count_only` nothing but the number. Those in
 * the bin are left out, unless they are asked for along with the others or alone.
 */
export async function listProjects({ asCaller }: FunctionCall, search: URLSearchParams): Promise<object> {
  const workspaceId = search.get('workspace_id')
  if (!isProjectId(workspaceId)) return { projects: [], total: 0 }
  const isAsked = (name: string) => search.get(name) === 'true'
  const whole = (name: string, otherwise: number) => Math.max(0, Math.trunc(Number(search.get(name)))) || otherwise
  const [limit, offset] = [Math.min(whole('limit', 50), mostAtOnce), whole('offset', 0)]
  const place = isAsked('trashed')
    ? 'trashed_at is not null'
    : isAsked('include_trashed')
      ? '(trashed_at is not null or is_archived is not true)'
      : 'trashed_at is null and is_archived is not true'
  const listed = `from studio_projects where workspace_id = $1 and ${place} 
    and ($2::text is null or $2 in (kind, coalesce(project_type, '')))`
  const asked = [workspaceId, search.get('project_type')]
  return asCaller(async (sql) => {
    const [row] = await sql.query<{ total: number }>(`select count(*)::int as total ${listed}`, asked)
    const total = row?.total ?? 0
    if (isAsked('count_only')) return { total }
    const page = [...asked, limit, offset]
    const projects = await sql.query(`select * ${listed} order by created_at desc, id limit $3 offset $4`, page)
    return { projects, total }
  })
}
