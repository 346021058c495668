/*
 * Goes through the ota-admin function with an operator who is refused until a role is given. It
 * publishes to the whole fleet, then deploys a version to a channel and takes it back, reading the
 * active bundle after each step.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson } from '~/tools/testPeople'

it('publishes to all phone applications, says which did not start, and takes a channel back', async () => {
  const { client, userId } = await newPerson('Kim')
  const ask = (action: string, more: object = {}) => callFunction(client, 'ota-admin', { action, ...more })
  expect(await ask('apps')).toEqual({ refused: 403 })
  await backendItself().from('platform_users').insert({ user_id: userId, role: 'operations' }).throwOnError()
  const { results } = await ask('publish_fleet')
  // Exactly one app has no build. Its failure has to show up among the results, and not as a
  // failed request.
  expect(results.filter(({ success }: { success: boolean }) => !success)).toEqual([
    { name: 'Counter', success: false, error: 'There is no build' },
  ])
  const [app] = (await ask('apps')).apps
  const place = { app_id: app.id, organization_id: app.organization_id, channel_name: 'production' }
  const active = async () => {
    const { bundles } = await ask('bundles', { app_id: app.id })
    return bundles.find(({ is_active }: { is_active: boolean }) => is_active).version
  }
  await ask('deploy', { ...place, version: '1.2' })
  expect(await active()).toBe('1.2')
  // The step back leads to the version that was active before the deployment, so 1.1 has to be
  // there already.
  await ask('rollback', place)
  expect(await active()).toBe('1.1')
})
