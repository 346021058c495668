import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden } from '~/backend/server/samples/sample'
import { member } from '~/tools/testPeople'

const company = crypto.randomUUID()
const [ann, bo] = [crypto.randomUUID(), crypto.randomUUID()]
let maya: Awaited<ReturnType<typeof member>>

beforeAll(async () => {
  maya = await member('maya')
  await maya.from('hub_companies').insert({ id: company, workspace_id: halden, name: 'Kiln & Co' }).throwOnError()
  const people = [
    { id: ann, workspace_id: halden, first_name: 'Ann', company_id: company, tags: ['a b', 'c"d'] },
    { id: bo, workspace_id: halden, first_name: 'Bo', lead_status: 'new' },
  ]
  await maya.from('hub_contacts').insert(people).throwOnError()
})

afterAll(async () => {
  await maya.from('hub_contacts').delete().in('id', [ann, bo])
  await maya.from('hub_companies').delete().eq('id', company)
})

it('embeds records both ways and counts without them', async () => {
  const { data, count } = await maya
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

it('sorts names as the language of the reader does, whether they begin with a capital or not', async () => {
  const names = ['Zoo 10', 'zoo 9', 'Østen', 'anker', 'Érable']
  const rows = names.map((name) => ({ workspace_id: halden, name, industry: 'sorted' }))
  await maya.from('hub_companies').insert(rows).throwOnError()
  const inOrder = async (language: string) => {
    const sorted = maya.from('hub_companies').select('name').eq('industry', 'sorted').order('name')
    const { data } = await sorted.setHeader('accept-language', language).throwOnError()
    return data.map(({ name }) => name)
  }
  expect(await inOrder('de')).toEqual(['anker', 'Érable', 'Østen', 'zoo 9', 'Zoo 10'])
  expect(await inOrder('nb-NO,en;q=0.8')).toEqual(['anker', 'Érable', 'zoo 9', 'Zoo 10', 'Østen'])
  await maya.from('hub_companies').delete().eq('industry', 'sorted').throwOnError()
})

it('leaves out the character 0, which files of others bring and the database stores nowhere', async () => {
  const changed = { first_name: 'Bo\0', last_name: '\0\\u0000 \\\0"' }
  await maya.from('hub_contacts').update(changed).eq('id', bo).throwOnError()
  const { data } = await maya.from('hub_contacts').select('first_name, last_name').eq('id', bo).single()
  expect(data).toEqual({ first_name: 'Bo', last_name: '\\u0000 \\"' })
})

it('stores a text that was cut in the middle of an emoji', async () => {
  const changed = { first_name: 'Bo 😀'.slice(0, 4), last_name: 'At \\ud83d 😀' }
  await maya.from('hub_contacts').update(changed).eq('id', bo).throwOnError()
  const { data } = await maya.from('hub_contacts').select('first_name, last_name').eq('id', bo).single()
  expect(data).toEqual({ first_name: 'Bo ', last_name: 'At \\ud83d 😀' })
})

it('refuses a row of a workspace that is not the caller’s', async () => {
  const { error, status } = await maya.from('hub_contacts').insert({ workspace_id: crypto.randomUUID() })
  expect(status).toBe(403)
  expect(error).toMatchObject({ code: '42501' })
})
