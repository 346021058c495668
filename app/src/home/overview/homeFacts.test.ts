import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

it("tells each person what presses them, and nothing of a colleague's", async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const backend = backendItself()
  const of = { workspace_id: workspaceId }
  const deal = { ...of, stage: 'proposal', owner_id: owner.userId, expected_close_date: '2026-05-20' }
  const deals = [
    { ...deal, name: 'small', value: 10 },
    { ...deal, name: 'large', value: 900 },
    { ...deal, name: 'won', value: 5000, stage: 'won' },
  ]
  await backend.from('hub_deals').insert(deals).throwOnError()
  const tasks = [
    { ...of, title: 'late', assigned_to: editor.userId, due_date: '2026-05-13', status: 'todo' },
    { ...of, title: 'due today', assigned_to: editor.userId, due_date: '2026-05-14', status: 'todo' },
    { ...of, title: 'done', assigned_to: owner.userId, due_date: '2026-05-01', status: 'done' },
  ]
  await backend.from('hub_tasks').insert(tasks).throwOnError()
  const approval = { ...of, entity_type: 'deal', approval_type: 'deal_discount', trigger_context: { title: 'Price' } }
  await backend.from('workflow_approvals').insert(approval).throwOnError()

  const factsOf = async ({ client }: typeof owner) => {
    const scope = { p_workspace_id: workspaceId, p_today: '2026-05-14' }
    const { data } = await client.rpc('get_home_facts', scope).throwOnError()
    return data.map(({ fact, label, total }) => [fact, label, total])
  }
  expect(await factsOf(owner)).toEqual([
    ['deal_closing', 'large', 2],
    ['approval', 'Price', 1],
  ])
  expect(await factsOf(editor)).toEqual([['task_overdue', 'late', 1]])
})

it('names the largest invoice and deal by what they are worth, whatever their currency', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const company = { workspace_id, entity_name: 'Kiln', currency: 'EUR' }
  await backendItself().from('equity_entities').insert(company).throwOnError()
  const rate = { workspace_id, base_currency: 'JPY', target_currency: 'EUR', rate: 0.006 }
  const days = ['2026-05-14', new Date().toISOString().slice(0, 10)]
  await client
    .from('currency_exchange_rates')
    .insert(days.map((effective_date) => ({ ...rate, effective_date })))
    .throwOnError()
  const deal = { workspace_id, stage: 'lead', owner_id: people.owner.userId, expected_close_date: '2026-05-20' }
  const deals = [
    { ...deal, name: 'Paris', value: 900, currency: 'EUR' },
    { ...deal, name: 'Kyoto', value: 9000, currency: 'JPY' },
  ]
  await client.from('hub_deals').insert(deals).throwOnError()
  const bill = async (currency: string, unit_price: number) => {
    const id = crypto.randomUUID()
    const days = { issue_date: '2026-04-01', due_date: '2026-05-01' }
    const items = [{ description: 'Plates', quantity: 1, unit_price }]
    await client
      .from('invoices')
      .insert({ id, workspace_id, currency, tax_rate: 0, ...days, items })
      .throwOnError()
    await client.rpc('approve_invoice', { p_invoice_id: id }).throwOnError()
    return id
  }
  const large = await bill('EUR', 900)
  await bill('JPY', 9000)
  const scope = { p_workspace_id: workspace_id, p_today: '2026-05-14' }
  const { data } = await client.rpc('get_home_facts', scope).throwOnError()
  expect(data.find(({ fact }) => fact === 'invoice_overdue')).toMatchObject({ id: large, total: 2 })
  expect(data.find(({ fact }) => fact === 'deal_closing')).toMatchObject({ label: 'Paris', total: 2 })
})
