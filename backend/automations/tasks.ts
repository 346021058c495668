import {
  automationApp,
  AutomationProblem,
  type ActionCall,
  type AutomationRecord,
} from '~/backend/server/automations/automationApp'
import { priorities } from '~/backend/server/automations/priorities'
import type { Sql } from '~/backend/server/database/database'
import { requireRow } from '~/backend/server/automations/requireRow'

const task: AutomationRecord = {
  kind: 'task',
  label: 'Task',
  fields: [
    { key: 'title', label: 'Title', type: 'text' },
    { key: 'priority', label: 'Priority', type: 'text', options: priorities },
    { key: 'project', label: 'Project', type: 'text', value_source: 'projects' },
    { key: 'column', label: 'Column', type: 'text', value_source: 'columns' },
    { key: 'assignee', label: 'Assigned to', type: 'text', value_source: 'members' },
    { key: 'due_date', label: 'Due', type: 'date' },
    { key: 'tags', label: 'Tags', type: 'array' },
  ],
  told: { name: 'title', facts: ['project', 'assignee', 'due_date', 'priority'] },
  read: `select t.title, t.priority, p.name as project, t.project_id, s.name as column, t.workflow_status_id as column_id,
      a.display_name as assignee, t.assigned_to as assignee_id, left(t.due_date, 10) as due_date, coalesce(t.tags, '{}') as tags
    from hub_tasks t left join projects p on p.id = t.project_id left join profiles a on a.user_id = t.assigned_to
      left join task_workflow_statuses s on s.id = t.workflow_status_id
    where t.id = $1 and t.deleted_at is null`,
}

/** Of a role only one gets the task: whoever has the fewest that are open. */
async function assigneesOf({ sql, workspaceId, pool }: ActionCall) {
  const people: string[] = []
  const groups: string[] = []
  for (const { rule, people: members } of pool) {
    if (rule.type === 'group' && rule.group_id) groups.push(rule.group_id)
    else if (rule.type === 'user') people.push(...members)
    else {
      const [free] = await sql.query<{ id: string }>(
        `select id from unnest($2::uuid[]) id
         order by (select count(*) from hub_tasks where assigned_to = id and workspace_id = $1 and completed_at is null and deleted_at is null), id
         limit 1`,
        [workspaceId, members],
      )
      if (free) people.push(free.id)
    }
  }
  if (pool.length > 0 && people.length + groups.length === 0) throw new AutomationProblem('nobody_there')
  return { people: [...new Set(people)], groups }
}

/** Whom a request is for, and by when. */
async function askedOf(sql: Sql, id: string) {
  const [asked] = await sql.query<{ people: string[]; day: string | null }>(
    `select array_remove(array[assigned_to::text], null) as people, (due_at at time zone 'UTC')::date::text as day
     from hub_work_requests where id = $1`,
    [id],
  )
  return asked
}

export default automationApp({
  name: 'Tasks',
  icon: 'circle-check',
  order: 20,
  triggers: {
    'task.created': { name: 'A task is added', icon: 'circle-check', record: task },
    'task.completed': { name: 'A task is done', icon: 'circle-check', record: task },
  },
  actions: {
    create_task: {
      name: 'Create a task',
      icon: 'list-plus',
      settings: [
        { key: 'title', label: 'Title', type: 'text', required: true },
        { key: 'project_id', label: 'Project', type: 'project' },
        { key: 'status_id', label: 'Column', type: 'column' },
        {
          key: 'assign_to',
          label: 'For',
          type: 'people',
          help: 'Of a role, whoever has the fewest open tasks gets it. Without anybody, a request goes to whom it is for',
        },
        { key: 'due_in_days', label: 'Due in days', type: 'number' },
        { key: 'priority', label: 'Priority', type: 'choice', options: priorities },
        { key: 'description', label: 'Description', type: 'long_text' },
      ],
      async run(call) {
        const { sql, workspaceId, record, text, number } = call
        const asked = record?.kind === 'request' ? await askedOf(sql, record.id) : undefined
        const { people, groups } =
          call.pool.length > 0 ? await assigneesOf(call) : { people: asked?.people ?? [], groups: [] }
        const [made] = await sql.query<{ id: string }>(
          `insert into hub_tasks (workspace_id, title, description, priority, due_date, project_id, workflow_id, workflow_status_id,
             related_deal_id, related_contact_id)
           select $1, $2, $3, $4, coalesce((my_today() + $5::int)::text, $9), p.id, p.workflow_id, (
               select s.id from task_workflow_statuses s where s.workflow_id = p.workflow_id
               order by s.id = $10 desc nulls last, s.requires_approval is true, s.sort_order limit 1),
             $7, $8
           from (select) one left join projects p on p.id = $6 and p.deleted_at is null
           where p.id is not null or $6::uuid is null
           returning id`,
          [
            workspaceId,
            (text('title') || call.automation).slice(0, 500),
            text('description') || null,
            text('priority') || 'medium',
            number('due_in_days') ?? null,
            text('project_id') || null,
            record?.kind === 'deal' ? record.id : null,
            record?.kind === 'contact' ? record.id : null,
            asked?.day ?? null,
            text('status_id') || null,
          ],
        )
        if (!made) throw new AutomationProblem('no_project')
        if (people.length + groups.length > 0) {
          await sql.query('select set_task_assignees($1, $2, $3)', [made.id, people, groups])
        }
        return { record: { kind: 'task', id: made.id } }
      },
    },
    complete_task: {
      name: 'Finish the task',
      icon: 'circle-check',
      needs: 'task',
      settings: [],
      async run({ sql, record }) {
        requireRow(await sql.query(`update hub_tasks set status = 'done' where id = $1 returning id`, [record?.id]))
        return { record }
      },
    },
    comment_on_task: {
      name: 'Comment on the task',
      icon: 'message-square',
      needs: 'task',
      settings: [{ key: 'comment', label: 'Comment', type: 'long_text', required: true }],
      async run({ sql, record, workspaceId, text }) {
        await sql.query('insert into hub_task_comments (workspace_id, task_id, content) values ($1, $2, $3)', [
          workspaceId,
          record?.id,
          text('comment'),
        ])
        return { record }
      },
    },
  },
  templates: [
    {
      name: 'Plan the week',
      text: 'Makes a task every Monday at 09:00',
      steps: [
        {
          step_type: 'trigger',
          action_type: 'scheduling.scheduled',
          config: { schedule: { frequency: 'weekly', time: '09:00', days_of_week: ['Mon'] } },
        },
        { step_type: 'action', action_type: 'create_task', config: { title: 'Plan the week', due_in_days: 0 } },
      ],
    },
  ],
})
