import * as v from 'valibot'
import { day, flag, idOf, oneOf, page, words } from '~/backend/server/tools/fields'
import { pageOf } from '~/backend/server/tools/recordTools'
import { tool } from '~/backend/server/tools/tool'

// Days are kept as text, some with a time behind them.
const query = `
  select t.id, t.title as name, t.status, t.priority, left(t.due_date, 10) as due, t.project_id, p.display_name as assignee
  from hub_tasks t left join profiles p on p.user_id = t.assigned_to
  where t.workspace_id = $2 and t.deleted_at is null and t.status <> 'draft'
    and ($3 = '' or t.title ilike '%' || literal_pattern($3) || '%')
    and ($4::text is null or (t.status = 'done') = ($4 = 'done'))
    and ($5::text is null or left(t.due_date, 10) >= $5) and ($6::text is null or left(t.due_date, 10) <= $6)
    and ($7::uuid is null or t.project_id = $7)
    and ($8::boolean is not true or t.id in (select id from my_tasks($2)))
  order by left(t.due_date, 10) nulls last, t.id`

export default tool({
  title: 'List tasks',
  description: 'What is to be done and what was done, by the day on which it is due.',
  subject: 'work',
  fields: v.strictObject({
    search: words('Words from the title'),
    state: oneOf(['open', 'done'], 'How it stands'),
    due_from: day('The first day on which it is due'),
    due_to: day('The last day on which it is due'),
    project_id: idOf('project'),
    is_mine: flag('Only those that this person has to do, or helps with'),
    page,
  }),
  answer: ({ search = '', state, due_from, due_to, project_id, is_mine, page }, call) =>
    pageOf(call, {
      kind: 'task',
      page,
      query,
      values: [call.workspaceId, search.trim(), state, due_from, due_to, project_id, is_mine],
    }),
})
