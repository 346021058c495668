import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('writes down each change of a record once, with the workflow events and the log that belong to it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, userId } = people.owner
  const id = crypto.randomUUID()
  const deal = { id, workspace_id, name: 'Vases', value: 100, currency: 'EUR', custom_fields: { priority: 'low' } }
  await client.from('hub_deals').insert(deal).throwOnError()
  await client.from('hub_deals').update({ stage: 'won', value: 150 }).eq('id', id).throwOnError()
  await client
    .from('hub_deals')
    .update({ custom_fields: { priority: 'high' } })
    .eq('id', id)
    .throwOnError()
  // Stored again as it is, it has not changed.
  await client.from('hub_deals').update({ value: 150 }).eq('id', id).throwOnError()

  const history = client.from('hub_business_timeline').select('title, description, actor_id, metadata')
  expect((await history.order('created_at').throwOnError()).data).toEqual([
    { title: 'Created deal: Vases', description: null, actor_id: userId, metadata: { value: 100, currency: 'EUR' } },
    {
      title: 'Updated deal: Vases',
      description: 'stage: lead → won, value: 100 → 150',
      actor_id: userId,
      metadata: { updates: { stage: 'won', value: 150 }, previous: { name: 'Vases', stage: 'lead', value: 100 } },
    },
    {
      title: 'Updated deal: Vases',
      description: null,
      actor_id: userId,
      metadata: {
        updates: { priority: 'high' },
        previous: { name: 'Vases', stage: 'won', value: 150, priority: 'low' },
      },
    },
  ])
  const { data: events } = await client.from('events').select('event_type, payload').order('created_at').throwOnError()
  expect(events.map(({ event_type }) => event_type).sort()).toEqual([
    'DEAL_CREATED',
    'SALES.DEAL.CREATED',
    'SALES.DEAL.STAGE_CHANGED',
    'SALES.DEAL.UPDATED',
    'SALES.DEAL.UPDATED',
  ])
  expect(events.find(({ event_type }) => event_type === 'SALES.DEAL.STAGE_CHANGED')?.payload).toEqual({
    entity_type: 'deal',
    entity_id: id,
    data: { name: 'Vases', stage: 'won', value: 150, omnar_tenant_id: workspace_id },
  })
  // The change of its stage has words of its own, and stands there once.
  const log = client.from('activity_log').select('action, user_id, details').order('created_at')
  expect((await log.throwOnError()).data).toMatchObject([
    { action: 'deal_created', user_id: userId, details: { category: 'crm', entity_name: 'Vases' } },
    { action: 'deal_stage_changed', user_id: userId, details: { category: 'crm', deal_id: id, stage: 'won' } },
    {
      action: 'deal_updated',
      details: { changes: [{ field: 'priority', oldValue: 'low', newValue: 'high' }] },
    },
  ])
})

it('tells what was deleted, one by one or together, but not what went with its workspace', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const companies = ['Ingrid’s', 'Henrik’s', 'Elsa’s'].map((name) => ({
    id: crypto.randomUUID(),
    workspace_id,
    name,
  }))
  await client.from('hub_companies').insert(companies).throwOnError()
  const [one, ...others] = companies.map(({ id }) => id)
  await client.from('hub_companies').delete().eq('id', one!).throwOnError()
  await client.from('hub_companies').delete().in('id', others).throwOnError()
  const deleted = client.from('hub_business_timeline').select('title, metadata').eq('activity_type', 'deleted')
  const { data } = await deleted.order('title', { ascending: false }).throwOnError()
  expect(data.map(({ title }) => title)).toEqual([
    'Deleted company: Ingrid’s',
    ...Array(2).fill('Company deleted (bulk)'),
  ])
  expect(data[0]?.metadata).toMatchObject({ deleted_company: { name: 'Ingrid’s' } })
})

it('puts thousands away at once, with a line about each, and finds them again once they are back', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const count = 2500
  const rows = Array.from({ length: count }, (_, index) => ({
    id: crypto.randomUUID(),
    workspace_id,
    first_name: `Visitor ${index}`,
    import_source: 'csv',
  }))
  await client.from('hub_contacts').insert(rows).throwOnError()
  const change = (deleted_at: string | null) =>
    client
      .rpc('change_records', { p_kind: 'contact', p_changes: rows.map(({ id }) => ({ id, deleted_at })) })
      .throwOnError()
  const told = async (action: string) => {
    const lines = client.from('activity_log').select('id', { count: 'exact', head: true }).eq('action', action)
    return (await lines.throwOnError()).count
  }
  const found = async () => {
    const wish = { p_workspace_id: workspace_id, p_query: 'Visitor 2499' }
    return (await client.rpc('search_workspace', wish).throwOnError()).data.map(({ name }) => name)
  }
  await change(new Date().toISOString())
  expect([await told('contact_trashed'), await found()]).toEqual([count, []])
  await change(null)
  expect([await told('contact_restored'), await found()]).toEqual([count, ['Visitor 2499']])
})

it('shows the history of a record to whoever sees that record, and to nobody else', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const id = crypto.randomUUID()
  await owner.client.from('hub_tasks').insert({ id, workspace_id, title: 'Fire the kiln' }).throwOnError()
  const seenBy = async ({ client }: typeof owner) => {
    const { data } = await client.rpc('record_timeline', { p_kind: 'task', p_record_id: id }).throwOnError()
    return data.map(({ title }) => title)
  }
  expect(await seenBy(editor)).toEqual(['Created task: Fire the kiln'])
  await owner.client.from('hub_tasks').update({ is_private: true }).eq('id', id).throwOnError()
  expect(await seenBy(owner)).toHaveLength(2)
  expect(await seenBy(editor)).toEqual([])
  expect((await editor.client.from('hub_business_timeline').select('id').throwOnError()).data).toEqual([])
})
