import { afterAll, expect, it } from 'vitest'
import { backendItself, callFunction, newPerson } from '~/tools/testPeople'

const names = ['KILN_TEST_KEY', 'KILN_OTHER_KEY', 'PRINT_READY_GELATO']
afterAll(async () => {
  const backend = backendItself()
  await backend.from('platform_sealed_keys').delete().in('name', names)
  await backend.from('platform_credentials').delete().in('credential_key', names)
})

it('keeps keys that nobody reads again, and says which stand twice', async () => {
  const [operator, support] = await Promise.all([newPerson('Robin'), newPerson('Kim')])
  const people = [
    { user_id: operator.userId, role: 'super_admin' },
    { user_id: support.userId, role: 'support' },
  ]
  await backendItself().from('platform_users').insert(people).throwOnError()
  const value = `glaze-${crypto.randomUUID()}`
  const keep = (key: string, client = operator.client) =>
    callFunction(client, 'keep-platform-credential', { kind: 'key', key, value })
  expect(await keep('KILN_TEST_KEY', support.client)).toEqual({ refused: 403 })
  for (const name of ['DATABASE_URL', 'CONNECTIONS_KEY', 'NODE_OPTIONS', 'OUTSIDE_ADDRESS', 'PATH']) {
    // oxlint-disable-next-line no-await-in-loop
    expect(await keep(name), name).toEqual({ refused: 422 })
  }
  await keep('KILN_TEST_KEY')
  await keep('KILN_OTHER_KEY')

  const registry = await callFunction(operator.client, 'validate-platform-credentials', { action: 'registry' })
  const own = registry.rows.filter(({ key }: { key: string }) => names.includes(key))
  expect(own).toMatchObject([
    { has_value: true, duplication_severity: 'copy' },
    { has_value: true, duplication_severity: 'copy' },
  ])
  const seen = await Promise.all([
    operator.client.from('platform_credentials').select('*').throwOnError(),
    operator.client.from('super_admin_log').select('*').eq('target_type', 'key').throwOnError(),
    operator.client.from('platform_sealed_keys').select('*'),
  ])
  expect(JSON.stringify([registry, seen])).not.toContain(value)
  expect(seen[2].data ?? []).toEqual([])
  expect((await support.client.from('platform_credentials').select('id').throwOnError()).data).toEqual([])
})
