import { recordTool } from '~/backend/server/tools/recordTools'

export default recordTool({
  kind: 'file',
  subject: 'files',
  description:
    'What is known of a file: its name, kind, size, folder, description and tags. What is in it can only be opened by its link.',
  query: `
    select a.id, a.name, a.title, a.description, a.type, a.size, a.state, a.tags, a.folder_id, f.name as folder, a.expires_on,
      p.display_name as brought_by, a.created_at, a.updated_at
    from assets a left join folders f on f.id = a.folder_id left join profiles p on p.user_id = a.user_id
    where a.id = $1 and a.workspace_id = $2 and a.state <> 'deleted'`,
})
