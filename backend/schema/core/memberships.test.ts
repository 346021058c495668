import { expect, it } from 'vitest'
import { backendItself, newTeam } from '~/tools/testPeople'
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
    'A workspace needs an owner. Make another member an owner first.',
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
