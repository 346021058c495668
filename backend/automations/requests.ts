import { automationApp, AutomationProblem, type AutomationRecord } from '~/backend/server/automations/automationApp'
import { priorities } from '~/backend/server/automations/priorities'

const statuses = ['new', 'accepted', 'escalated', 'completed', 'rejected', 'closed'].map((value) => ({
  value,
  label: value.charAt(0).toUpperCase() + value.slice(1),
}))

const request: AutomationRecord = {
  kind: 'request',
  label: 'Request',
  fields: [
    { key: 'number', label: 'Number', type: 'text' },
    { key: 'title', label: 'Title', type: 'text' },
    { key: 'type', label: 'Kind', type: 'text' },
    { key: 'status', label: 'Status', type: 'text', options: statuses },
    { key: 'priority', label: 'Priority', type: 'text', options: priorities },
    { key: 'asked_by', label: 'Asked by', type: 'text', value_source: 'members' },
  ],
  told: { name: 'title', facts: ['number', 'type', 'priority', 'asked_by'] },
  read: `select r.request_number as number, r.title, t.name as type, r.status, r.priority, p.display_name as asked_by, r.requested_by as asked_by_id
    from hub_work_requests r left join hub_request_types t on t.id = r.request_type_id left join profiles p on p.user_id = r.requested_by
    where r.id = $1`,
}

export default automationApp({
  name: 'Requests',
  icon: 'inbox',
  order: 30,
  triggers: {
    'request.created': { name: 'Somebody asks for something', icon: 'inbox', record: request },
    'request.status_changed': { name: 'A request’s status changes', icon: 'inbox', record: request },
  },
  actions: {
    create_request: {
      name: 'Create a request',
      icon: 'inbox',
      settings: [
        { key: 'title', label: 'Title', type: 'text', required: true },
        { key: 'assign_to', label: 'For', type: 'people' },
        { key: 'description', label: 'Description', type: 'long_text' },
      ],
      async run({ sql, workspaceId, personId, pool, text }) {
        const [person] = pool.flatMap(({ people }) => people)
        if (pool.length > 0 && !person) throw new AutomationProblem('nobody_there')
        const [made] = await sql.query<{ id: string }>(
          `insert into hub_work_requests (workspace_id, title, description, requested_by, assigned_to) values ($1, $2, $3, $4, $5) returning id`,
          [workspaceId, text('title').slice(0, 500), text('description') || null, personId, person ?? null],
        )
        return { record: made && { kind: 'request', id: made.id } }
      },
    },
  },
  templates: [
    {
      name: 'Turn requests into tasks',
      text: 'Makes a task for whatever colleagues ask for',
      steps: [
        { step_type: 'trigger', action_type: 'requests.request.created', config: {} },
        {
          step_type: 'action',
          action_type: 'create_task',
          config: { title: '{{request.title}}', description: '{{request.asked_by}} asked for it: {{request.number}}' },
        },
      ],
    },
  ],
})
