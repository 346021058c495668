/*
 * Calls the operator functions as a signed-in person with the operations role, against the
 * companion app kiln-log. The run helper starts a run, waits for its completion and gives back the
 * counts that the tests compare. What one call changes in the app is still there for the next, so
 * the order of calls within a test matters.
 */
import { beforeAll, expect, it } from 'vitest'
import { backendItself, callFunction, newPerson } from '~/tools/testPeople'

const app_slug = 'kiln-log'
let client: Awaited<ReturnType<typeof newPerson>>['client']
beforeAll(async () => {
  const person = await newPerson('Kim')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role: 'operations' }).throwOnError()
  client = person.client
})

/** What a run over the app has come to. */
async function run(name: 'app-cutover' | 'app-defaults', operation: string, more: object = {}) {
  const { run_id } = await callFunction(client, name, { operation, app_slug, ...more })
  const progress = async () => {
    const found = client
      .from('operation_progress')
      .select('status, succeeded, skipped, failed, errors, result')
      .eq('id', run_id)
    return (await found.single().throwOnError()).data
  }
  // A run that ends in another status is not told apart from a slow one: both fail here after 60
  // seconds.
  await expect.poll(async () => (await progress()).status, { timeout: 60_000, interval: 200 }).toBe('completed')
  return progress()
}

it('moves the rules of a companion app to the platform, and gives all of them their exact former text back', async () => {
  const change = (operation: string, more?: object) => run('app-cutover', operation, more)
  const test = async () => (await callFunction(client, 'app-cutover', { operation: 'test-cutover', app_slug })).checks
  const before = await test()
  expect(before.filter(({ status }: { status: string }) => status === 'fail')).toEqual([])

  // Two of 14 rules ask for the address, too, and one asks for nobody.
  expect(await change('execute')).toMatchObject({ succeeded: 11, skipped: 3, failed: 0 })
  // The 11 rules moved above now ask the platform and are skipped with the one that asks for
  // nobody, which makes 12. Only the two marked ones are left to move.
  expect(await change('execute', { include_needs_review: true })).toMatchObject({ succeeded: 2, skipped: 12 })
  // The 11 and the 2 have records to go back to, 13 in all. The one that asks for nobody was never
  // moved.
  expect(await change('rollback')).toMatchObject({ succeeded: 13, skipped: 1, errors: [] })
  expect(await test()).toEqual(before)
  expect(await change('execute')).toMatchObject({ succeeded: 11 })
  expect(await change('force-rollback')).toMatchObject({ succeeded: 11 })
})

it('asks nothing of the tables that the platform itself keeps beside those of an app', async () => {
  const match = (operation: string) => callFunction(client, 'app-mapping', { operation, app_slug })
  await match('build-mapping')
  await match('sync')
  const pushed = await callFunction(client, 'omnar-remote-push', { action: 'push-all', config_type: 'integrations' })
  expect(pushed.results[app_slug]).toEqual({ ok: true })
  const { tables, missing } = (await match('discover')).discovered
  expect(missing).toEqual([])

  const defaults = await run('app-defaults', 'execute')
  // The list of tables leaves out those of the platform, so a default set on one of them would
  // raise tables_updated above its length.
  expect(defaults).toMatchObject({ failed: 0, result: { tables_updated: tables.length } })
  expect(await run('app-defaults', 'rollback')).toMatchObject({
    succeeded: defaults.succeeded,
    result: defaults.result,
  })
})
