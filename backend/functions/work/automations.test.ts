import { beforeAll, expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
let team: Team
beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'viewer')
})

const trigger = (action_type: string, config = {}) => ({ id: 't', step_type: 'trigger', action_type, config })
const action = (action_type: string, config = {}) => ({ id: 'a', step_type: 'action', action_type, config })
/** Only where the deal belongs to this person, by id or by name. */
const onlyOf = (person: string) => ({
  id: 'o',
  step_type: 'condition',
  action_type: 'condition',
  config: { conditions: [{ field: 'deal.owner', operator: 'equals', value: person }] },
})
const onlyWon = {
  id: 'c',
  step_type: 'condition',
  action_type: 'condition',
  config: { conditions: [{ field: 'deal.stage', operator: 'equals', value: 'won' }] },
}

async function automate(steps: Json[], by: keyof Team['people'] = 'owner') {
  const row = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Handover', is_active: true, steps }
  await team.people[by].client.from('flow_automations').insert(row).throwOnError()
  return row.id
}
async function newDeal(name: string) {
  const row = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name, stage: 'proposal' }
  await team.people.owner.client.from('hub_deals').insert(row).throwOnError()
  return row.id
}
const move = (id: string, stage: string) =>
  team.people.owner.client.from('hub_deals').update({ stage }).eq('id', id).throwOnError()
/** Until nothing is left to do: what ends between two looks may have begun something new. */
async function settle() {
  for (let quiet = 0; quiet < 2; quiet++) {
    if ((await runJobs('start-workflows')) + (await runJobs('run-automation')) > 0) quiet = -1
  }
}
const runsOf = async (automation_id: string) => {
  const runs = team.people.viewer.client
    .from('flow_automation_runs')
    .select('status, reason, results')
    .order('created_at')
  return (await runs.eq('automation_id', automation_id).throwOnError()).data
}

it('makes a task when a deal is won, and calls other stages no failure', async () => {
  const id = await automate([
    trigger('sales.deal.stage_changed'),
    onlyWon,
    action('create_task', { title: 'Pack for {{deal.name}}' }),
  ])
  const deal = await newDeal('Fjord {{deal.stage}}')
  await move(deal, 'negotiation')
  await settle()
  // Two moves in a row are one success.
  await move(deal, 'qualified')
  await move(deal, 'won')
  await settle()
  const { data } = await team.people.editor.client.from('hub_tasks').select('title').eq('related_deal_id', deal)
  expect(data).toEqual([{ title: 'Pack for Fjord {{deal.stage}}' }])
  const ends = (await runsOf(id)).map(({ status }) => status)
  // The first of the two moves may have had a run of its own before the second came.
  expect([ends.pop(), new Set(ends)]).toEqual(['completed', new Set(['skipped'])])
})

it('knows people by their ids, whatever they are called by now, and still by the names that older conditions hold', async () => {
  const { owner, editor } = team.people
  const { data } = await owner.client
    .from('profiles')
    .select('display_name')
    .eq('user_id', owner.userId)
    .single()
    .throwOnError()
  const steps = (person: string) => [
    trigger('sales.deal.created'),
    onlyOf(person),
    action('create_task', { title: 'Call' }),
  ]
  const ids = [
    await automate(steps(owner.userId)),
    await automate(steps(data.display_name ?? '')),
    await automate(steps(editor.userId)),
  ]
  const row = { workspace_id: team.workspaceId, name: 'Cups', stage: 'lead', owner_id: owner.userId }
  await owner.client.from('hub_deals').insert(row).throwOnError()
  await settle()
  const ends = await Promise.all(ids.map(async (id) => (await runsOf(id))[0]?.status))
  expect(ends).toEqual(['completed', 'completed', 'skipped'])
  await owner.client.from('flow_automations').delete().in('id', ids).throwOnError()
})

it('gives the task that a request becomes to whom it is for, on its day', async () => {
  const { owner, editor } = team.people
  const id = await automate([
    trigger('requests.request.created'),
    action('create_task', { title: '{{request.title}}' }),
  ])
  const request = {
    workspace_id: team.workspaceId,
    title: 'New shelf labels',
    assigned_to: editor.userId,
    due_at: '2027-02-03',
  }
  await owner.client
    .from('hub_work_requests')
    .insert({ ...request, requested_by: owner.userId, status: 'new' })
    .throwOnError()
  await settle()
  const { data } = await editor.client.from('hub_tasks').select('assigned_to, due_date').eq('title', request.title)
  expect(data).toEqual([{ assigned_to: editor.userId, due_date: request.due_at }])
  await owner.client.from('flow_automations').delete().eq('id', id).throwOnError()
})

it('follows branches, repeats steps for each item, and runs others side by side', async () => {
  const note = (id: string, note: string) => ({ id, type: 'action', category: 'add_contact_note', config: { note } })
  const id = await automate([
    trigger('sales.contact.created'),
    {
      id: 's',
      step_type: 'switch',
      action_type: 'switch',
      config: {
        field: 'contact.job_title',
        cases: [{ id: 'buyer', value: 'Buyer', lanes: [[note('b', 'Send the price list')]] }],
        default_lanes: [[note('e', 'Ask what they do')]],
      },
    },
    {
      id: 'l',
      step_type: 'loop',
      action_type: 'loop',
      config: { list: 'contact.tags', loop_lanes: [[note('i', 'Likes {{item}}')]] },
    },
    {
      id: 'p',
      step_type: 'parallel',
      action_type: 'parallel',
      config: {
        lanes: [[note('one', 'One')], [{ ...note('x', ''), category: 'no_such_action' }], [note('two', 'Two')]],
      },
    },
    action('add_contact_note', { note: 'Never written' }),
  ])
  const contact = {
    id: crypto.randomUUID(),
    workspace_id: team.workspaceId,
    first_name: 'Ingrid',
    job_title: 'buyer',
    tags: ['oak', 'tea'],
  }
  // Nothing begins for those who come with a list.
  const listed = { ...contact, id: crypto.randomUUID(), import_source: 'csv' }
  await team.people.owner.client.from('hub_contacts').insert([contact, listed]).throwOnError()
  await settle()
  const { data } = await team.people.owner.client.from('hub_crm_notes').select('content').eq('contact_id', contact.id)
  expect(data?.map(({ content }) => content).toSorted()).toEqual([
    'Likes oak',
    'Likes tea',
    'One',
    'Send the price list',
    'Two',
  ])
  expect(await runsOf(id)).toMatchObject([{ status: 'failed', reason: 'unknown_action' }])
})

it.each([
  ['goes on after the steps that are done', 'completed', ['After the crash']],
  ['ends after one that has failed', 'failed', []],
])('%s when the server has ended meanwhile', async (_case, status, made) => {
  const workspace_id = team.workspaceId
  const id = crypto.randomUUID()
  const steps = [
    trigger('tasks.task.created'),
    action('create_task', { title: `Before the crash ${id}` }),
    action('create_task', { title: `After the crash ${id}` }),
  ]
  const results = [{ place: '0', step: 'a', status }]
  const backend = backendItself()
  await backend
    .from('flow_automation_runs')
    .insert({ id, workspace_id, status: 'running', steps, results })
    .throwOnError()
  const values = { run_id: id, workspace_id, acts_for: team.people.owner.userId, automations: [] }
  await backend.from('flow_run_values').insert(values).throwOnError()
  await settle()
  const { data } = await team.people.owner.client.from('hub_tasks').select('title').like('title', `%${id}`)
  expect(data).toEqual(made.map((title) => ({ title: `${title} ${id}` })))
  const run = await backend.from('flow_automation_runs').select('status').eq('id', id).single()
  expect(run.data).toEqual({ status })
})

it('ends a run that would have more than a hundred steps', async () => {
  const check = { id: 'c', type: 'condition', category: 'condition', config: { conditions: [] } }
  const loop = { list: 'contact.tags', loop_lanes: [[check]] }
  const id = await automate([
    trigger('sales.contact.created'),
    { id: 'l', step_type: 'loop', action_type: 'loop', config: loop },
  ])
  const tags = Array.from({ length: 120 }, (_, index) => `tag ${index}`)
  const contact = { workspace_id: team.workspaceId, first_name: 'Ingrid', tags }
  await team.people.owner.client.from('hub_contacts').insert(contact).throwOnError()
  await settle()
  expect(await runsOf(id)).toMatchObject([{ status: 'failed', reason: 'too_many_steps' }])
  // Beside all other tests a hundred steps take a while.
}, 90_000)

it('stops what would start itself for ever, and tells who made it', async () => {
  const id = await automate([trigger('tasks.task.created'), action('create_task', { title: 'Again' })], 'editor')
  await team.people.owner.client
    .from('hub_tasks')
    .insert({ workspace_id: team.workspaceId, title: 'Once' })
    .throwOnError()
  await settle()
  const runs = await runsOf(id)
  expect(runs.map(({ status }) => status)).toEqual(['completed', 'completed', 'completed', 'failed'])
  expect(runs.at(-1)?.reason).toBe('started_itself')
  const { client } = team.people.editor
  const { data } = await client.from('flow_automations').select('is_active, stopped_reason').eq('id', id).single()
  expect(data).toEqual({ is_active: false, stopped_reason: 'started_itself' })
  const { data: news } = await client.from('notifications').select('link').eq('type', 'automation_stopped')
  expect(news).toEqual([{ link: `/essentials/flow/automations/${id}` }])
})

it('lets what comes to rest by itself go on', async () => {
  const deal = await newDeal('Fjord')
  const id = await automate([trigger('sales.deal.updated'), action('move_deal', { stage: 'negotiation' })])
  const { client } = team.people.owner
  await client.from('hub_deals').update({ value: 900 }).eq('id', deal).throwOnError()
  await settle()
  expect(await runsOf(id)).toMatchObject([{ status: 'completed' }, { status: 'completed' }])
  await client.from('flow_automations').delete().eq('id', id).throwOnError()
})

it('writes mails that start nothing where they arrive', async () => {
  const { workspaceId: workspace_id, people } = team
  const mailbox = (more: object) => ({
    id: crypto.randomUUID(),
    workspace_id,
    email_address: `help@${crypto.randomUUID()}.example`,
    ...more,
  })
  const [own, help] = [mailbox({ user_id: people.owner.userId }), mailbox({ mailbox_type: 'shared' })]
  const backend = backendItself()
  await backend.from('mail_mailboxes').insert([own, help]).throwOnError()
  const department = { workspace_id, department: 'support', mailbox_id: help.id, auto_create_tickets: true }
  await backend.from('workspace_department_mailboxes').insert(department).throwOnError()
  const id = await automate([
    trigger('support.ticket.created'),
    action('send_mail', { to: help.email_address, subject: 'New: {{ticket.subject}}', body: 'Who takes it?' }),
  ])
  await people.owner.client.from('hub_support_tickets').insert({ workspace_id, subject: 'Chipped' }).throwOnError()
  await settle()
  await runJobs('take-support-mail')
  await settle()
  expect(await runsOf(id)).toMatchObject([{ status: 'completed' }])
  const { data } = await people.owner.client.from('hub_support_tickets').select('subject').throwOnError()
  expect(data).toEqual([{ subject: 'Chipped' }])
})

it('does not begin what was switched off before its turn came', async () => {
  const { client, userId } = team.people.owner
  const steps = [trigger('scheduling.scheduled'), action('create_task', { title: 'Too late' })]
  const automation_id = await automate(steps)
  await client.from('flow_automations').update({ is_active: false }).eq('id', automation_id).throwOnError()
  const [run_id, workspace_id] = [crypto.randomUUID(), team.workspaceId]
  const backend = backendItself()
  await backend.from('flow_automation_runs').insert({ id: run_id, workspace_id, automation_id, steps }).throwOnError()
  const values = { run_id, workspace_id, acts_for: userId, automations: [automation_id] }
  await backend.from('flow_run_values').insert(values).throwOnError()
  await settle()
  expect(await runsOf(automation_id)).toEqual([])
})

it('hears of a ticket that comes in with whoever answers it', async () => {
  const { client, userId } = team.people.owner
  const notice = { assign_to: [{ type: 'user', user_ids: [userId] }], title: 'Yours: {{ticket.subject}}' }
  const id = await automate([trigger('support.ticket.assigned'), action('notify', notice)])
  const ticket = { workspace_id: team.workspaceId, subject: 'Cracked', assigned_to: userId }
  await client.from('hub_support_tickets').insert(ticket).throwOnError()
  await settle()
  expect(await runsOf(id)).toMatchObject([{ status: 'completed' }])
  await client.from('flow_automations').delete().eq('id', id).throwOnError()
})

it('reaches nothing that is closed to whoever switched it on, and ends when they leave', async () => {
  const { owner, editor } = team.people
  const workspace_id = team.workspaceId
  const id = await automate(
    [trigger('tasks.task.completed'), action('create_task', { title: 'Seen: {{task.title}}' })],
    'editor',
  )
  const finish = async (title: string, is_private: boolean) => {
    const task = { id: crypto.randomUUID(), workspace_id, title, is_private }
    await owner.client.from('hub_tasks').insert(task).throwOnError()
    await owner.client.from('hub_tasks').update({ status: 'done' }).eq('id', task.id).throwOnError()
    await settle()
  }
  await finish('Pay rise', true)
  expect(await runsOf(id)).toEqual([])
  // What a page only says has not happened.
  const forged = {
    trigger_type: 'tasks.task.completed',
    workspace_id,
    entity_type: 'task',
    entity_id: crypto.randomUUID(),
  }
  expect(await callFunction(team.people.viewer.client, 'workflow-fire-trigger', forged)).toMatchObject({
    triggered: true,
  })
  await settle()
  expect(await runsOf(id)).toEqual([])

  await backendItself().from('memberships').update({ role: 'viewer' }).eq('user_id', editor.userId).throwOnError()
  await finish('Sweep', false)
  await backendItself().from('memberships').update({ role: 'editor' }).eq('user_id', editor.userId).throwOnError()
  expect(await runsOf(id)).toMatchObject([{ status: 'failed', reason: 'left' }])
  const { data } = await owner.client.from('flow_automations').select('is_active').eq('id', id).single()
  expect(data).toEqual({ is_active: false })
})

it('comes round once after its time, also after several that were missed', async () => {
  const weekly = { schedule: { frequency: 'weekly', time: '09:00', days_of_week: ['Mon'] } }
  const id = await automate([
    trigger('scheduling.scheduled', weekly),
    action('create_task', { title: 'Plan the week' }),
  ])
  expect(await runJobs('start-scheduled-automation')).toBe(0)
  await runJobs('start-scheduled-automation', new Date(Date.now() + 22 * 24 * 3600_000))
  await settle()
  expect(await runsOf(id)).toMatchObject([{ status: 'completed' }])
  expect(await runJobs('start-scheduled-automation')).toBe(0)
})

it.each([
  [{ frequency: 'weekly', time: '09:00', days_of_week: ['Mon'] }, '2026-03-23T08:00:00Z', '2026-03-30T07:00:00+00:00'],
  [{ frequency: 'monthly', time: '08:30', day_of_month: 31 }, '2026-01-31T07:30:00Z', '2026-02-28T07:30:00+00:00'],
  [{ frequency: 'daily' }, '2026-05-04T06:59:00Z', '2026-05-04T07:00:00+00:00'],
  [{ frequency: 'every_15_min' }, '2026-05-04T06:45:00Z', '2026-05-04T07:00:00+00:00'],
  [{}, '2026-05-04T06:45:00Z', null],
])('finds the next time of %o by the clock of the place', async (schedule, after, next) => {
  const { data } = await team.people.owner.client.rpc('next_round', { schedule, zone: 'Europe/Oslo', after })
  expect(data).toBe(next)
})

it.each([
  ['approve', 'alone', ['Pay it back'], 'completed'],
  ['reject', 'alone', [], 'completed'],
  ['approve', 'in a branch', ['Pay it back'], 'completed'],
  ['reject', 'in a branch', [], 'completed'],
  // Nobody wants it any more by then.
  ['approve', 'switched off', [], 'failed'],
])('does what stands below a question only after a yes: %s, %s', async (answer, place, made, end) => {
  const { owner, editor } = team.people
  const subject = `May we ${answer} ${place}?`
  const ask = { assign_to: [{ type: 'user', user_ids: [editor.userId] }], subject }
  const lanes = [[{ id: 'a', type: 'action', category: 'ask_approval', config: ask }]]
  const id = await automate([
    trigger('sales.deal.created'),
    place === 'in a branch'
      ? { id: 'p', step_type: 'parallel', action_type: 'parallel', config: { lanes } }
      : action('ask_approval', ask),
    { ...action('create_task', { title: 'Pay it back' }), id: 'b' },
  ])
  const deal = await newDeal('Returned cups')
  await settle()
  const tasks = async () =>
    (await owner.client.from('hub_tasks').select('title').eq('related_deal_id', deal).throwOnError()).data
  expect([await tasks(), (await runsOf(id))[0]?.status]).toEqual([[], 'running'])

  if (place === 'switched off') {
    await owner.client.from('flow_automations').update({ is_active: false }).eq('id', id).throwOnError()
  }
  const open = editor.client.from('workflow_approvals').select('id').eq('trigger_context->>title', subject)
  const { data } = await open.single().throwOnError()
  await callFunction(editor.client, 'workflow-approval-action', { action: answer, approval_id: data.id })
  await settle()
  expect([(await tasks()).map(({ title }) => title), (await runsOf(id))[0]?.status]).toEqual([made, end])
  await owner.client.from('flow_automations').delete().eq('id', id).throwOnError()
})

it('asks people for an approval, and tells others what became of it', async () => {
  const { owner, editor, viewer } = team.people
  const to = (person: typeof editor) => ({ assign_to: [{ type: 'user', user_ids: [person.userId] }] })
  await automate([
    trigger('sales.deal.created'),
    action('ask_approval', { ...to(editor), subject: 'A price for {{deal.name}}' }),
  ])
  await automate([
    trigger('approvals.approval.decided'),
    action('notify', { ...to(viewer), title: '{{approval.subject}}: {{approval.status}}' }),
  ])
  const deal = await newDeal('Hotel Aurora')
  await settle()
  const { data } = await editor.client
    .from('workflow_approvals')
    .select('id, trigger_context')
    .eq('entity_id', deal)
    .single()
    .throwOnError()
  const facts = [{ label: 'Stage', value: 'Proposal', isOurs: true }]
  expect(data.trigger_context).toMatchObject({ record: { name: 'Hotel Aurora', facts: expect.arrayContaining(facts) } })
  await callFunction(editor.client, 'workflow-approval-action', { action: 'approve', approval_id: data.id })
  await settle()
  const { data: news } = await viewer.client
    .from('notifications')
    .select('title, source_user_id')
    .eq('type', 'automation')
  expect(news).toEqual([{ title: 'A price for Hotel Aurora: Approved', source_user_id: owner.userId }])
})

it('holds sharing a file until somebody of the group has said yes, also for its owner', async () => {
  const { owner, editor, viewer } = team.people
  const workspace_id = team.workspaceId
  const group = { id: crypto.randomUUID(), workspace_id, name: 'Sales' }
  await owner.client.from('user_groups').insert(group).throwOnError()
  await owner.client
    .from('user_group_members')
    .insert({ group_id: group.id, workspace_id, user_id: viewer.userId })
    .throwOnError()
  const guard = [
    trigger('dam.file.share'),
    action('ask_approval', { assign_to: [{ type: 'group', group_id: group.id }] }),
  ]
  await expect(automate(guard, 'editor')).rejects.toMatchObject({ code: '42501' })

  const file = { id: crypto.randomUUID(), workspace_id, name: 'Price list', user_id: editor.userId }
  await editor.client.from('assets').insert(file).throwOnError()
  const rule = async () => {
    const { data } = await editor.client.rpc('get_asset_rules', { p_asset_ids: [file.id] }).throwOnError()
    return data[0]?.share
  }
  expect(await rule()).toBe('allow')
  const id = await automate(guard)
  expect(await rule()).toBe('require_approval')
  const ask = {
    trigger_type: 'dam.file.share',
    approval_type: 'file_share',
    workspace_id,
    entity_type: 'file_share',
    entity_id: file.id,
  }
  const asked = await callFunction(editor.client, 'workflow-fire-trigger', ask)
  expect(asked).toMatchObject({
    triggered: true,
    requires_approval: true,
    existing_approval: false,
    approval_status: 'pending',
  })
  const decide = (client: typeof editor.client) =>
    callFunction(client, 'workflow-approval-action', { action: 'approve', approval_id: asked.approval_id })
  expect(await decide(editor.client)).toEqual({ refused: 403 })
  expect(await decide(viewer.client)).toEqual({ success: true })
  expect(await callFunction(editor.client, 'workflow-fire-trigger', ask)).toMatchObject({
    requires_approval: false,
    existing_approval: true,
    approval_id: asked.approval_id,
  })
  await owner.client.from('flow_automations').delete().eq('id', id).throwOnError()
})

it.each([
  ['create a task when a deal is won', ['sales.deal.stage_changed', 'condition', 'create_task']],
  ['When a new ticket arrives, notify people', ['support.ticket.created', 'notify']],
  ['Send a mail to every new contact when a contact is added', ['sales.contact.created', 'send_mail']],
  ['every Monday at 9:30 create a task “Plan the week”', ['scheduling.scheduled', 'create_task']],
  ['Lag en oppgave når et salg er vunnet', ['sales.deal.stage_changed', 'condition', 'create_task']],
  ['Hver mandag kl. 9: lag en oppgave', ['scheduling.scheduled', 'create_task']],
  ['Paint the kiln blue', []],
])('drafts “%s” from the words of the catalogue', async (prompt, steps) => {
  const { nodes } = await callFunction(team.people.owner.client, 'workflow-ai-generate', { prompt })
  expect(nodes.map(({ category }: { category: string }) => category)).toEqual(steps)
})

it('drafts nothing with apps that are switched off', async () => {
  const wish = { prompt: 'create a task when a deal is won', enabled_app_keys: ['tasks', 'notices'] }
  expect(await callFunction(team.people.owner.client, 'workflow-ai-generate', wish)).toEqual({ nodes: [] })
})
