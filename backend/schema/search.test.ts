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
  const invoice = { workspace_id, invoice_number: 'INV-7', company_id, status: 'draft' }
  await client.from('invoices').insert(invoice).throwOnError()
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
    ['Nordhem Living', 'Galleri Nordlys', 'Retail launch', 'Vases', 'INV-7', 'Nordic salaries', 'Nord side shelves'],
  ],
  ['viewer', 'nord', ['Nordhem Living', 'Galleri Nordlys', 'Retail launch', 'Vases', 'Nord side shelves']],
  ['viewer', 'nor liv', ['Nordhem Living', 'Retail launch']],
  ['viewer', 'n', ['Nordhem Living', 'Galleri Nordlys', 'Retail launch', 'Vases', 'Nord side shelves']],
  ['viewer', '0%', ['Fire the kiln, 100%']],
  ['viewer', ' ', []],
])('finds for %s by "%s" what they may see', async (who, p_query, names) => {
  const ask = { p_workspace_id: team.workspaceId, p_query }
  const { data } = await team.people[who].client.rpc('search_workspace', ask).throwOnError()
  expect(data.map((found) => (found as { name: string }).name)).toEqual(names)
})

it('finds nothing for a stranger', async () => {
  const { people } = await newTeam('owner')
  const ask = { p_workspace_id: team.workspaceId, p_query: 'nord' }
  const { data } = await people.owner.client.rpc('search_workspace', ask).throwOnError()
  expect(data).toEqual([])
})
