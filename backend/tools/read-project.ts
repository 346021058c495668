import { recordTool } from '~/backend/server/tools/recordTools'

export default recordTool({
  kind: 'project',
  subject: 'projects',
  description: 'All that is known of a project: what it is about, how it stands and when it is due.',
  query: `
    select p.id, p.name, p.description, p.status, p.due_date as due, o.display_name as begun_by, p.created_at, p.updated_at
    from projects p left join profiles o on o.user_id = p.created_by
    where p.id = $1 and p.workspace_id = $2 and p.deleted_at is null`,
})
