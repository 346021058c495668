import { afterAll, expect, it } from 'vitest'
import { backendItself, callFunction, newOperator, newPerson, newTeam } from '~/tools/testPeople'

const announced: string[] = []
afterAll(async () => {
  await backendItself().from('platform_announcements').delete().in('id', announced)
})

it('lists what an operator did, each thing once, whichever way and in whichever log, and nothing of others', async () => {
  const [operator, person, team] = await Promise.all([newOperator(), newPerson('Liv Strand'), newTeam('owner')])
  const { client } = operator
  const profile = { user_id: person.userId, profile_updates: { timezone: 'Europe/Oslo', bio: 'Her secret' } }
  await callFunction(client, 'omnar-sdk-profile-update', profile)
  await callFunction(client, 'admin-reset-password', { action: 'send_magic_link', userId: person.userId })
  const id = crypto.randomUUID()
  announced.push(id)
  await client.from('platform_announcements').insert({ id, title: 'News', is_draft: true }).throwOnError()
  await client.from('platform_announcements').update({ ends_at: new Date().toISOString() }).eq('id', id).throwOnError()

  // The page tells of a suspension in words of its own, in two logs.
  const workspace_id = team.workspaceId
  await client.from('workspace_access_control').upsert({ workspace_id, is_suspended: true }).throwOnError()
  const target = { target_id: workspace_id, target_name: 'Test kiln' }
  await client
    .from('super_admin_log')
    .insert({ action: 'suspend_workspace', target_type: 'workspace', ...target })
    .throwOnError()
  const told = { action: 'workspace_suspended', resource: 'workspace', target_tenant: workspace_id }
  await client.from('acc_activity_log').insert(told).throwOnError()

  // What they do as everybody else leaves no line, and others don't either.
  await callFunction(client, 'omnar-sdk-profile-update', { profile_updates: { job_title: 'Operator' } })
  const home = { workspace_id, user_id: operator.userId, role: 'admin' }
  await backendItself().from('memberships').insert(home).throwOnError()
  await client.from('workspaces').update({ webchat_welcome_message: 'Hello' }).eq('id', workspace_id).throwOnError()
  // Only the console gives a workspace a domain, also their own.
  const custom_domain = `${workspace_id}.example`
  await client.from('workspaces').update({ custom_domain }).eq('id', workspace_id).throwOnError()
  const own = { action: 'anything', user_id: person.userId }
  await person.client.from('platform_user_activity').insert(own).throwOnError()

  const lines = client.from('operator_log').select('action, target_name, details').order('created_at')
  const { data } = await lines.in('actor_id', [operator.userId, person.userId]).throwOnError()
  expect(data.map(({ action, target_name }) => [action, target_name])).toEqual([
    ['profile_changed', 'Liv Strand'],
    ['sign_in_link_sent', person.email],
    ['announcement_created', 'News'],
    ['announcement_changed', 'News'],
    ['suspend_workspace', 'Test kiln'],
    ['workspace_changed', 'Test kiln'],
  ])
  expect(data[0]?.details).toEqual({ columns: ['bio', 'timezone'] })
  expect(data[3]?.details).toEqual({ columns: ['ends_at'] })
  expect((await person.client.from('operator_log').select('id').eq('actor_id', operator.userId)).data).toEqual([])

  // Whose access was taken away keeps what they did until then.
  const colleague = await newOperator()
  await colleague.client.from('platform_users').delete().eq('user_id', operator.userId).throwOnError()
  const links = colleague.client.from('operator_log').select('action').eq('action', 'sign_in_link_sent')
  expect((await links.eq('actor_id', operator.userId).throwOnError()).data).toHaveLength(1)
})
