import { beforeAll, expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'viewer'>>>

beforeAll(async () => {
  team = await newTeam('owner', 'viewer')
  const { client } = team.people.owner
  const workspace_id = team.workspaceId
  const company_id = crypto.randomUUID()
  await client.from('hub_companies').insert({ id: company_id, workspace_id, name: 'Nordhem Living' }).throwOnError()
  const gallery = crypto.randomUUID()
  await client.from('hub_companies').insert({ id: gallery, workspace_id, name: 'Galleri Nordlys' }).throwOnError()
  await client.from('hub_deals').insert({ workspace_id, name: 'Retail launch', company_id }).throwOnError()
  await client.from('hub_deals').insert({ workspace_id, name: 'Vases', company_id: gallery }).throwOnError()
  const invoice = {
    workspace_id,
    invoice_number: 'INV-7',
    title: 'Tableware for the fair',
    company_id,
    status: 'draft',
  }
  await client.from('invoices').insert(invoice).throwOnError()
  await client.from('products').insert({ workspace_id, name: 'Speckled cup', sku: 'CUP-30' }).throwOnError()
  const person = { workspace_id, first_name: 'Işık', last_name: 'Müller', phone: '+47 912 34 567' }
  await client.from('hub_contacts').insert(person).throwOnError()
  for (const first_name of ['أحمد', 'احلام'])
    await client.from('hub_contacts').insert({ workspace_id, first_name }).throwOnError()
  const tasks = ['Fire the kiln, 100%', 'Nord side shelves'].map((title) => ({
    workspace_id,
    title,
    is_private: false,
  }))
  await client.from('hub_tasks').insert(tasks).throwOnError()
  await client.from('hub_tasks').insert({ workspace_id, title: 'Nordic salaries', is_private: true }).throwOnError()
})

it.each<['owner' | 'viewer', string, string[]]>([
  [
    'owner',
    'nord',
    ['Nordhem Living', 'Galleri Nordlys', 'Nordic salaries', 'Nord side shelves', 'Retail launch', 'Vases', 'INV-7'],
  ],
  ['viewer', 'nord', ['Nordhem Living', 'Galleri Nordlys', 'Nord side shelves', 'Retail launch', 'Vases']],
  ['viewer', 'nor liv', ['Nordhem Living', 'Retail launch']],
  ['viewer', 'n', ['Nordhem Living', 'Galleri Nordlys', 'Nord side shelves', 'Retail launch', 'Vases']],
  ['owner', 'cup-3', ['Speckled cup']],
  ['owner', 'for the fair', ['INV-7']],
  ['viewer', '0%', ['Fire the kiln, 100%']],
  ['viewer', 'müll', ['Işık Müller']],
  ['viewer', 'isik mul', ['Işık Müller']],
  ['viewer', 'احمد', ['أحمد']],
  ['viewer', 'أحلام', ['احلام']],
  ['viewer', ' ', []],
])('finds for %s by "%s" what they may see', async (who, p_query, names) => {
  const ask = { p_workspace_id: team.workspaceId, p_query }
  const { data } = await team.people[who].client.rpc('search_workspace', ask).throwOnError()
  expect(data.map((found) => (found as { name: string }).name)).toEqual(names)
})

it.each(['MÜLLER', 'muller', 'isik', '91234567', '+4791234567', '912 34 567', 'احمد', 'أحلام'])(
  'finds a contact by "%s"',
  async (p_text) => {
    const ask = { p_workspace_id: team.workspaceId, p_text }
    const { data } = await team.people.owner.client.rpc('find_contacts', ask).throwOnError()
    expect(data).toHaveLength(1)
  },
)

it('follows each change of a record, one by one and many at once', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const find = async (p_query: string) => {
    const { data } = await client.rpc('search_workspace', { p_workspace_id: workspace_id, p_query }).throwOnError()
    return data.map((found) => (found as { name: string }).name).toSorted()
  }
  const names = ['Blue bowl', 'Blue cup', 'Blue jar']
  const projects = names.map((name) => ({ id: crypto.randomUUID(), workspace_id, name }))
  await client.from('projects').insert(projects).throwOnError()
  const company = { id: crypto.randomUUID(), workspace_id, name: 'Havn' }
  await client.from('hub_companies').insert(company).throwOnError()
  const deal = { id: crypto.randomUUID(), workspace_id, name: 'Opening' }
  await client.from('hub_deals').insert(deal).throwOnError()
  expect([await find('blue'), await find('havn')]).toEqual([names, ['Havn']])

  await client.from('projects').update({ name: 'Green' }).eq('id', projects[0]!.id).throwOnError()
  await client
    .from('projects')
    .update({ deleted_at: new Date().toISOString() })
    .eq('id', projects[1]!.id)
    .throwOnError()
  await client.from('hub_deals').update({ company_id: company.id }).eq('id', deal.id).throwOnError()
  expect([await find('blue'), await find('green'), await find('havn')]).toEqual([
    ['Blue jar'],
    ['Green'],
    ['Havn', 'Opening'],
  ])
  await client.from('projects').delete().eq('workspace_id', workspace_id).throwOnError()
  expect(await find('green')).toEqual([])
})

it('finds nothing for a stranger', async () => {
  const { people } = await newTeam('owner')
  const ask = { p_workspace_id: team.workspaceId, p_query: 'nord' }
  const { data } = await people.owner.client.rpc('search_workspace', ask).throwOnError()
  expect(data).toEqual([])
})

it('finds an invoice in its list by its title', async () => {
  const { client } = team.people.owner
  const wish = { p_workspace_id: team.workspaceId, p_search: 'for the fair' }
  const { data } = await client.rpc('filter_invoices', { ...wish, p_today: '2026-05-01' }).throwOnError()
  expect(data).toMatchObject([{ invoice_number: 'INV-7' }])
})
