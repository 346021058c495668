import * as v from 'valibot'
import { page, words } from '~/backend/server/tools/fields'
import { pageOf } from '~/backend/server/tools/recordTools'
import { tool } from '~/backend/server/tools/tool'

const query = `
  select p.id, p.name, p.status, p.due_date as due
  from projects p
  where p.workspace_id = $2 and p.deleted_at is null and ($3 = '' or p.name ilike '%' || literal_pattern($3) || '%')
  order by p.name, p.id`

export default tool({
  title: 'List projects',
  description: 'The projects in which tasks are kept, by name.',
  subject: 'projects',
  fields: v.strictObject({ search: words('A part of the name'), page }),
  answer: ({ search = '', page }, call) =>
    pageOf(call, { kind: 'project', page, query, values: [call.workspaceId, search.trim()] }),
})
