import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'
import type { Database } from '~/packages/db/database.types'

type Change = Database['public']['Tables']['memberships']['Update']

it.each<['owner' | 'admin' | 'editor', 'owner' | 'admin' | 'editor', Change, string | null]>([
  ['admin', 'editor', { role: 'viewer' }, null],
  ['admin', 'editor', { role: 'owner' }, 'Only an owner can do this'],
  ['admin', 'owner', { role: 'editor' }, 'Only an owner can do this'],
  ['admin', 'owner', { left_at: '2026-01-01T10:00:00Z' }, 'Only an owner can do this'],
  ['admin', 'owner', { module_permissions: { finance: 'none' } }, 'Only an owner can do this'],
  ['admin', 'admin', { role: 'editor' }, 'Cannot change your own role'],
  [
    'owner',
    'owner',
    { left_at: '2026-01-01T10:00:00Z' },
    'A workspace needs an owner. Make another member an owner first',
  ],
  [
    'editor',
    'editor',
    { module_permissions: { finance: 'admin' } },
    'You may not change the members of this workspace',
  ],
  ['editor', 'editor', { left_at: '2026-01-01T10:00:00Z' }, null],
])('lets %s change %s by %j: %s', async (actor, member, change, refusal) => {
  const { people } = await newTeam('owner', 'admin', 'editor')
  const { error } = await people[actor].client.from('memberships').update(change).eq('user_id', people[member].userId)
  expect(error?.message ?? null).toBe(refusal)
})

it('lets nobody give more rights than they have, whichever way', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const manager = { module_permissions: { members: 'manage', admin: 'contribute' } }
  await owner.client.from('memberships').update(manager).eq('user_id', editor.userId).throwOnError()
  const change = async (values: Change) =>
    (await editor.client.from('memberships').update(values).eq('user_id', viewer.userId)).error?.code
  const refused = '42501'
  expect(await change({ role: 'admin' })).toBe(refused)
  expect(await change({ module_permissions: { hr: 'view' } })).toBe(refused)
  expect(await change({ role: 'editor' })).toBeUndefined()
  const link = (role: string) => editor.client.from('workspace_invite_links').insert({ workspace_id, role })
  expect((await link('admin')).error?.code).toBe(refused)
  expect((await link('editor')).error).toBeNull()
  const role = (permissions: object) =>
    editor.client.from('custom_roles').insert({ workspace_id, name: 'Helper', permissions: { ...permissions } })
  expect((await role({ finance: 'view' })).error?.code).toBe(refused)
  expect(
    await callFunction(editor.client, 'invite-members', {
      workspace_id,
      people: [{ email: `${workspace_id}@people.example`, role: 'admin' }],
    }),
  ).toEqual({ refused: 403 })
})

it('lets an owner leave once there is another one', async () => {
  const { people } = await newTeam('owner', 'admin')
  const { owner, admin } = people
  await owner.client.from('memberships').update({ role: 'owner' }).eq('user_id', admin.userId).throwOnError()
  const leave = { left_at: new Date().toISOString() }
  await owner.client.from('memberships').update(leave).eq('user_id', owner.userId).throwOnError()
  const { data } = await admin.client.from('memberships').select('user_id').is('left_at', null).throwOnError()
  expect(data).toEqual([{ user_id: admin.userId }])
})

it('lets one of two owners win who demote each other at once', async () => {
  const { workspaceId, people } = await newTeam('owner', 'admin')
  const { owner, admin } = people
  await owner.client.from('memberships').update({ role: 'owner' }).eq('user_id', admin.userId).throwOnError()
  const demote = { role: 'editor' }
  await Promise.all([
    owner.client.from('memberships').update(demote).eq('user_id', admin.userId),
    admin.client.from('memberships').update(demote).eq('user_id', owner.userId),
  ])
  const { data } = await backendItself()
    .from('memberships')
    .select('role')
    .eq('workspace_id', workspaceId)
    .order('role')
  expect(data).toEqual([{ role: 'editor' }, { role: 'owner' }])
})

it('deletes a workspace with everything in it', async () => {
  const { workspaceId } = await newTeam('owner', 'editor')
  const backend = backendItself()
  const entity = { id: crypto.randomUUID(), workspace_id: workspaceId, entity_name: 'Test kiln AS' }
  await backend.from('equity_entities').insert(entity).throwOnError()
  const employee = { workspace_id: workspaceId, legal_name: 'Åse Lund', entity_id: entity.id }
  await backend.from('employees').insert(employee).throwOnError()
  await backend.from('workspaces').delete().eq('id', workspaceId).throwOnError()
  const { data } = await backend.from('employees').select('id').eq('workspace_id', workspaceId).throwOnError()
  expect(data).toEqual([])
})

it('knows who manages whom, and refuses a circle and strangers', async () => {
  const { workspaceId, people } = await newTeam('owner', 'admin', 'editor')
  const { owner, admin, editor } = people
  const report = async (who: typeof owner, reports_to: string | null) => {
    const change = admin.client.from('memberships').update({ reports_to }).eq('user_id', who.userId)
    return (await change.eq('workspace_id', workspaceId)).error?.message ?? 'ok'
  }
  const managers = async () => {
    const { data } = await admin.client.from('memberships').select('role').eq('is_manager', true).order('role')
    return data?.map(({ role }) => role)
  }
  expect([await report(editor, admin.userId), await report(admin, owner.userId)]).toEqual(['ok', 'ok'])
  expect(await managers()).toEqual(['admin', 'owner'])
  expect(await report(owner, editor.userId)).toContain('circle')
  expect(await report(owner, owner.userId)).toContain('circle')
  expect(await report(editor, (await newTeam('owner')).people.owner.userId)).toContain('no longer here')
  await report(editor, null)
  expect(await managers()).toEqual(['owner'])
})

it('has the people of a manager who leaves report to the next one above', async () => {
  const { owner, editor, viewer } = (await newTeam('owner', 'editor', 'viewer')).people
  const change = ({ client }: typeof owner, { userId }: typeof owner, changes: Change) =>
    client.from('memberships').update(changes).eq('user_id', userId).throwOnError()
  await change(owner, editor, { reports_to: owner.userId })
  await change(owner, viewer, { reports_to: editor.userId })
  await change(editor, editor, { left_at: new Date().toISOString() })
  const { data } = await owner.client.from('memberships').select('reports_to').eq('user_id', viewer.userId).single()
  expect(data?.reports_to).toBe(owner.userId)
})

it('mails whoever leaves neither the figures of the company nor what its customers order', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  const [leaver, board] = [people.editor.email, 'board@kiln.example']
  const report = { workspace_id, report_type: 'board' }
  await client
    .from('report_schedules')
    .insert([
      { ...report, email_to: [leaver.toUpperCase(), board] },
      { ...report, email_to: [leaver] },
      { ...report, email_to: [board] },
    ])
    .throwOnError()
  const shop = { workspace_id, currency: 'EUR' }
  await client
    .from('sales_portals')
    .insert([
      { ...shop, name: 'A', fulfillment_config: { type: 'manual', notification_emails: [leaver, board] } },
      { ...shop, name: 'B', fulfillment_config: {} },
    ])
    .throwOnError()
  const left_at = new Date().toISOString()
  await client.from('memberships').update({ left_at }).eq('user_id', people.editor.userId).throwOnError()
  const reports = await client.from('report_schedules').select('email_to').throwOnError()
  expect(reports.data).toEqual([{ email_to: [board] }, { email_to: [board] }])
  const shops = await client.from('sales_portals').select('fulfillment_config').order('name').throwOnError()
  expect(shops.data.map(({ fulfillment_config }) => fulfillment_config)).toEqual([
    { type: 'manual', notification_emails: [board] },
    {},
  ])
})

it('gives roles of one’s own, keeps what goes beyond them, and replaces them when they go', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer', 'editor')
  const { client } = people.owner
  const role = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    name: 'Kiln master',
    permissions: { retail: 'view' },
  }
  const held = async () => {
    const columns = 'role, custom_role_id, module_permissions'
    const { data } = await client.from('memberships').select(columns).eq('user_id', people.viewer.userId).single()
    return data
  }
  const [seat] = (await client.from('memberships').select('id').eq('user_id', people.viewer.userId)).data ?? []
  const setLevel = (p_module: string, p_level: string) =>
    client.rpc('set_member_level', { p_membership_id: seat!.id, p_module, p_level }).throwOnError()
  await client.from('custom_roles').insert(role).throwOnError()
  await Promise.all([setLevel('retail', 'manage'), setLevel('crm', 'contribute'), setLevel('assets', 'none')])

  const give = { custom_role_id: role.id, role: 'viewer' }
  await client.from('memberships').update(give).eq('user_id', people.viewer.userId).throwOnError()
  await client
    .from('custom_roles')
    .update({ permissions: { retail: 'contribute' } })
    .eq('id', role.id)
    .throwOnError()
  expect(await held()).toMatchObject({ role: 'editor', custom_role_id: role.id })

  const end = { p_role_id: role.id, p_role: 'editor' }
  expect((await people.editor.client.rpc('delete_custom_role', end)).error?.code).toBe('42501')
  await client.rpc('delete_custom_role', end).throwOnError()
  const beyond = { retail: 'manage', assets: 'none' }
  expect(await held()).toEqual({ role: 'editor', custom_role_id: null, module_permissions: beyond })
})
