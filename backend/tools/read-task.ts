import { recordTool } from '~/backend/server/tools/recordTools'

export default recordTool({
  kind: 'task',
  subject: 'work',
  description: 'All that is known of a task: what is to be done, by when and by whom.',
  query: `
    select t.id, t.title as name, t.description, t.status, t.priority, left(t.due_date, 10) as due, t.progress_percent::float8 as progress,
      t.project_id, t.tags, t.custom_fields, p.display_name as assignee, t.completed_at, t.created_at, t.updated_at
    from hub_tasks t left join profiles p on p.user_id = t.assigned_to
    where t.id = $1 and t.workspace_id = $2 and t.deleted_at is null`,
})
