import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'
import { computeLeadScore } from './leadScore'

const now = new Date('2026-05-14T12:00:00Z')
const daysAgo = (days: number) => new Date(now.getTime() - days * 24 * 3600 * 1000).toISOString()
const anna = { email: 'a@b.example', phone: '1', company_id: 'c', last_activity_at: daysAgo(8) }

it.each([
  ['warm', 45, anna, false],
  ['hot', 75, anna, true],
  ['hot', 70, { ...anna, last_activity_at: daysAgo(7.9) }, false],
  ['cold', 10, { ...anna, email: '', company_id: null }, false],
  ['cold', 0, { email: null, phone: null, company_id: null, last_activity_at: '' }, false],
] as const)('finds somebody %s with %i points', (tier, score, contact, hasDeal) => {
  expect(computeLeadScore(contact, hasDeal, now)).toMatchObject({ score, suggestedTier: tier, tier: null })
})

it('is counted alike by the database', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('viewer')
  const backend = backendItself()
  const old = new Date(Date.now() - 30 * 24 * 3600 * 1000).toISOString()
  const lead = { workspace_id, lead_status: 'lead', email: 'a@b.example', phone: '1', last_activity_at: old }
  const [withDeal, recent] = [crypto.randomUUID(), crypto.randomUUID()]
  await backend
    .from('hub_contacts')
    .insert([
      { ...lead, id: withDeal },
      { ...lead, id: recent, email: null, lead_status: 'prospect', last_activity_at: new Date().toISOString() },
      { ...lead, id: crypto.randomUUID(), email: '' },
      { ...lead, id: crypto.randomUUID(), lead_status: 'customer' },
      { ...lead, id: crypto.randomUUID(), lead_status: null, company_id: null },
    ])
    .throwOnError()
  await backend.from('hub_deals').insert({ workspace_id, name: 'Mugs', contact_id: withDeal }).throwOnError()
  const { data } = await people.viewer.client
    .rpc('get_lead_stats_fast', { p_workspace_id: workspace_id })
    .throwOnError()
  const counts = { hot_leads_count: 1, warm_leads_count: 2, cold_leads_count: 1 }
  expect(data).toEqual([{ total_leads: 4, leads_count: 2, prospects_count: 1, ...counts }])
})
