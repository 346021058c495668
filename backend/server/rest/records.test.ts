import { beforeAll, expect, it } from 'vitest'
import { newVisitor } from '~/tools/testPeople'

const client = newVisitor()
const company = crypto.randomUUID()
const [ann, bo] = [crypto.randomUUID(), crypto.randomUUID()]
let workspace = ''

beforeAll(async () => {
  await client.auth.signInWithPassword({ email: 'maya@halden.example', password: process.env.SAMPLE_PASSWORD! })
  const { data } = await client.from('workspaces').select('id').limit(1).single().throwOnError()
  workspace = data.id
  await client.from('hub_companies').insert({ id: company, workspace_id: workspace, name: 'Kiln & Co' }).throwOnError()
  const people = [
    { id: ann, workspace_id: workspace, first_name: 'Ann', company_id: company, tags: ['a b', 'c"d'] },
    { id: bo, workspace_id: workspace, first_name: 'Bo', lead_status: 'new' },
  ]
  await client.from('hub_contacts').insert(people).throwOnError()
  return async () => {
    await client.from('hub_contacts').delete().in('id', [ann, bo])
    await client.from('hub_companies').delete().eq('id', company)
  }
})

it('embeds records both ways and counts without them', async () => {
  const { data, count } = await client
    .from('hub_contacts')
    .select('first_name, tags, company:hub_companies(name, hub_contacts(id))', { count: 'exact' })
    .in('id', [ann, bo])
    .order('first_name')
    .range(0, 0)
    .throwOnError()
  expect(count).toBe(2)
  expect(data).toEqual([
    { first_name: 'Ann', tags: ['a b', 'c"d'], company: { name: 'Kiln & Co', hub_contacts: [{ id: ann }] } },
  ])
})

it('refuses a row of a workspace that is not the caller’s', async () => {
  const { error, status } = await client.from('hub_contacts').insert({ workspace_id: crypto.randomUUID() })
  expect(status).toBe(403)
  expect(error).toMatchObject({ code: '42501' })
})
