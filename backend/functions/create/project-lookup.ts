import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { isProjectId, noProject } from './projects/projectRow'

/** Whose project an id belongs to, for a link that leads into another workspace. Nothing else is told to strangers. */
export default edgeFunction(async ({ request, asService }) => {
  const id = new URL(request.url).searchParams.get('id')
  const [project] = isProjectId(id)
    ? await asService((sql) =>
        sql.query(
          `select p.workspace_id, p.created_by
           from studio_projects p join workspaces w on w.id = p.workspace_id where p.id = $1 and w.deleted_at is null`,
          [id],
        ),
      )
    : []
  if (!project) throw noProject()
  return project
})
