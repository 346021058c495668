/*
 * Saves a role twice through saveRoleConfig as a signed-in super_admin and reads that person's log
 * after each save. Each save must add just the entry for what it changed.
 */
import { afterEach, expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newPerson } from '~/tools/testPeople'
import { saveRoleConfig } from './rolesData'

// Deletes the stored row, so the next run again begins with a role that has never been saved.
afterEach(() => backendItself().from('platform_role_config').delete().eq('role', 'operations').throwOnError())

it('writes down what somebody has changed of a role, also the first time it is saved', async () => {
  const operator = await newPerson('Robin')
  await backendItself().from('platform_users').insert({ user_id: operator.userId, role: 'super_admin' }).throwOnError()
  await backendClient.auth.signInWithPassword(operator)
  const { data } = await backendClient.rpc('platform_roles').throwOnError()
  const rights = data.find(({ role }) => role === 'operations')?.permissions ?? []
  // Narrowed to the new person, so entries from others do not count, and ordered by time because
  // the expectations depend on the sequence.
  const logged = async () => {
    const log = backendClient.from('operator_log').select('action, target_name').eq('actor_id', operator.userId)
    return (await log.order('created_at').throwOnError()).data
  }

  await saveRoleConfig({ role: 'operations', permissions: [...rights, 'workspaces.view'] }, rights)
  const widened = { action: 'role_permissions_updated', target_name: 'Operations' }
  expect(await logged()).toEqual([widened])
  // The rights equal the former ones passed beside them, so only the new name is logged.
  await saveRoleConfig({ role: 'operations', permissions: rights, label: 'News' }, rights)
  expect(await logged()).toEqual([widened, { action: 'role_config_updated', target_name: 'News' }])
})
