import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newPerson>>

async function newOperator(role: string) {
  const person = await newPerson('Robin')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role }).throwOnError()
  return person
}

const workspacesOf = async ({ client }: Person) =>
  (await client.from('workspaces').select('id').throwOnError()).data.map(({ id }) => id)

it('shows operators every workspace and its members, but nothing that is in it', async () => {
  const [{ workspaceId, people }, support, marketing] = await Promise.all([
    newTeam('owner'),
    newOperator('support'),
    newOperator('marketing'),
  ])
  const { owner } = people
  await owner.client.from('hub_companies').insert({ workspace_id: workspaceId, name: 'Nordic Crates' }).throwOnError()
  const seen = async ({ client }: Person, table: 'memberships' | 'hub_companies') =>
    (await client.from(table).select('id').eq('workspace_id', workspaceId)).data?.length
  expect(await workspacesOf(support)).toContain(workspaceId)
  expect([await seen(support, 'memberships'), await seen(support, 'hub_companies')]).toEqual([1, 0])
  expect([await workspacesOf(marketing), await seen(marketing, 'memberships')]).toEqual([[], 0])
  expect((await owner.client.from('workspace_access_control').select()).data).toEqual([])
  const wish = { workspace_id: workspaceId, is_suspended: true }
  for (const { client } of [owner, marketing]) {
    expect((await client.from('workspace_access_control').upsert(wish)).error?.code).toBe('42501')
    expect((await client.rpc('admin_soft_delete_workspace', { p_workspace_id: workspaceId })).error?.code).toBe('42501')
  }
})

it('closes a suspended workspace to its members until it is reactivated', async () => {
  const [{ workspaceId, people }, { client }] = await Promise.all([newTeam('owner'), newOperator('support')])
  const suspend = (is_suspended: boolean) =>
    client.from('workspace_access_control').upsert({ workspace_id: workspaceId, is_suspended }).throwOnError()
  await suspend(true)
  expect(await workspacesOf(people.owner)).toEqual([])
  const closed = await people.owner.client.rpc('my_suspended_workspaces').throwOnError()
  expect(closed.data).toMatchObject([{ id: workspaceId, name: 'Test kiln' }])
  await suspend(false)
  expect(await workspacesOf(people.owner)).toEqual([workspaceId])
})

it('restores a deleted workspace whole, or deletes it for good with full access', async () => {
  const [{ workspaceId, people }, { client }, support] = await Promise.all([
    newTeam('owner'),
    newOperator('super_admin'),
    newOperator('support'),
  ])
  const call = (action: string, region?: string) =>
    callFunction(client, 'admin-deleted-customers', { action, workspace_id: workspaceId, region })
  const remove = () => client.rpc('admin_soft_delete_workspace', { p_workspace_id: workspaceId }).throwOnError()
  // Nobody outside gets anything from a company that is deleted; what was due meanwhile follows.
  const itself = backendItself()
  const invoices = async () => {
    await runJobs('issue-recurring-invoices')
    const made = itself.from('invoices').select('id').eq('workspace_id', workspaceId)
    return (await made.throwOnError()).data.length
  }
  expect((await remove()).data).toHaveLength(1)
  expect((await remove()).data).toEqual([])
  const own = { workspace_id: workspaceId, created_by: people.owner.userId }
  const customer = { ...own, id: crypto.randomUUID(), name: 'Nordic Crates' }
  await itself.from('hub_companies').insert(customer).throwOnError()
  const items = [{ description: 'Rent', quantity: 1, unit_price: 100 }]
  const plan = { ...own, company_id: customer.id, currency: 'EUR', next_issue_date: '2026-01-31', items }
  await itself
    .from('recurring_invoices')
    .insert({ ...plan, max_occurrences: 1 })
    .throwOnError()
  expect(await invoices()).toBe(0)
  expect(await workspacesOf(people.owner)).toEqual([])
  const ways = await people.owner.client.rpc('my_ways_in').throwOnError()
  expect(ways.data).toMatchObject({ ended: [{ name: 'Test kiln', is_deleted: true }] })
  expect(
    await callFunction(people.owner.client, 'admin-deleted-customers', {
      action: 'restore',
      workspace_id: workspaceId,
    }),
  ).toEqual({ refused: 403 })
  expect(await call('restore', 'elsewhere')).toEqual({ refused: 404 })
  expect(await call('restore')).toEqual({ ok: true })
  expect(await workspacesOf(people.owner)).toEqual([workspaceId])
  expect(await invoices()).toBe(1)

  await remove()
  const purge = { action: 'purge', workspace_id: workspaceId }
  expect(await callFunction(support.client, 'admin-deleted-customers', purge)).toEqual({ refused: 403 })
  expect((await support.client.rpc('purge_workspace_now', { p_workspace_id: workspaceId })).error?.code).toBe('42501')
  expect(await call('purge')).toEqual({ ok: true })
  expect((await call('restore')).refused).toBe(400)
  await runJobs('delete-workspace')
  expect(await workspacesOf({ client } as Person)).not.toContain(workspaceId)
})

it('says whether the address of a name is free', async () => {
  const { client } = await newOperator('support')
  const check = async (workspace_name: string) =>
    (await client.rpc('check_workspace_name_available', { workspace_name }).throwOnError()).data
  expect(await check('Halden')).toEqual({ slug: 'halden', available: false })
  expect(await check('Halden Åsgård 9')).toEqual({ slug: 'halden-asgard-9', available: true })
})

it('switches apps, core ones only where that is meant, and gives a preset to many workspaces', async () => {
  const [one, other, support, finance] = await Promise.all([
    newTeam('owner'),
    newTeam('owner'),
    newOperator('support'),
    newOperator('finance'),
  ])
  const p_workspace_id = one.workspaceId
  const toggle = async ({ client }: Person, p_app_id: string, p_allow_core_disable = false) => {
    const wish = { p_workspace_id, p_app_id, p_enabled: false, p_allow_core_disable }
    const { data, error } = await client.rpc('toggle_workspace_app', wish)
    return error?.code ?? data
  }
  const appsOff = async () => {
    const rows = one.people.owner.client.from('workspace_apps').select('app_id').eq('enabled', false)
    return (await rows.order('app_id').throwOnError()).data.map(({ app_id }) => app_id)
  }
  expect(await toggle(finance, 'payroll')).toBe('42501')
  expect(await toggle(one.people.owner, 'payroll')).toBe('42501')
  expect(await toggle(support, 'payroll')).toEqual({ allowed: true })
  expect(await toggle(support, 'chat')).toMatchObject({ allowed: false, reason: 'core_app' })
  expect(await appsOff()).toEqual(['payroll'])
  expect(await toggle(support, 'chat', true)).toEqual({ allowed: true })
  expect(await appsOff()).toEqual(['chat', 'payroll'])

  const backend = backendItself()
  await backend.from('workspaces').update({ is_enterprise: true }).eq('id', other.workspaceId).throwOnError()
  const missing = crypto.randomUUID()
  const p_workspace_ids = [p_workspace_id, other.workspaceId, missing]
  const give = async (p_preset_key: string) =>
    (await support.client.rpc('apply_preset_to_workspaces', { p_workspace_ids, p_preset_key }).throwOnError()).data
  expect((await give('everything')).map(({ status }) => status)).toEqual([
    'applied',
    'skipped_enterprise',
    'workspace_not_found',
  ])
  expect(await appsOff()).toEqual([])
  // Each time stands in the log, also where the workspace had the preset already.
  await give('everything')
  const logged = backend.from('super_admin_log').select('details').eq('target_id', p_workspace_id)
  const changes = await logged.eq('action', 'workspace_changed').throwOnError()
  expect(changes.data).toEqual(Array(2).fill({ details: { columns: ['applied_preset_key'] } }))
  expect((await give('nothing')).map(({ status }) => status)).toContain('preset_not_found')
})

it('shows the beginning of API keys, and which mails left, to those who look after workspaces, but nothing private', async () => {
  const [{ workspaceId, people }, support] = await Promise.all([newTeam('owner'), newOperator('support')])
  const key = { workspace_id: workspaceId, name: 'Shop', key_prefix: 'zvx', key_hash: 'secret' }
  await backendItself().from('api_keys').insert(key).throwOnError()
  const read = async ({ client }: Person, columns: 'name' | 'key_hash') =>
    client.from('api_keys').select(columns).eq('workspace_id', workspaceId)
  expect((await read(support, 'name')).data).toEqual([{ name: 'Shop' }])
  expect((await read(support, 'key_hash')).error?.code).toBe('42501')
  expect((await read(people.owner, 'name')).data).toEqual([])
  const news = { workspace_id: workspaceId, user_id: people.owner.userId, type: 'leave', title: 'Leave of Ida waits' }
  await backendItself().from('notifications').insert(news).throwOnError()
  await runJobs('mail-notifications', new Date(Date.now() + 86_400_000))
  const p_since = new Date(Date.now() - 3_600_000).toISOString()
  const mails = await support.client.rpc('email_queue', { p_since }).throwOnError()
  const told = mails.data.filter((mail) => mail.recipient_email === people.owner.email)
  expect(told.at(-1)).toMatchObject({ kind: 'platform', subject: 'Your sign-in link' })
  expect(told[0]).toMatchObject({ kind: 'notice', subject: null, workspace_id: workspaceId })
  expect((await people.owner.client.rpc('email_queue', { p_since })).error?.code).toBe('42501')
  // Notices that a mail server has by now stay sent.
  const again = { p_id: told.at(-1)!.id }
  await support.client.rpc('send_email_again', again).throwOnError()
  expect((await people.owner.client.rpc('send_email_again', again)).error?.code).toBe('42501')
})
