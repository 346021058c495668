import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { backendWithAi } from '~/tools/backendWithAi'

let status = 200
const start = () =>
  backendWithAi((_, response) => {
    response.writeHead(status, { 'content-type': 'application/json' })
    response.end(JSON.stringify({ choices: [{ message: { content: 'en\nHello' } }] }))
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
    return (await found.order('created_at').throwOnError()).data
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
