import { beforeAll, expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'editor' | 'viewer'>>>
beforeAll(async () => {
  team = await newTeam('editor', 'viewer')
})

type Kind = 'companies' | 'contacts'

async function begin(kind: Kind, more: object = {}) {
  const run = { workspace_id: team.workspaceId, kind, source: 'csv', name: 'fair.csv', ...more }
  const { data } = await team.people.editor.client.from('import_runs').insert(run).select('id').single().throwOnError()
  return data.id
}

/** What became of the rows: new, known, refused. */
async function take(kind: Kind, p_run_id: string, p_batch: number, p_rows: Json, p_refusals: Json = []) {
  const batch = { p_run_id, p_batch, p_rows, p_refusals }
  const { data } = await team.people.editor.client.rpc(`import_${kind}`, batch).throwOnError()
  return [data.created_count, data.matched_count, data.refused_count]
}

it('brings each company in once, by its domain or name, however often a file or a batch of it is sent', async () => {
  const rows = [
    { name: 'Björk & Sons', domain: 'bjork.example', industry: 'Shops' },
    { name: 'BJÖRK & SONS' },
    { name: 'Bjork again', domain: 'bjork.example' },
    { name: 'Kiln House' },
    { name: 'kiln house ' },
  ]
  const run = await begin('companies')
  const refused = [{ line: 7, name: '', reason: 'nameless' }]
  expect(await take('companies', run, 0, rows, refused)).toEqual([2, 3, 1])
  expect(await take('companies', run, 0, rows, refused)).toEqual([2, 3, 1])
  expect(await take('companies', run, 1, [{ name: 'Third', domain: 'third.example' }])).toEqual([3, 3, 1])
  expect(await take('companies', await begin('companies'), 0, rows)).toEqual([0, 5, 0])

  const { data } = await team.people.viewer.client
    .rpc('match_companies', { p_workspace_id: team.workspaceId, p_rows: [...rows, { name: 'Nobody' }] })
    .throwOnError()
  expect(data.map(({ place }) => place)).toEqual([1, 2, 3, 4, 5])
})

it('brings people in with their companies and into a segment, and keeps namesakes apart', async () => {
  const { client } = team.people.editor
  const segment = { workspace_id: team.workspaceId, name: 'Fair' }
  const { data } = await client.from('contact_segments').insert(segment).select('id').single().throwOnError()
  const rows = [
    { first_name: 'Anna', email: 'Anna@berg.example', company: 'Berg', company_domain: 'berg.example', city: 'Voss' },
    { first_name: 'Anna B.', email: 'anna@berg.example' },
    { first_name: 'Anna', last_name: 'Vik', company: 'Vik Tre' },
    { first_name: 'Anna', last_name: 'Vik', company: 'Vik Glass' },
    { first_name: 'Anna', last_name: 'Vik', phone: '+47 22 33' },
    { first_name: 'anna', last_name: 'Vik', phone: '472233' },
  ]
  const run = await begin('contacts', { segment_id: data.id })
  expect(await take('contacts', run, 0, rows)).toEqual([4, 2, 0])
  expect(await take('contacts', await begin('contacts'), 0, rows)).toEqual([0, 6, 0])
  const members = await client
    .from('contact_segments')
    .select('contact_count')
    .eq('id', data.id)
    .single()
    .throwOnError()
  expect(members.data.contact_count).toBe(4)
  const people = await client
    .from('hub_contacts')
    .select('email, company:hub_companies(domain, address)')
    .eq('email', 'Anna@berg.example')
    .single()
    .throwOnError()
  expect(people.data.company).toEqual({ domain: 'berg.example', address: { city: 'Voss' } })
})

it('keeps the order of a file in lists by age', async () => {
  const names = ['Zinc', 'Alba', 'Milo', 'Elm']
  const run = await begin('companies')
  await take(
    'companies',
    run,
    0,
    names.map((name, place) => ({ name, domain: place === 2 ? 'milo.example' : null })),
  )
  const { client } = team.people.viewer
  const { data } = await client
    .from('hub_companies')
    .select('name')
    .in('name', names)
    .order('created_at')
    .throwOnError()
  expect(data.map(({ name }) => name)).toEqual(names)
})

it('takes nothing more once it was stopped, and nothing from those who only look', async () => {
  const run = await begin('companies', { total: 4 })
  const { client, userId } = team.people.editor
  const job = { id: run, user_id: userId, workspace_id: team.workspaceId, kind: 'import', title: 'fair.csv' }
  await client.from('background_jobs').insert(job).throwOnError()
  await take('companies', run, 0, [{ name: 'Stays' }])
  const follow = async () =>
    (await client.from('background_jobs').select('status, progress').eq('id', run).single().throwOnError()).data
  expect(await follow()).toEqual({ status: 'running', progress: 25 })
  await client.from('import_runs').update({ status: 'stopped' }).eq('id', run).throwOnError()
  expect(await take('companies', run, 1, [{ name: 'Too late' }])).toEqual([1, 0, 0])
  expect(await follow()).toEqual({ status: 'done', progress: null })

  const open = await begin('companies')
  const batch = { p_run_id: open, p_batch: 0, p_rows: [{ name: 'Sneaked in' }] }
  const { error } = await team.people.viewer.client.rpc('import_companies', batch)
  expect(error).not.toBeNull()
})
