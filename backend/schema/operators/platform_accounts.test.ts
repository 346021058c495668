import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newTeam } from '~/tools/testPeople'

async function newOperator(role: string) {
  const person = await newPerson('Robin')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role }).throwOnError()
  return person
}

it('deletes an account with the workspaces that nobody else owns, or nothing', async () => {
  const [operator, support, team, others] = await Promise.all([
    newOperator('super_admin'),
    newOperator('support'),
    newTeam('owner', 'editor'),
    newTeam('owner'),
  ])
  const { owner } = team.people
  const backend = backendItself()
  const elsewhere = { workspace_id: others.workspaceId, user_id: owner.userId, role: 'editor' }
  await backend.from('memberships').insert(elsewhere).throwOnError()
  const task = { workspace_id: others.workspaceId, title: 'Fire the kiln', created_by: owner.userId }
  await owner.client.from('hub_tasks').insert(task).throwOnError()

  // Nobody hides from operators by calling themselves deleted.
  const hidden = owner.client.from('profiles').update({ status: 'deleted' }).eq('user_id', owner.userId)
  expect((await hidden.select('status').throwOnError()).data).toEqual([{ status: null }])
  const going = await operator.client.rpc('workspaces_of_accounts', { p_user_ids: [owner.userId] }).throwOnError()
  expect(going.data).toEqual([{ id: team.workspaceId, name: 'Test kiln', others: 1 }])
  const remove = (client: typeof operator.client, names = ['Test kiln']) =>
    callFunction(client, 'admin-user-lifecycle', { action: 'delete-user', email: owner.email, names })
  expect(await remove(support.client)).toEqual({ refused: 403 })
  // Somebody else works there.
  expect(await remove(operator.client, [])).toEqual({ refused: 400 })
  const workspace = () => backend.from('workspaces').select('deleted_at').eq('id', team.workspaceId).single()
  expect((await workspace()).data?.deleted_at).toBeNull()

  expect(await remove(operator.client)).toMatchObject({
    authDeleted: true,
    workspacesSoftDeleted: [{ id: team.workspaceId }],
  })
  expect((await workspace()).data?.deleted_at).not.toBeNull()
  const left = backend
    .from('memberships')
    .select('left_at')
    .match({ ...elsewhere })
  expect((await left.single()).data?.left_at).not.toBeNull()
  const tasks = others.people.owner.client.from('hub_tasks').select('created_by').eq('title', task.title)
  expect((await tasks.throwOnError()).data).toEqual([{ created_by: owner.userId }])
  expect(await remove(operator.client)).toEqual({ refused: 400 })

  // Restored, it goes on with an owner who has an account, once.
  const place = { p_workspace_id: team.workspaceId }
  await operator.client.rpc('restore_workspace', place).throwOnError()
  const name = ({ client }: typeof operator, { userId }: typeof operator) =>
    client.rpc('name_workspace_owner', { ...place, p_user_id: userId })
  const { editor } = team.people
  expect((await name(editor, editor)).error?.code).toBe('42501')
  expect((await name(operator, owner)).error).not.toBeNull()
  await name(operator, editor).throwOnError()
  const members = await operator.client.rpc('tenant_members', place).throwOnError()
  expect(members.data).toMatchObject([
    { user_id: editor.userId, role: 'owner', has_access: true },
    { user_id: owner.userId, has_access: false },
  ])
  expect((await name(operator, editor)).error).not.toBeNull()
})

it('deletes a workspace with the last of its owners, and says so before', async () => {
  const [operator, team, partner] = await Promise.all([newOperator('super_admin'), newTeam('owner'), newPerson('Kim')])
  const { owner } = team.people
  const backend = backendItself()
  const membership = { workspace_id: team.workspaceId, user_id: partner.userId, role: 'owner' }
  await backend.from('memberships').insert(membership).throwOnError()
  const going = async (...people: (typeof owner)[]) =>
    (
      await operator.client
        .rpc('workspaces_of_accounts', { p_user_ids: people.map(({ userId }) => userId) })
        .throwOnError()
    ).data
  expect(await going(owner)).toEqual([])
  expect(await going(owner, partner)).toMatchObject([{ id: team.workspaceId, others: 0 }])
  const remove = ({ email }: typeof owner) =>
    callFunction(operator.client, 'admin-user-lifecycle', { action: 'delete-user', email })
  await Promise.all([remove(owner), remove(partner)])
  const workspace = backend.from('workspaces').select('deleted_at').eq('id', team.workspaceId).single()
  expect((await workspace).data?.deleted_at).not.toBeNull()
})

it('lets nobody without full access widen their own role, or give what they don’t have', async () => {
  const [chief, helper] = await Promise.all([newOperator('super_admin'), newOperator('finance')])
  const set = (client: typeof chief.client, role: string, permissions: string[]) =>
    client.from('platform_role_config').upsert({ role, permissions }, { onConflict: 'role' })
  try {
    expect((await set(chief.client, 'finance', ['operators', 'people'])).error).toBeNull()
    const areas = await helper.client.rpc('my_operator_areas').throwOnError()
    expect(areas.data).toEqual(['operators', 'people'])
    expect((await set(helper.client, 'finance', ['operators', 'people', 'purge'])).error?.code).toBe('42501')
    expect((await set(helper.client, 'marketing', ['announcements', 'platform_mail', 'purge'])).error?.code).toBe(
      '42501',
    )
    const renamed = helper.client.from('platform_role_config').update({ role: 'marketing' }).eq('role', 'finance')
    expect((await renamed).error?.message).toBe('The rights of a role stay with it')
    const own = helper.client.from('platform_users').update({ role: 'super_admin' }).eq('user_id', helper.userId)
    expect((await own).error?.code).toBe('42501')
    const away = chief.client.from('platform_users').delete().eq('user_id', chief.userId)
    expect((await away).error?.message).toMatch(/keep full access|own access/)
  } finally {
    await backendItself().from('platform_role_config').delete().in('role', ['finance', 'marketing']).throwOnError()
  }
})

it('lets a role look at workspaces without changing them, and be given by whoever may change them', async () => {
  const [chief, helper, support, { workspaceId }] = await Promise.all([
    newOperator('super_admin'),
    newOperator('finance'),
    newOperator('marketing'),
    newTeam('owner'),
  ])
  const set = ({ client }: typeof chief, role: string, permissions: string[]) =>
    client.from('platform_role_config').upsert({ role, permissions }, { onConflict: 'role' })
  const key = { workspace_id: workspaceId, name: 'Till', key_prefix: 'zvx_till', key_hash: crypto.randomUUID() }
  try {
    await set(chief, 'finance', ['operators', 'workspaces']).throwOnError()
    await set(helper, 'marketing', ['workspaces.view']).throwOnError()
    expect((await set(support, 'marketing', ['workspaces'])).error).not.toBeNull()
    const { id } = (await backendItself().from('api_keys').insert(key).select('id').single().throwOnError()).data

    const { client } = support
    const seen = await Promise.all([
      client.from('workspaces').select('id').eq('id', workspaceId).throwOnError(),
      client.from('api_keys').select('id').eq('id', id).throwOnError(),
      client.rpc('tenant_members', { p_workspace_id: workspaceId }).throwOnError(),
    ])
    expect(seen.map(({ data }) => data.length)).toEqual([1, 1, 1])
    expect((await client.rpc('email_queue', { p_since: new Date().toISOString() })).error).toBeNull()

    const change = { is_active: false }
    expect((await client.from('api_keys').update(change).eq('id', id).select('id').throwOnError()).data).toEqual([])
    const renaming = client.from('workspaces').update({ name: 'Other' }).eq('id', workspaceId).select('id')
    expect((await renaming.throwOnError()).data).toEqual([])
    const refused = await Promise.all([
      client.rpc('admin_soft_delete_workspace', { p_workspace_id: workspaceId }),
      client.from('workspace_access_control').insert({ workspace_id: workspaceId, is_suspended: true }),
      client.rpc('toggle_workspace_app', { p_workspace_id: workspaceId, p_app_id: 'crm', p_enabled: false }),
      client.rpc('send_email_again', { p_id: 1 }),
    ])
    expect(refused.map(({ error }) => error?.code)).toEqual(['42501', '42501', '42501', '42501'])
    // Less than before is no widening, also of one's own role.
    await set(helper, 'finance', ['operators', 'workspaces.view']).throwOnError()
  } finally {
    await backendItself().from('platform_role_config').delete().in('role', ['finance', 'marketing']).throwOnError()
  }
})

it('knows when somebody was here last', async () => {
  const { client, userId } = await newPerson()
  const { data } = await client.from('profiles').select('last_seen_at').eq('user_id', userId).single().throwOnError()
  expect(data.last_seen_at).not.toBeNull()
})
