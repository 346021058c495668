import { expect, it } from 'vitest'
import { callFunction, backendItself, newPerson, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

async function newOperator(role: string) {
  const person = await newPerson('Kim')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role }).throwOnError()
  return person.client
}

it('switches stock and orders and asks for a move, for operators of workspaces alone', async () => {
  const [{ workspaceId, people }, support, finance] = await Promise.all([
    newTeam('owner'),
    newOperator('support'),
    newOperator('finance'),
  ])
  const wish = { p_workspace_id: workspaceId, p_enabled: false }
  const { data } = await support.rpc('set_operations_mode', wish).throwOnError()
  expect(data).toMatchObject({ operations_mode: 'simple' })
  const { client: owner } = people.owner
  // Their own settings of the stock stay theirs.
  const own = { workspace_id: workspaceId, has_item_tracking: true, enabled: true }
  await owner.from('erp_settings').upsert(own, { onConflict: 'workspace_id' }).throwOnError()
  const kept = await owner.from('erp_settings').select('enabled, has_item_tracking').eq('workspace_id', workspaceId)
  expect(kept.data).toEqual([{ enabled: false, has_item_tracking: true }])

  const move = { workspace_id: workspaceId, target_region: 'eu-central' }
  for (const client of [owner, finance]) {
    expect((await client.rpc('set_operations_mode', wish)).error?.code).toBe('42501')
    expect((await client.from('migration_jobs').insert(move)).error?.code).toBe('42501')
  }
  await support.from('migration_jobs').insert(move).throwOnError()
  expect((await support.from('migration_jobs').insert(move)).error?.code).toBe('23505')
})

it('greets visitors only where somebody arranged that, also at a domain of its own, which operators alone give', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const [operator, slug] = [await newOperator('support'), `kiln-${workspaceId.slice(0, 8)}`]
  const greeting = async (p_address = slug) =>
    (await newVisitor().rpc('workspace_sign_in', { p_address }).throwOnError()).data
  await operator.from('workspaces').update({ slug }).eq('id', workspaceId).throwOnError()
  expect(await greeting()).toBeNull()
  const page = { sign_in_notes: 'Ask Elin', sign_in_options: { sign_up: false } }
  await operator.from('workspaces').update(page).eq('id', workspaceId).throwOnError()
  // Links in mails name a workspace by its id.
  for (const address of [slug, workspaceId])
    expect(await greeting(address)).toMatchObject({ name: 'Test kiln', notes: 'Ask Elin', options: { sign_up: false } })

  const custom_domain = `Work.${slug}.example`
  const give = (client: typeof operator) => client.from('workspaces').update({ custom_domain }).eq('id', workspaceId)
  expect((await give(people.owner.client)).error?.code).toBe('42501')
  await give(operator).throwOnError()
  expect(await greeting(`work.${slug}.example`)).toMatchObject({ notes: 'Ask Elin' })
})

it('copies what a workspace writes in its own name, without the link that is for the customer alone', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner } = people
  const archive = `${workspace_id}@archive.example`
  const p_patch = { email_bcc_admins: true, email_bcc_addresses: ` ${archive}, no address` }
  await owner.client.rpc('patch_workspace_settings', { p_workspace_id: workspace_id, p_patch }).throwOnError()
  const id = crypto.randomUUID()
  const customer = `${id}@customer.example`
  await owner.client.from('hub_proposals').insert({ id, workspace_id, title: 'Bowls' }).throwOnError()
  const wish = { id, html: '<p>Bowls</p>', additionalRecipients: [customer] }
  expect(await callFunction(owner.client, 'send-proposal', wish)).not.toHaveProperty('refused')
  const [[sent], [copy]] = await Promise.all([sentTo(customer), sentTo(archive)])
  expect(sent?.text).toContain('/p/proposal/')
  expect(copy?.subject).toBe(sent?.subject)
  expect(copy?.text).not.toContain('/p/proposal/')
  expect(copy?.link).toBeFalsy()
  expect((await sentTo(owner.email)).some(({ subject }) => subject === sent?.subject)).toBe(true)
  expect((await sentTo(people.editor.email)).some(({ subject }) => subject === sent?.subject)).toBe(false)
})
