import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { refusalWords } from '~/packages/db/refusalWords'
import { createAIGatewayClient } from './aiGatewayClient'
import { chatBody, completionOf } from './chatStyles'
import {
  ensureGatewayOk,
  mapProxyError,
  NoAIProviderError,
  readGatewayAnswer,
  usedUpCode,
  usedUpForToday,
} from './gatewayErrors'
import { readGatewayStream } from './gatewayStream'

const gateway = createAIGatewayClient()
const messages = [{ role: 'user' as const, content: 'Which glaze holds at cone 6?' }]

const gather = async (pieces: AsyncIterable<string>) => {
  const all: string[] = []
  for await (const piece of pieces) all.push(piece)
  return all
}

/** The bytes of a text, cut after so many. */
function streamOf(text: string, size: number): ReadableStream<Uint8Array> {
  const bytes = new TextEncoder().encode(text)
  return new ReadableStream({
    start(controller) {
      for (let at = 0; at < bytes.length; at += size) controller.enqueue(bytes.slice(at, at + size))
      controller.close()
    },
  })
}

beforeAll(async () => {
  const password = process.env.SAMPLE_PASSWORD ?? ''
  await backendClient.auth.signInWithPassword({ email: 'aiko@halden.example', password })
})
afterAll(() => backendClient.auth.signOut({ scope: 'local' }))

it.each([['<!doctype html><title>Error</title>'], ['{"id":"1","choices":[{"mess'], ['null']])(
  'says plainly that the service answered %s',
  async (said) => {
    const answer = readGatewayAnswer(new Response(said))
    await expect(answer).rejects.toMatchObject({ status: 502, message: 'The service did not answer properly' })
  },
)

it('sends the system prompt apart where the model wants it so', () => {
  const request = {
    messages: [
      { role: 'system' as const, content: 'Be short' },
      { role: 'user' as const, content: 'Hello' },
      { role: 'system' as const, content: 'Be kind' },
    ],
    stop: ['END'],
  }
  const apart = chatBody({ ...request, model: 'claude-large' }, true)
  expect(apart).toMatchObject({ system: 'Be short\n\nBe kind', max_tokens: 4096, stop_sequences: ['END'] })
  expect(apart.messages).toHaveLength(1)
  const plain = chatBody({ ...request, model: 'other' }, false)
  expect(plain).toMatchObject({ messages: request.messages, stop: ['END'], max_tokens: undefined })
})

it('writes pictures beside text as each style wants them', () => {
  const picture = (url: string) => ({ type: 'image_url' as const, image_url: { url } })
  const content = [{ type: 'text' as const, text: 'Which glaze?' }, picture('https://a.example/pot.png')]
  const asked = { role: 'user' as const, content: [...content, picture('data:image/png;base64,QUJD')] }
  expect(chatBody({ messages: [asked] }, false).messages).toEqual([asked])
  expect(chatBody({ messages: [asked], model: 'claude-large' }, false).messages[0]?.content).toEqual([
    content[0],
    { type: 'image', source: { type: 'url', url: 'https://a.example/pot.png' } },
    { type: 'image', source: { type: 'base64', media_type: 'image/png', data: 'QUJD' } },
  ])
})

it('reads a stream cut anywhere, and its last line without an end', async () => {
  const line = (content: string) => `data: ${JSON.stringify({ choices: [{ delta: { content } }] })}`
  const text = `: hello\n\n${line('Blå ')}\r\ndata: {broken\n\n${line('')}\ndata: [DONE]\n${line('ærfugl')}`
  expect(await gather(readGatewayStream(streamOf(text, 3), 'completions'))).toEqual(['Blå ', 'ærfugl'])
})

it('ends a stream with the error that it tells', async () => {
  const text = 'data: {"type":"error","error":{"type":"overloaded_error","message":"Busy"}}\n'
  const reading = gather(readGatewayStream(streamOf(text, 99), 'anthropic'))
  await expect(reading).rejects.toMatchObject({ message: 'Busy', type: 'overloaded_error', status: 0 })
})

it('tells in the language of the reader what was refused after the answer had begun', async () => {
  refusalWords.translate = async (english) => `(de) ${english}`
  const text = `data: ${JSON.stringify({ error: { message: usedUpForToday } })}\n`
  const reading = gather(readGatewayStream(streamOf(text, 99), 'completions'))
  await expect(reading).rejects.toMatchObject({ message: `(de) ${usedUpForToday}`, isForToday: true })
  delete refusalWords.translate
})

it('tells a refusal of the gateway from one of the proxy', async () => {
  const refusal = () => Response.json({ error: 'No' }, { status: 403 })
  await expect(ensureGatewayOk(refusal(), 'Failed')).rejects.toMatchObject({ status: 403, type: 'server_error' })
  await expect(mapProxyError({ context: refusal() })).rejects.toMatchObject({ status: 401, type: 'auth_error' })
  await expect(mapProxyError(new Error('offline'))).resolves.toBeUndefined()
})

it('knows that nothing is left for today, in whatever language the backend has said so', async () => {
  const refusal = (code?: string) => Response.json({ error: 'Morgen geht es weiter', code }, { status: 429 })
  await expect(mapProxyError({ context: refusal(usedUpCode) })).rejects.toMatchObject({ isForToday: true })
  await expect(mapProxyError({ context: refusal() })).rejects.toMatchObject({ isForToday: false })
})

it('answers through the backend, whole and as it is written', async () => {
  const { content } = await gateway.complete({ messages, isChat: true })
  expect(content).toContain('Which glaze holds at cone 6?')
  for (const model of ['default', 'claude-small']) {
    const pieces = await gather(gateway.stream({ model, messages, isChat: true }))
    expect(pieces.length).toBeGreaterThan(5)
    expect(pieces.join('')).toBe(content)
  }
})

it('gives nothing but a chat what stands in for an answer, whole or in pieces', async () => {
  await expect(gateway.complete({ messages })).rejects.toBeInstanceOf(NoAIProviderError)
  for (const model of ['default', 'claude-small'])
    await expect(gather(gateway.stream({ model, messages }))).rejects.toBeInstanceOf(NoAIProviderError)
  await expect(gateway.generateImage({ prompt: 'A blue bowl' })).rejects.toBeInstanceOf(NoAIProviderError)
  const line = (content: string) => `data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n`
  const fetching = vi.spyOn(globalThis, 'fetch').mockImplementation(
    async () =>
      new Response(line('AI') + line(' is') + line(' needed.'), {
        headers: { 'content-type': 'text/event-stream' },
      }),
  )
  expect((await gather(gateway.stream({ messages }))).join('')).toBe('AI is needed.')
  fetching.mockRestore()
})

it('translates nothing without a provider', async () => {
  await expect(gateway.translate({ text: 'Bowl', target_language: 'no' })).rejects.toMatchObject({ status: 503 })
})

it('writes down what is said, and never makes it up', async () => {
  const sound = 'data:audio/wav;base64,UklGRg=='
  await expect(gateway.transcribe(sound)).rejects.toMatchObject({
    status: 503,
    message: 'AI is not available here yet',
  })
  const words = [{ text: 'Cobalt', start: 0.2, end: 0.7 }]
  const fetching = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async () => Response.json({ text: 'Cobalt', words }))
  expect(await gateway.transcribe(sound)).toEqual({ text: 'Cobalt', words })
  const body = await new Request('http://a.example', fetching.mock.lastCall?.[1]).json()
  expect(body).toMatchObject({ _action: 'stt', audio: sound })
  fetching.mockRestore()
})

it('gives a streamed answer that was put together on the way as one piece, and never nothing', async () => {
  const answer = { id: '1', model: 'm', choices: [{ message: { content: 'Cobalt' } }] }
  const fetching = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json(answer))
  expect(await gather(gateway.stream({ messages }))).toEqual(['Cobalt'])
  vi.spyOn(console, 'warn').mockReturnValue()
  fetching.mockRejectedValue(new TypeError('Failed to fetch'))
  await expect(gather(gateway.stream({ messages }))).rejects.toMatchObject({ type: 'proxy_error' })
})

it('counts tokens in both styles', () => {
  const apart = { id: '1', model: 'm', content: [{ text: 'Hi' }], usage: { input_tokens: 3, output_tokens: 2 } }
  expect(completionOf(apart)).toMatchObject({ content: 'Hi', finish_reason: 'stop', usage: { total_tokens: 5 } })
  expect(completionOf({ id: '1', model: 'm', choices: [] })).toMatchObject({ content: '', usage: { total_tokens: 0 } })
})
