import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson } from '~/tools/testPeople'

it('moves the rules of a companion app to the platform, and gives all of them their exact former text back', async () => {
  const { client, userId } = await newPerson('Kim')
  await backendItself().from('platform_users').insert({ user_id: userId, role: 'operations' }).throwOnError()
  const app_slug = 'kiln-log'
  const run = async (operation: string, more: object = {}) => {
    const { run_id } = await callFunction(client, 'app-cutover', { operation, app_slug, ...more })
    const progress = async () => {
      const found = client
        .from('operation_progress')
        .select('status, succeeded, skipped, failed, errors')
        .eq('id', run_id)
      return (await found.single().throwOnError()).data
    }
    await expect.poll(async () => (await progress()).status, { timeout: 60_000, interval: 200 }).toBe('completed')
    return progress()
  }
  const test = async () => (await callFunction(client, 'app-cutover', { operation: 'test-cutover', app_slug })).checks
  const before = await test()
  expect(before.filter(({ status }: { status: string }) => status === 'fail')).toEqual([])

  // Two of 14 rules ask for the address, too, and one asks for nobody.
  expect(await run('execute')).toMatchObject({ succeeded: 11, skipped: 3, failed: 0 })
  expect(await run('execute', { include_needs_review: true })).toMatchObject({ succeeded: 2, skipped: 12 })
  expect(await run('rollback')).toMatchObject({ succeeded: 13, skipped: 1, errors: [] })
  expect(await test()).toEqual(before)
  expect(await run('execute')).toMatchObject({ succeeded: 11 })
  expect(await run('force-rollback')).toMatchObject({ succeeded: 11 })
})
