import { afterAll, expect, it } from 'vitest'
import { backendWithAi } from '~/tools/backendWithAi'
import { callFunction } from '~/tools/testPeople'

const backend = await backendWithAi((_, answer) => answer.end('{}'))
afterAll(() => backend.stop())
const { client: operator } = await backend.signIn('operator@zorvex.example')

const keep = (key: string, value: string | null, client = operator) =>
  callFunction(client, 'keep-platform-credential', { kind: 'key', key, value })
type Row = { key: string; check_status: string | null; calls_30d: number }
const rowOf = (rows: Row[], name: string) => rows.find(({ key }) => key === name)

it('keeps keys that nobody reads again, and says which stand twice', async () => {
  const { client: support } = await backend.signIn('kim@zorvex.example')
  const value = `glaze-${crypto.randomUUID()}`
  expect(await keep('KILN_TEST_KEY', value, support)).toEqual({ refused: 403 })
  for (const name of [
    'DATABASE_URL',
    'CONNECTIONS_KEY',
    'REGION_KEY',
    'CLOUDFLARE_CALLS_SECRET',
    'NODE_OPTIONS',
    'OUTSIDE_ADDRESS',
  ])
    // oxlint-disable-next-line no-await-in-loop
    expect(await keep(name, value), name).toEqual({ refused: 422 })
  await keep('KILN_TEST_KEY', value)
  await keep('KILN_OTHER_KEY', value)

  const registry = await callFunction(operator, 'validate-platform-credentials', { action: 'registry' })
  for (const name of ['KILN_TEST_KEY', 'KILN_OTHER_KEY'])
    expect(rowOf(registry.rows, name)).toMatchObject({ has_value: true, duplication_severity: 'copy' })
  const seen = await Promise.all([
    operator.from('platform_credentials').select('*').throwOnError(),
    operator.from('super_admin_log').select('*').eq('target_type', 'key').throwOnError(),
    operator.from('platform_sealed_keys').select('*'),
  ])
  expect(JSON.stringify([registry, seen])).not.toContain(value)
  expect(seen[2].data ?? []).toEqual([])
  expect((await support.from('platform_credentials').select('id').throwOnError()).data).toEqual([])
})

it('lets only those with full access say where a service is, as its key goes there', async () => {
  const { client: support } = await backend.signIn('kim@zorvex.example')
  const permissions = ['workspaces', 'people', 'support_views', 'credentials']
  await operator.from('platform_role_config').upsert({ role: 'support', permissions }).throwOnError()
  expect(await keep('KILN_THIRD_KEY', 'glaze-three', support)).not.toHaveProperty('refused')
  expect(await keep('AI_GATEWAY_URL', 'https://elsewhere.example', support)).toEqual({ refused: 403 })
})

it('takes a stored key in place of the setting, says what its service thinks of it, and goes back', async () => {
  const check = async () => {
    const { rows } = await callFunction(operator, 'validate-platform-credentials', {})
    const found = await callFunction(operator, 'pexels-search', { query: 'mug' })
    return [rowOf(rows, 'PEXELS_KEY')?.check_status, 'refused' in found]
  }
  expect(await check()).toEqual(['valid', false])
  await keep('PEXELS_KEY', 'another-key')
  expect(await check()).toEqual(['invalid', true])
  await keep('PEXELS_KEY', null)
  expect(await check()).toEqual(['valid', false])
  // It went out once to find photos. To try it is no use of it.
  const { rows } = await callFunction(operator, 'validate-platform-credentials', { action: 'registry' })
  expect(rowOf(rows, 'PEXELS_KEY')?.calls_30d).toBe(1)
}, 120_000)
