import { beforeAll, expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

const backend = backendItself()
let find: (criteria: object) => Promise<string>

const lists = {
  regulars: crypto.randomUUID(),
  nordic: crypto.randomUUID(),
  empty: crypto.randomUUID(),
  guests: crypto.randomUUID(),
}

beforeAll(async () => {
  const { workspaceId, people } = await newTeam('viewer')
  const own = { workspace_id: workspaceId }
  const [nordhem, havn] = [crypto.randomUUID(), crypto.randomUUID()]
  await backend
    .from('hub_companies')
    .insert([
      { ...own, id: nordhem, name: 'Nordhem 100% Living', domain: 'nordhem.example' },
      { ...own, id: havn, name: 'Restaurant Havn', domain: 'havn.example' },
    ])
    .throwOnError()
  const contact = (first_name: string, more: object) => ({ ...own, id: crypto.randomUUID(), first_name, ...more })
  const contacts = [
    contact('Ada', { company_id: nordhem, lead_status: 'lead', country: 'SE', deleted_at: null }),
    contact('Bo', {
      company_id: havn,
      lead_status: '',
      country: 'NO',
      deleted_at: null,
      lead_source: 'Form',
      tags: ['press'],
    }),
    contact('Cleo', { company_id: null, lead_status: null, country: 'NO', deleted_at: null }),
    contact('Dag', { company_id: nordhem, lead_status: 'lead', country: 'NO', deleted_at: '2026-01-01' }),
  ]
  const [ada, bo] = contacts
  await backend.from('hub_contacts').insert(contacts).throwOnError()
  await backend
    .from('contact_segments')
    .insert([
      { ...own, id: lists.regulars, name: 'Regulars', is_dynamic: false, filter_criteria: null },
      { ...own, id: lists.nordic, name: 'Norway', is_dynamic: true, filter_criteria: { country: ['NO'] } },
      {
        ...own,
        id: lists.guests,
        name: 'Regulars in Norway, or in here',
        is_dynamic: true,
        filter_criteria: { country: ['NO'], lists: ['in_any', lists.regulars, lists.guests] },
      },
      { ...own, id: lists.empty, name: 'Press', is_dynamic: false, filter_criteria: null },
    ])
    .throwOnError()
  const members = [ada, bo].map((member) => ({ ...own, segment_id: lists.regulars, contact_id: member!.id }))
  await backend.from('segment_members').insert(members).throwOnError()
  const hourAgo = new Date(Date.now() - 3600_000).toISOString()
  const call = { ...own, type: 'call', contact_id: ada!.id, created_at: hourAgo }
  await backend.from('hub_communication_logs').insert(call).throwOnError()

  find = async (criteria) => {
    const asked = { p_workspace_id: workspaceId, p_criteria: JSON.stringify(criteria) }
    const found = people.viewer.client.rpc('filter_contacts', asked, { get: true }).select('first_name')
    const { data } = await found.order('first_name').throwOnError()
    return data.map((row) => row.first_name).join(' ')
  }
})

it('finds contacts by what is known of them, their companies and their calls', async () => {
  expect(await find({})).toBe('Ada Bo Cleo')
  expect(await find({ status: ['new'] })).toBe('Bo Cleo')
  expect(await find({ status: ['new', 'lead'], country: ['SE', 'NO'], company: ['0% L'] })).toBe('Ada')
  expect(await find({ company: ['_'] })).toBe('')
  expect(await find({ domain: ['HAVN'] })).toBe('Bo')
  expect(await find({ called: ['7'] })).toBe('Ada')
  expect(await find({ tags: ['press', 'fair'], source: ['Form', 'Booking'] })).toBe('Bo')
  expect(await find({ tags: ['press'], source: ['Booking'] })).toBe('')
})

it('finds contacts by the lists they are in, also by lists that keep themselves', async () => {
  const { regulars, nordic, empty, guests } = lists
  expect(await find({ lists: ['in_any', regulars, nordic] })).toBe('Ada Bo Cleo')
  expect(await find({ lists: ['in_all', regulars, nordic] })).toBe('Bo')
  expect(await find({ lists: ['in_all', regulars, empty] })).toBe('')
  expect(await find({ lists: ['not_in_any', regulars] })).toBe('Cleo')
  expect(await find({ lists: ['in_at_least_one'] })).toBe('Ada Bo Cleo')
  expect(await find({ lists: ['in_none'] })).toBe('')
  // A list by the members of another one, and of itself.
  expect(await find({ lists: ['in_any', guests] })).toBe('Bo')
  expect(await find({ lists: ['not_in_any', guests] })).toBe('Ada Cleo')
  // Nothing is asked for yet.
  expect(await find({ lists: ['in_any'] })).toBe('Ada Bo Cleo')
})
