import { beforeAll, expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

const { workspaceId: workspace_id, people } = await newTeam('owner')
const { client, userId } = people.owner
const id = () => crypto.randomUUID()
const [havn, ingrid] = [id(), id()]

beforeAll(async () => {
  await client.from('hub_companies').insert({ id: havn, workspace_id, name: 'Restaurant Havn' }).throwOnError()
  await client
    .from('hub_contacts')
    .insert({ id: ingrid, workspace_id, first_name: 'Ingrid', email: 'ingrid@nordhem.example' })
    .throwOnError()
  const deal = {
    workspace_id,
    stage: 'lead',
    company_id: null,
    contact_id: null,
    owner_id: null,
    deleted_at: null,
    created_at: '2026-01-01T00:00:00Z',
  }
  const deals = [
    { ...deal, name: '100% wool', expected_close_date: '2026-05-31', created_at: '2026-05-01T22:30:00Z' },
    { ...deal, name: 'Plates', company_id: havn, stage: 'Lead', owner_id: userId, expected_close_date: '2026-06-01' },
    { ...deal, name: 'Bowls', contact_id: ingrid, stage: 'won' },
    { ...deal, name: 'Thrown away', company_id: havn, deleted_at: '2026-05-01T00:00:00Z' },
  ]
  await backendItself().from('hub_deals').insert(deals).throwOnError()
})

it.each([
  ['HAVN', {}, ['Plates']],
  ['ingrid@nord', {}, ['Bowls']],
  ['0% w', {}, ['100% wool']],
  [' ', {}, ['100% wool', 'Bowls', 'Plates']],
  ['', { stage: ['lead', 'Lead'] }, ['100% wool', 'Plates']],
  ['plates', { stage: ['won'] }, []],
  ['', { owner_id: [userId] }, ['Plates']],
  ['', { closes: ['[2026-05-01,2026-05-31]'] }, ['100% wool']],
  ['', { closes: ['[2026-06-01,]'] }, ['Plates']],
  // The second of May in Oslo.
  ['', { created: ['[2026-05-01T22:00:00Z,2026-05-02T22:00:00Z)'] }, ['100% wool']],
])('finds deals by "%s" and %j', async (p_search, criteria, names) => {
  const wanted = { p_workspace_id: workspace_id, p_search, p_criteria: criteria }
  const { data } = await client.rpc('filter_deals', wanted).order('name').throwOnError()
  expect(data.map(({ name }) => name)).toEqual(names)
  const { data: stages } = await client.rpc('get_hub_deal_stage_stats', wanted).throwOnError()
  expect(stages.reduce((sum, { deal_count }) => sum + deal_count, 0)).toBe(names.length)
})

it('opens the board with the first cards of each stage, closed ones with their latest first', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const days = {
    lead: ['2026-03-01', null, '2026-01-01'],
    won: ['2026-01-01', '2026-03-01', null],
    lost: ['2026-01-01'],
  }
  const deals = Object.entries(days).flatMap(([stage, dates]) =>
    dates.map((day) => ({ workspace_id: workspaceId, stage, name: `${stage} ${day}`, expected_close_date: day })),
  )
  await backendItself().from('hub_deals').insert(deals).throwOnError()
  const read = async (criteria = {}) => {
    const wanted = { p_workspace_id: workspaceId, p_criteria: criteria, p_most: 2 }
    const { data } = await people.owner.client.rpc('deals_on_board', wanted).order('name').throwOnError()
    return data.map(({ name }) => name)
  }
  expect(await read()).toEqual(['lead 2026-01-01', 'lead 2026-03-01', 'won 2026-01-01', 'won 2026-03-01'])
  expect(await read({ stage: ['lost'] })).toEqual(['lost 2026-01-01'])
})
