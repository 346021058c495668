import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { backendWithAi } from '~/tools/backendWithAi'

let status = 200
const start = () =>
  backendWithAi((_, response) => {
    response.writeHead(status, { 'content-type': 'application/json' })
    const usage = { prompt_tokens: 40, completion_tokens: 2 }
    response.end(JSON.stringify({ choices: [{ message: { content: 'en\nHello' } }], usage }))
  })
let backend: Awaited<ReturnType<typeof start>>
beforeAll(async () => void (backend = await start()), 120_000)
afterAll(() => backend?.stop())

it('writes down each answered use for whoever asked, and adds all of them up for the team', async () => {
  const [maya, jonas, ida] = await Promise.all(['maya', 'jonas', 'ida'].map(backend.signIn))
  const ask = (body: object) =>
    jonas!.client.functions.invoke('ai-proxy', { headers: { 'x-omnar-tenant-id': halden }, body })
  const words = { _action: 'chat', messages: [{ role: 'user', content: 'Hi' }], max_tokens: 20 }
  const before = new Date().toISOString()
  const sums = async ({ client }: typeof jonas & {}) => {
    const { data } = await client.rpc('ai_uses_by_feature', { p_workspace_id: halden }).throwOnError()
    return new Map(data.map(({ feature, total_actions }) => [feature, total_actions]))
  }
  const counted = await sums(jonas!)

  await ask({ ...words, _feature: 'plan-glazes' })
  await ask({ _action: 'chat', text: 'Hei', target_language: 'en' })
  // It first asks for words to search by, then for the answer.
  const said = (content?: string) => ({ id: crypto.randomUUID(), timestamp: new Date().toISOString(), content })
  const asked = { session_id: crypto.randomUUID(), name: 'Bowls', question: said('Are the bowls oven-safe?') }
  const body = JSON.stringify({ workspace_id: halden, ...asked, answer: said() })
  const { headers } = maya!
  await (await fetch(`${backend.address}/functions/v1/knowledge-ask`, { method: 'POST', headers, body })).text()
  status = 500
  await ask({ ...words, _feature: 'plan-glazes' })

  const uses = async ({ client }: typeof jonas & {}) => {
    const found = client.from('ai_credit_transactions').select('feature, user_id, amount').gte('created_at', before)
    // Whoever starts at night has uses of the sample ahead of them.
    return (await found.lte('created_at', new Date().toISOString()).order('created_at').throwOnError()).data
  }
  const own = [
    { feature: 'plan-glazes', user_id: sampleId('Jonas Lind'), amount: expect.any(Number) },
    { feature: 'translate-text', user_id: sampleId('Jonas Lind') },
  ]
  expect(await uses(jonas!)).toMatchObject(own)
  expect((await uses(jonas!))[0]!.amount).toBeLessThan(-20)
  expect(await uses(maya!)).toMatchObject([...own, { feature: 'knowledge-ask', user_id: sampleId('Maya Okafor') }])
  expect(await uses(ida!)).toEqual([])

  const now = await sums(jonas!)
  expect([now.get('plan-glazes'), now.get('translate-text')]).toEqual([1, (counted.get('translate-text') ?? 0) + 1])
  expect(await sums(ida!)).toEqual(new Map())
})

it('tells operators of each request with the tokens of the provider, also of failed ones, and nobody else', async () => {
  const [operator, jonas] = await Promise.all(['operator@zorvex.example', 'jonas'].map(backend.signIn))
  const body = { _action: 'chat', _feature: 'name-glazes', messages: [{ role: 'user', content: 'Hi' }] }
  const ask = () => jonas!.client.functions.invoke('ai-proxy', { headers: { 'x-omnar-tenant-id': halden }, body })
  status = 200
  await ask()
  status = 500
  await ask()
  const read = async ({ client }: typeof jonas & {}) => {
    const columns = 'workspace_id, user_id, service, tokens_input, tokens_output, success'
    const found = client.from('ai_usage_log').select(columns).eq('feature', 'name-glazes')
    return (await found.order('created_at').throwOnError()).data
  }
  const one = { workspace_id: halden, user_id: sampleId('Jonas Lind'), service: 'chat' }
  // Nobody waits for the row, and so it may come after the answer.
  await expect
    .poll(() => read(operator!))
    .toEqual([
      { ...one, tokens_input: 40, tokens_output: 2, success: true },
      { ...one, tokens_input: 0, tokens_output: 0, success: false },
    ])
  expect(await read(jonas!)).toEqual([])
  const { data } = await operator!.client.rpc('get_ai_action_cost_stats', { p_days: 1 }).throwOnError()
  expect(data.find(({ feature }) => feature === 'name-glazes')).toMatchObject({ calls: 2, failures: 1, tokens: 42 })
  expect((await jonas!.client.rpc('get_ai_action_cost_stats', { p_days: 1 })).error?.code).toBe('42501')
})

it('knows which functions ask AI, and of none that does so without a trace', async () => {
  const { client } = await backend.signIn('operator@zorvex.example')
  const functions = async () => {
    const asking = client.from('edge_function_registry').select('function_slug, ai_logging_status')
    return (await asking.eq('uses_ai_gateway', true).throwOnError()).data
  }
  await expect.poll(async () => (await functions()).length).toBeGreaterThan(20)
  expect((await functions()).filter((one) => one.ai_logging_status !== 'logged')).toEqual([])
})
