import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { eraseContacts } from './contactsData'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
const backend = backendItself()

it('forgets a person, whose invoices go on naming them', async () => {
  const [billed, other, invoice] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  const person = { workspace_id, phone: '+97333112244', notes: 'Eczema' }
  const rows = [
    { ...person, id: billed, first_name: 'Patient', last_name: 'One' },
    { ...person, id: other, first_name: 'Patient', last_name: 'Two' },
  ]
  await backend.from('hub_contacts').insert(rows).throwOnError()
  await backend.from('invoices').insert({ id: invoice, workspace_id, contact_id: billed, total: 25 }).throwOnError()
  await backend.from('invoices').update({ status: 'sent' }).eq('id', invoice).throwOnError()

  const own = { workspace_id, contact_id: billed }
  const call = { ...own, type: 'call', direction: 'inbound', status: 'no-answer', from_number: person.phone }
  await backend
    .from('hub_crm_notes')
    .insert({ ...own, content: 'Prefers mornings' })
    .throwOnError()
  await backend
    .from('hub_crm_activities')
    .insert({ ...own, activity_type: 'note' })
    .throwOnError()
  await backend.from('hub_communication_logs').insert(call).throwOnError()
  await backend
    .from('hub_tasks')
    .insert({ workspace_id, related_contact_id: billed, title: 'Call Patient One' })
    .throwOnError()

  const plan = { workspace_id, contact_id: other, currency: 'EUR', next_issue_date: '2090-01-01' }
  await backend.from('recurring_invoices').insert(plan).throwOnError()

  await backendClient.auth.signInWithPassword(people.viewer)
  expect(await eraseContacts([billed, other])).toEqual([])
  await backendClient.auth.signInWithPassword(people.owner)
  expect(await eraseContacts([billed, other])).toHaveLength(2)
  const { data: left } = await backend
    .from('hub_contacts')
    .select('full_name, phone, notes, deleted_at')
    .in('id', [billed, other])
    .throwOnError()
  expect(left).toEqual([{ full_name: 'Patient One', phone: null, notes: null, deleted_at: expect.any(String) }])
  const tables = ['hub_crm_notes', 'hub_crm_activities', 'hub_communication_logs', 'hub_tasks'] as const
  for (const table of tables) {
    const { data } = await backend.from(table).select('id').eq('workspace_id', workspace_id).throwOnError()
    expect(data, table).toEqual([])
  }
  // Nobody gets the invoices that were to come.
  const plans = backend.from('recurring_invoices').select('is_active').eq('workspace_id', workspace_id)
  expect((await plans.throwOnError()).data).toEqual([{ is_active: false }])
  const history = backend.from('hub_business_timeline').select('title').in('entity_id', [billed, other])
  expect((await history.throwOnError()).data).toEqual([])
  // Who has deleted them can be read, their number and illness can't.
  const log = await backend
    .from('activity_log')
    .select('action, details')
    .in('entity_id', [billed, other])
    .throwOnError()
  expect(log.data.map(({ action }) => action)).toContain('contact_trashed')
  expect(JSON.stringify(log.data)).not.toMatch(/Eczema|33112244/)
  const { data: trash } = await backendClient.rpc('get_unified_trash', { p_workspace_id: workspace_id }).throwOnError()
  expect(trash).toEqual([])
})

it('forgets whoever is deleted in the trash as well', async () => {
  const id = crypto.randomUUID()
  await backend.from('hub_contacts').insert({ id, workspace_id, first_name: 'Vera', notes: 'Asthma' }).throwOnError()
  const task = { workspace_id, related_contact_id: id, title: 'Call Vera' }
  await backend.from('hub_tasks').insert(task).throwOnError()
  await backendClient.from('hub_contacts').update({ notes: 'Asthma, mild' }).eq('id', id).throwOnError()
  const bin = { deleted_at: new Date().toISOString() }
  await backendClient.from('hub_contacts').update(bin).eq('id', id).throwOnError()
  await backendClient.rpc('erase_trash_item', { p_kind: 'contact', p_id: id }).throwOnError()
  const log = backend.from('activity_log').select('details').eq('entity_id', id)
  expect(JSON.stringify((await log.throwOnError()).data)).not.toContain('Asthma')
  const tasks = backend.from('hub_tasks').select('id').eq('workspace_id', workspace_id)
  expect((await tasks.throwOnError()).data).toEqual([])
})
