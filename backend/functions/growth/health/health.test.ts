import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'

const backend = backendItself()
const day = (ago: number) => new Date(Date.now() - ago * 86_400_000).toISOString()

it('names what speaks for the leaving of a customer, and what to do', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('editor')
  const [angry, happy] = [crypto.randomUUID(), crypto.randomUUID()]
  const own = { workspace_id }
  await backend
    .from('hub_companies')
    .insert([
      { ...own, id: angry, name: 'Havn', created_at: day(400) },
      { ...own, id: happy, name: 'Nordhem', created_at: day(2) },
    ])
    .throwOnError()
  await backend
    .from('hub_crm_activities')
    .insert([
      { ...own, company_id: angry, activity_type: 'call', activity_date: day(100) },
      // Mails to many are no talk.
      { ...own, company_id: angry, activity_type: 'email_outbound_sent', activity_date: day(1) },
    ])
    .throwOnError()
  const ticket = { ...own, company_id: angry, subject: 'Chipped plates', created_at: day(120) }
  await backend
    .from('hub_support_tickets')
    .insert([
      { ...ticket, priority: 'urgent', status: 'new' },
      { ...ticket, priority: 'urgent', status: 'closed' },
    ])
    .throwOnError()
  await backend
    .from('hub_deals')
    .insert({ ...own, company_id: angry, name: 'Bowls', stage: 'lost' })
    .throwOnError()
  const ask = (more: object) => callFunction(people.editor.client, 'intelligence-analyze', { workspace_id, ...more })
  await ask({ company_id: angry })
  await ask({ company_id: happy })
  await ask({ company_id: angry })
  const read = people.editor.client.from('hub_customer_states').select('id, churn_risk, key_signals')
  const { data } = await read.order('churn_risk', { ascending: false }).throwOnError()
  expect(data).toMatchObject([
    {
      churn_risk: 0.9,
      key_signals: [
        { kind: 'tickets', count: 1 },
        { kind: 'talk', count: 100 },
        { kind: 'deals', count: 1 },
      ],
    },
    { churn_risk: 0, key_signals: [] },
  ])
  const next = (at: number) =>
    callFunction(people.editor.client, 'intelligence-nba', { workspace_id, customer_state_id: data[at]!.id })
  expect(await next(0)).toMatchObject({ should_act: true, action: 'solve_tickets' })
  expect(await next(1)).toMatchObject({ should_act: false, action: 'do_nothing' })

  // Several at once: one that is gone leaves the others, and a step is kept once while it is open.
  const many = { workspace_id, customer_state_ids: [...data.map(({ id }) => id), crypto.randomUUID()] }
  expect(await callFunction(people.editor.client, 'intelligence-analyze-batch', many)).toEqual({
    total: 3,
    succeeded: 2,
    failed: 1,
    highRiskCount: 1,
    nbaGenerated: 1,
  })
  const { client } = people.editor
  const steps = async () =>
    (await client.from('hub_intelligence_actions').select('id, action, status, outcome').throwOnError()).data
  const [step] = await steps()
  expect(await steps()).toEqual([{ id: step!.id, action: 'solve_tickets', status: 'pending', outcome: null }])
  const decide = (p_is_taken: boolean) =>
    client.rpc('decide_next_step', { p_id: step!.id, p_is_taken, p_task_title: 'Solve the tickets of Havn' })
  await decide(true).throwOnError()
  await decide(false).throwOnError()
  const { data: tasks } = await client.from('hub_tasks').select('id, title, related_company_id').throwOnError()
  expect(tasks).toEqual([{ id: tasks[0]!.id, title: 'Solve the tickets of Havn', related_company_id: angry }])
  expect(await steps()).toMatchObject([{ status: 'accepted', outcome: `task:${tasks[0]!.id}` }])
  // What somebody has decided rests for a while.
  expect(await next(0)).toMatchObject({ should_act: false })

  const stranger = (await newTeam('editor')).people.editor.client
  const sent = { workspace_id, company_id: angry }
  expect(await callFunction(stranger, 'intelligence-analyze', sent)).toEqual({ refused: 403 })
})

it('looks anew at contacts, too, once everybody is looked at', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('editor')
  const { client } = people.editor
  const contact = { workspace_id, id: crypto.randomUUID(), first_name: 'Lea' }
  await client.from('hub_contacts').insert(contact).throwOnError()
  const ticket = { workspace_id, id: crypto.randomUUID(), subject: 'Chips', priority: 'urgent', status: 'new' }
  await client
    .from('hub_support_tickets')
    .insert({ ...ticket, contact_id: contact.id })
    .throwOnError()
  const risk = async (whose: object) => {
    await callFunction(client, 'intelligence-analyze', { workspace_id, ...whose })
    const state = client.from('hub_customer_states').select('churn_risk').eq('contact_id', contact.id)
    return (await state.single().throwOnError()).data.churn_risk
  }
  expect(await risk({ contact_id: contact.id })).toBe(0.4)
  await client.from('hub_support_tickets').update({ status: 'resolved' }).eq('id', ticket.id).throwOnError()
  expect(await risk({ everyone: true })).toBe(0)
})
