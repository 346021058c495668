import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { backendWithAi } from '~/tools/backendWithAi'

const asked: { path?: string; body: string }[] = []
const start = () =>
  backendWithAi(
    (request, response) => {
      void request.toArray().then((parts) => {
        const body = Buffer.concat(parts).toString()
        asked.push({ path: request.url, body })
        if (body.includes('refuse this')) return response.writeHead(500).end('{}')
        response.writeHead(200, { 'content-type': 'application/json' })
        const usage = { prompt_tokens: 12, completion_tokens: 3 }
        response.end(JSON.stringify({ choices: [{ message: { content: 'Good morning' } }], usage }))
      })
    },
    { AI_MODELS: 'embed-small', ELEVENLABS_API_KEY: 'kiln' },
  )
let backend: Awaited<ReturnType<typeof start>>
let operator: Record<string, string>
beforeAll(async () => {
  backend = await start()
  operator = (await backend.signIn('operator@zorvex.example')).headers
}, 120_000)
afterAll(() => backend?.stop())

async function call(path: string, headers: Record<string, string>, body?: object) {
  const answer = await fetch(backend.address + path, {
    method: body ? 'POST' : 'GET',
    headers: { ...headers, 'content-type': 'application/json' },
    body: body && JSON.stringify(body),
  })
  return { status: answer.status, body: await answer.json() }
}
const words = (content: string) => ({ messages: [{ role: 'user', content }] })

it('says how its provider is, to operators whose role opens the figures', async () => {
  expect((await call('/v1/health', operator)).body).toMatchObject({ provider: 'ok', status: 200 })
  const { headers } = await backend.signIn('maya')
  expect((await call('/v1/health', headers)).status).toBe(403)
})

it('answers an application by its token until that is taken back, and shows operators what it asked for', async () => {
  const tokens = '/functions/v1/gateway-service-tokens'
  const made = await call(tokens, operator, { action: 'create', name: 'Clay Counter', expires_in_days: 30 })
  const application = { authorization: `Bearer ${made.body.token}` }
  const answered = await call('/v1/chat/completions', application, words('Hi'))
  expect(answered).toMatchObject({ status: 200, body: { choices: [{ message: { content: 'Good morning' } }] } })

  const own = 'service_app_name=Clay+Counter'
  await expect
    .poll(async () => (await call(`/v1/usage/summary?group_by=model&${own}`, operator)).body.data)
    .toMatchObject([{ total_requests: 1, total_prompt_tokens: 12, total_completion_tokens: 3, error_count: 0 }])
  await expect
    .poll(async () => (await call(`/v1/jobs?${own}`, operator)).body.data)
    .toMatchObject([{ job_type: 'chat', status: 'completed' }])
  // What no workspace asked for has a row, too: the rows make up the whole.
  const read = async (name: string, wish: object) => (await call(`/rest/v1/rpc/${name}`, operator, wish)).body
  const rows: { total_calls: number }[] = await read('get_ai_tenant_breakdown', { p_days: 1, p_limit: 500 })
  const [whole] = await read('get_platform_spend_overview', { p_since: new Date().toISOString() })
  expect(rows.reduce((sum, { total_calls }) => sum + total_calls, 0)).toBe(whole.calls)

  // Whatever it names, it reads of nobody else.
  expect((await call('/v1/jobs?service_app_name=', application)).body.data).toHaveLength(1)
  expect((await call('/v1/settings', application)).status).toBe(403)

  const { tokens: listed } = (await call(tokens, operator, { action: 'list' })).body
  expect(JSON.stringify(listed)).not.toContain(made.body.token)
  await call(tokens, operator, {
    action: 'revoke',
    id: listed.find(({ name }: { name: string }) => name === 'Clay Counter').id,
  })
  expect(await call('/v1/chat/completions', application, words('Hi'))).toEqual({
    status: 401,
    body: { error: { message: 'Not authenticated — please sign in' } },
  })
})

it('lets members ask for their workspace, and see nothing of the platform', async () => {
  const { headers, client } = await backend.signIn('jonas')
  const member = { ...headers, 'x-omnar-tenant-id': halden }
  expect((await call('/v1/chat/completions', member, words('Hi'))).status).toBe(200)
  expect((await call('/v1/usage', member)).status).toBe(403)
  expect((await call('/functions/v1/gateway-service-tokens', member, { action: 'list' })).status).toBe(403)
  const elsewhere = { ...headers, 'x-omnar-tenant-id': sampleId('Fjordlys Bakery') }
  expect((await call('/v1/chat/completions', elsewhere, words('Hi'))).status).toBe(403)
  expect((await client.from('super_admin_settings').insert({ user_id: sampleId('Jonas Lind') })).error?.code).toBe(
    '42501',
  )
})

it('asks the requests of a batch one after the other, for whoever sent them alone', async () => {
  const requests = ['Hi', 'refuse this', 'Bye'].map((text, at) => ({ custom_id: `r${at}`, ...words(text) }))
  const { body: batch } = await call('/v1/batch', operator, { requests })
  expect(batch).toMatchObject({ status: 'validating', request_count: 3 })
  await expect
    .poll(async () => (await call(`/v1/batch/${batch.id}`, operator)).body, { timeout: 60_000 })
    .toMatchObject({ status: 'completed', completed_count: 2, failed_count: 1 })
  expect((await call(`/v1/batch/${batch.id}/results`, operator)).body.data).toMatchObject([
    { custom_id: 'r0', status: 'completed', content: 'Good morning' },
    { custom_id: 'r1', status: 'failed', error: 'The AI provider answered 500' },
    { custom_id: 'r2', status: 'completed' },
  ])
  const other = { ...(await backend.signIn('jonas')).headers, 'x-omnar-tenant-id': halden }
  expect((await call(`/v1/batch/${batch.id}/results`, other)).status).toBe(404)
})

it('passes embeddings on as they are, and refuses models that are not offered', async () => {
  const wish = { model: 'embed-small', input: ['a', 'b'], encoding_format: 'float' }
  expect((await call('/v1/embeddings', operator, wish)).status).toBe(200)
  expect(asked.at(-1)).toEqual({ path: '/v1/embeddings', body: JSON.stringify(wish) })
  expect((await call('/v1/embeddings', operator, { ...wish, model: 'another' })).status).toBe(400)
})

it('makes a voice agent to talk to, and leaves those of workspaces alone', async () => {
  const wish = { name: 'Reception', voice_id: 'v1', language: 'en', agent_role: 'receptionist' }
  const { agent } = (await call('/v1/convai/agents', operator, { ...wish, stability: 0.5, similarity_boost: 0.75 }))
    .body
  expect((await call('/v1/convai/agents', operator)).body.data).toEqual([
    { agent_id: agent.agent_id, name: 'Reception' },
  ])
  const talk = (agentId: string) => call('/v1/convai/conversation-token', operator, { agentId })
  expect((await talk(agent.agent_id)).body).toMatchObject({ token: 'talk' })
  expect((await talk('agent-of-a-workspace')).status).toBe(404)
  expect(await call('/functions/v1/elevenlabs-usage', operator, {})).toMatchObject({
    body: { used: 41_200, limit: 100_000 },
  })
})
