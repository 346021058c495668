import { automationApp, type AutomationRecord } from '~/backend/server/automations/automationApp'
import { requireRow } from '~/backend/server/automations/requireRow'

const stages = [
  { value: 'lead', label: 'Lead' },
  { value: 'qualified', label: 'Qualified' },
  { value: 'proposal', label: 'Proposal' },
  { value: 'negotiation', label: 'Negotiation' },
  { value: 'won', label: 'Won' },
  { value: 'lost', label: 'Lost' },
]

const deal: AutomationRecord = {
  kind: 'deal',
  label: 'Deal',
  fields: [
    { key: 'name', label: 'Name', type: 'text' },
    { key: 'stage', label: 'Stage', type: 'text', options: stages },
    { key: 'value', label: 'Value', type: 'number', currency: 'currency' },
    { key: 'currency', label: 'Currency', type: 'text' },
    { key: 'company', label: 'Company', type: 'text' },
    { key: 'contact', label: 'Contact', type: 'text' },
    { key: 'email', label: 'Email of the contact', type: 'text' },
    { key: 'owner', label: 'Owner', type: 'text', value_source: 'members' },
    { key: 'close_date', label: 'Expected close', type: 'date' },
    { key: 'tasks', label: 'Open tasks', type: 'array' },
  ],
  told: { name: 'name', facts: ['company', 'value', 'stage', 'owner'] },
  read: `select d.name, case when d.is_won then 'won' when d.is_closed then 'lost' else d.stage end as stage, d.value::float8 as value, d.currency,
      c.name as company, p.full_name as contact, p.email, o.display_name as owner, d.owner_id, d.expected_close_date::text as close_date,
      array(select jsonb_build_object('name', title) from hub_tasks where related_deal_id = d.id and completed_at is null and deleted_at is null
        order by created_at) as tasks
    from hub_deals d left join hub_companies c on c.id = d.company_id left join hub_contacts p on p.id = d.contact_id
      left join profiles o on o.user_id = d.owner_id
    where d.id = $1 and d.deleted_at is null`,
}

const contact: AutomationRecord = {
  kind: 'contact',
  label: 'Contact',
  fields: [
    { key: 'name', label: 'Name', type: 'text' },
    { key: 'email', label: 'Email', type: 'text' },
    { key: 'phone', label: 'Phone', type: 'text' },
    { key: 'job_title', label: 'Job title', type: 'text' },
    { key: 'company', label: 'Company', type: 'text' },
    { key: 'source', label: 'Source', type: 'text' },
    { key: 'tags', label: 'Tags', type: 'array' },
  ],
  told: { name: 'name', facts: ['company', 'job_title', 'email'] },
  read: `select p.full_name as name, p.email, coalesce(p.phone, p.mobile) as phone, p.job_title, c.name as company, p.lead_source as source,
      coalesce(p.tags, '{}') as tags
    from hub_contacts p left join hub_companies c on c.id = p.company_id where p.id = $1 and p.deleted_at is null`,
}

export default automationApp({
  name: 'Sales',
  icon: 'handshake',
  order: 10,
  app: 'crm',
  triggers: {
    'deal.stage_changed': { name: 'A deal’s stage changes', icon: 'handshake', record: deal },
    'deal.created': { name: 'A deal is added', icon: 'handshake', record: deal },
    'deal.updated': { name: 'A deal is changed', icon: 'handshake', record: deal },
    'contact.created': {
      name: 'A contact is added',
      text: 'Not when a list is imported',
      icon: 'contact',
      record: contact,
    },
  },
  actions: {
    move_deal: {
      name: 'Move the deal',
      text: 'Puts it into another stage',
      icon: 'handshake',
      needs: 'deal',
      settings: [{ key: 'stage', label: 'Stage', type: 'choice', required: true, options: stages }],
      async run({ sql, record, text }) {
        requireRow(
          await sql.query('update hub_deals set stage = $2 where id = $1 returning id', [record?.id, text('stage')]),
        )
        return { record }
      },
    },
    tag_contact: {
      name: 'Tag the contact',
      icon: 'tag',
      needs: 'contact',
      settings: [{ key: 'tag', label: 'Tag', type: 'text', required: true }],
      async run({ sql, record, text }) {
        // Where the field that it names is empty there is nothing to add.
        if (!text('tag')) return undefined
        const add = `update hub_contacts set tags = array_append(array_remove(coalesce(tags, '{}'), $2), $2) where id = $1 returning id`
        requireRow(await sql.query(add, [record?.id, text('tag')]))
        return { record }
      },
    },
    add_contact_note: {
      name: 'Write a note on the contact',
      icon: 'notebook-pen',
      needs: 'contact',
      settings: [{ key: 'note', label: 'Note', type: 'long_text', required: true }],
      async run({ sql, record, workspaceId, text }) {
        await sql.query('insert into hub_crm_notes (workspace_id, contact_id, content) values ($1, $2, $3)', [
          workspaceId,
          record?.id,
          text('note'),
        ])
        return { record }
      },
    },
  },
  templates: [
    {
      name: 'Start the work when a deal is won',
      text: 'Makes a task for the handover as soon as a deal is won',
      steps: [
        { step_type: 'trigger', action_type: 'sales.deal.stage_changed', config: {} },
        {
          step_type: 'condition',
          action_type: 'condition',
          config: { conditions: [{ field: 'deal.stage', operator: 'equals', value: 'won' }] },
        },
        {
          step_type: 'action',
          action_type: 'create_task',
          config: { title: 'Hand over {{deal.name}}', due_in_days: 2, priority: 'high' },
        },
      ],
    },
    {
      name: 'Ask why a deal was lost',
      text: 'Makes a task a week after, while the customer still remembers',
      steps: [
        { step_type: 'trigger', action_type: 'sales.deal.stage_changed', config: {} },
        {
          step_type: 'condition',
          action_type: 'condition',
          config: { conditions: [{ field: 'deal.stage', operator: 'equals', value: 'lost' }] },
        },
        {
          step_type: 'action',
          action_type: 'create_task',
          config: { title: 'Ask {{deal.company}} why it was not us', due_in_days: 7 },
        },
      ],
    },
    {
      name: 'Welcome a new contact',
      text: 'Reminds you to say hello within a day',
      steps: [
        { step_type: 'trigger', action_type: 'sales.contact.created', config: {} },
        {
          step_type: 'action',
          action_type: 'create_task',
          config: { title: 'Say hello to {{contact.name}}', due_in_days: 1 },
        },
      ],
    },
  ],
})
