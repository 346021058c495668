/*
 * Checks who may read the audit log of a workspace and what its lines hold. The first test plants
 * rows with fixed times in two tables and reads them back through get_unified_audit_log, which
 * merges them, with paging and filters. The second makes real changes to a supplier and an
 * employee and looks at the lines these leave behind.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newTeam<'owner'>>>['people']['owner']

it('shows administrators what happened in their workspace, page by page, and others only what is theirs to know', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const stranger = (await newTeam('owner')).people.owner
  const at = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()
  const backend = backendItself()
  // These lie 3, 4 and 5 minutes back and the two below 2 and 1, so no two share a time and the
  // order is certain.
  const lines = ['ASSET_UPLOADED', 'DEAL_WON', 'sales.deal.updated'].map((event_type, index) => ({
    workspace_id,
    event_type,
    created_at: at(index + 3),
  }))
  await backend.from('events').insert(lines).throwOnError()
  const secret = { target_tenant: workspace_id, action: 'secret_rotated', created_at: at(2) }
  const refused = { ...secret, action: 'sso_login_failed', details: { result: 'denied' }, created_at: at(1) }
  await backend.from('acc_activity_log').insert([secret, refused]).throwOnError()
  // Nobody writes into the log of others.
  expect((await stranger.client.from('acc_activity_log').insert(secret)).error?.code).toBe('42501')

  const read = async ({ client }: Person, more: object = {}) =>
    (await client.rpc('get_unified_audit_log', { p_workspace_id: workspace_id, ...more }).throwOnError()).data
  const typesOf = async (person: Person, more?: object) =>
    (await read(person, more)).map(({ event_type }) => event_type)
  // Newest first. The row sales.deal.updated was inserted too, but the log leaves it out.
  const all = ['sso_login_failed', 'secret_rotated', 'ASSET_UPLOADED', 'DEAL_WON']
  expect(await typesOf(owner)).toEqual(all)
  // Without the right to read, the answer is an empty list and not an error.
  expect([await typesOf(viewer), await typesOf(stranger)]).toEqual([[], []])
  // The last line of a page is the cursor for the next. Here that is secret_rotated, so the next
  // page starts at ASSET_UPLOADED and does not repeat the cursor line itself.
  const [, second] = await read(owner, { p_limit: 2 })
  expect(await typesOf(owner, { p_before: second?.created_at, p_before_id: second?.id })).toEqual(all.slice(2))
  expect(await typesOf(owner, { p_category: 'crm' })).toEqual(['DEAL_WON'])
  // The filter has its own word for the outcome: "refused" finds the row whose details say
  // "denied".
  expect(await typesOf(owner, { p_result: 'refused' })).toEqual(['sso_login_failed'])
  // A space in the search matches the underscore in the name of the event.
  expect(await typesOf(owner, { p_search: 'secret rot' })).toEqual(['secret_rotated'])
})

it('tells who made, changed and deleted something, once, with what it was, and pay to those who run HR alone', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'billing_admin')
  const { owner, billing_admin: accounts } = people
  const { client } = owner
  const id = crypto.randomUUID()
  await client.from('suppliers').insert({ id, workspace_id, name: 'Glazes' }).throwOnError()
  await client
    .from('suppliers')
    .update({ website: 'https://glazes.example', tax_id: 'NO 1' })
    .eq('id', id)
    .throwOnError()
  await client.from('suppliers').delete().eq('id', id).throwOnError()
  const person = { id: crypto.randomUUID(), workspace_id, legal_name: 'Ada Moen', employment_status: 'active' }
  await client.from('employees').insert(person).throwOnError()
  // A change of pay. The billing administrator must see none of the employee's lines, not just
  // miss the amount.
  await client.from('employees').update({ salary_amount: 500_000 }).eq('id', person.id).throwOnError()
  // Other kinds of lines are dropped, and sorting by text makes the result independent of when
  // each change happened. Repeated lines would remain and fail the comparison, which is how "once"
  // is checked.
  const linesOf = async (who: typeof owner) => {
    const read = who.client.rpc('get_unified_audit_log', { p_workspace_id: workspace_id })
    const { data } = await read.throwOnError()
    return data
      .filter(({ entity_type }) => entity_type === 'supplier' || entity_type === 'employee')
      .map((line) => [line.event_type, line.entity_name])
      .toSorted()
  }
  // The name is still expected on the line for the deletion, when the supplier's own row is gone.
  const supplier = ['created', 'deleted', 'updated'].map((act) => [`supplier_${act}`, 'Glazes'])
  await client.from('employees').delete().eq('id', person.id).throwOnError()
  const employee = ['created', 'deleted', 'updated'].map((act) => [`employee_${act}`, 'Ada Moen'])
  expect(await linesOf(owner)).toEqual([...employee, ...supplier])
  expect(await linesOf(accounts)).toEqual(supplier)
  const changed = client.from('activity_log').select('changes:details->changes').eq('action', 'supplier_updated')
  // One update gives one line with both fields. For tax_id only the fact of the change is kept,
  // without old or new value, while the website shows both.
  expect((await changed.eq('workspace_id', workspace_id).throwOnError()).data).toEqual([
    { changes: [{ field: 'tax_id' }, { field: 'website', oldValue: null, newValue: 'https://glazes.example' }] },
  ])
})
