/*
 * Tests the AI functions at two levels. The first ones call `askProvider` and `translateText`
 * directly, against a small local server that records what reaches it and behaves by path: it
 * refuses, sends an error page, or begins a stream that it leaves open. The later ones call the
 * deployed functions as visitors and members, to see who is answered and with what. `asked` and
 * `spent` are shared between tests, so the order matters: the first test reads `asked[0]`.
 */
import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { callFunction, member, newTeam, newVisitor } from '~/tools/testPeople'
import { askProvider, type Provider } from './provider'
import { translateText } from './translateText'

/**
 * Grows through all tests and is not emptied between them.
 */
const asked: { path?: string; authorization?: string; body: string; isCut?: boolean }[] = []
const read = async (request: IncomingMessage) => Buffer.concat(await request.toArray()).toString()
const server = createServer((request, response) => {
  void read(request).then((body) => {
    const ask: (typeof asked)[number] = { path: request.url, authorization: request.headers.authorization, body }
    asked.push(ask)
    if (request.url === '/refuses') return response.writeHead(401).end()
    const page = { 'content-type': 'text/html' }
    // An error page with status 200, so only its content type gives it away.
    if (request.url === '/lost') return response.writeHead(200, page).end('<title>Error</title>')
    // The server does not end its streams itself, so a close before the end means that the reader
    // has left.
    response.on('close', () => (ask.isCut = !response.writableEnded))
    response.writeHead(200, { 'content-type': 'text/event-stream' }).write('data: one\n\n')
  })
})
let provider: Provider
let spent = 0

// Port 0 lets the system pick a free one, so the address is known only once the server listens.
beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const spend = async (tokens: number) => void (spent += tokens)
  provider = { address, key: 'secret', model: 'kiln-2', spend, note: async () => undefined }
})
// The open streams would otherwise keep `close` waiting.
afterAll(() => {
  server.closeAllConnections()
  server.close()
})

it('passes a request to the provider with its key and model, and ends it when nobody reads on', async () => {
  const messages = [{ role: 'user', content: 'Hi' }]
  // However many answers somebody wants, one is paid.
  const body = { model: 'default', stream: true, messages, n: 128, max_completion_tokens: 100_000 }
  const answer = await askProvider(provider, '/v1/chat/completions', { body })
  const reader = answer.body!.getReader()
  expect(new TextDecoder().decode((await reader.read()).value)).toBe('data: one\n\n')
  expect(asked[0]).toMatchObject({ path: '/v1/chat/completions', authorization: 'Bearer secret' })
  // `default` has become the provider's model, `n` is gone, and the 100,000 tokens wished for are
  // now a `max_tokens` of 4096.
  expect(JSON.parse(asked[0]!.body)).toEqual({ model: 'kiln-2', stream: true, messages, max_tokens: 4096 })
  await reader.cancel()
  // The server learns of the cut a little later than the reader makes it, so this is polled.
  await expect.poll(() => asked[0]!.isCut).toBe(true)
})

it('takes the error page of a gateway for no answer, also where a stream was asked for', async () => {
  const body = { stream: true, messages: [{ role: 'user', content: 'Hi' }] }
  const refused = { status: 502, message: 'The service did not answer properly' }
  await expect(askProvider(provider, '/lost', { body })).rejects.toMatchObject(refused)
})

it('sends nothing that the day of the workspace has no budget for, and counts long texts, not long files', async () => {
  // The 100 tokens of answer are part of each cost below.
  const say = (content: unknown) => ({ max_tokens: 100, messages: [{ role: 'user', content }] })
  const path = '/v1/chat/completions'
  const url = `data:image/png;base64,${'a'.repeat(4_000_000)}`
  const words = 'a'.repeat(40_000)
  // 40,000 letters at four to a token make 10,000, and with the answer 10,100. Text that merely
  // begins with `data:` costs the same. A picture comes to 1500 whatever its size; its four
  // million letters would otherwise make a million tokens.
  for (const [content, cost] of [
    [words, 10_100],
    [`data:${words}`, 10_100],
    [[{ type: 'image_url', image_url: { url } }], 1600],
    [[{ type: 'text', text: `data:${words}` }], 10_100],
  ] as const) {
    // The sum runs on, so each case starts from zero.
    spent = 0
    await askProvider(provider, path, { body: say(content) })
    expect(spent).toBeGreaterThan(cost - 1)
    expect(spent).toBeLessThan(cost + 100)
  }
  // The count must stay the same: the budget is asked before anything is sent, not after.
  const count = asked.length
  const poor = { ...provider, spend: () => Promise.reject(new Error('No more today')) }
  await expect(askProvider(poor, path, { body: say('Hi') })).rejects.toThrow('No more today')
  expect(asked).toHaveLength(count)
})

// Passed on as 401, the refusal would look as if the person had to sign in again.
it('does not take a wrong key of the platform for a signed-out person', async () => {
  await expect(askProvider(provider, '/refuses', {})).rejects.toMatchObject({ status: 502 })
})

// The first line is the language, and only that line is taken off, so later paragraphs stay. `nb`
// is given back as `no`. Without such a line the whole answer is the translation and the language
// is null.
it.each([
  ['pl\nMy bowl is broken.\n\nJan', { translated_text: 'My bowl is broken.\n\nJan', detected_language: 'pl' }],
  ['nb\nMy bowl is broken.', { translated_text: 'My bowl is broken.', detected_language: 'no' }],
  ['My bowl is broken.', { translated_text: 'My bowl is broken.', detected_language: null }],
])('translates by chat completions, the one thing that each provider speaks: %j', async (content, expected) => {
  // The answer is put in place of `fetch`, because the local server only speaks in streams.
  const fetching = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async () => Response.json({ id: '1', model: 'm', choices: [{ message: { content } }] }))
  expect(await translateText(provider, 'Moja miska jest pęknięta.', 'en')).toEqual(expected)
  expect(fetching.mock.calls[0]?.[0]).toBe(`${provider.address}/v1/chat/completions`)
  // The tests below need the real `fetch` again.
  fetching.mockRestore()
})

it('answers only signed-in people', async () => {
  const body = { _action: 'chat', messages: [{ role: 'user', content: 'Hello' }] }
  expect(await callFunction(newVisitor(), 'ai-proxy', body)).toEqual({ refused: 401 })
  expect(await callFunction(newVisitor(), 'help-assistant', { question: 'Hello', articles: [] })).toEqual({
    refused: 401,
  })
})

it('makes pictures only for people with the right to AI, and writes for every member', async () => {
  const { workspaceId, people } = await newTeam('editor', 'viewer')
  const ask = async (role: 'editor' | 'viewer', body: object) => {
    // The header names the workspace in which the right is checked.
    const headers = { 'x-omnar-tenant-id': workspaceId }
    // `invoke` gives an error back instead of throwing it, so the status can be compared.
    const { error } = await people[role].client.functions.invoke('ai-proxy', { headers, body })
    return error ? error.context?.status : 200
  }
  const picture = { _action: 'image', prompt: 'A cup' }
  const words = { _action: 'chat', messages: [{ role: 'user', content: 'Hello' }] }
  expect([await ask('editor', picture), await ask('viewer', picture), await ask('viewer', words)]).toEqual([
    200, 403, 200,
  ])
})

it('answers from the help articles that the person is offered, and names them', async () => {
  const aiko = await member('aiko')
  const ask = async (id: string, text: string) => {
    const body = { question: 'What happens without connection?', articles: [{ id, title: 'Guide', text }] }
    return (await callFunction(aiko, 'help-assistant', body)).text()
  }
  // A source is named as `help:` and the id of its article.
  expect(await ask('work-offline', 'Changes wait for the connection. What happens then is up to you.')).toContain(
    'help:work-offline',
  )
  // An article that does not fit the question must not be named, even as the only one offered.
  expect(await ask('sign-out', 'Press your name.')).not.toContain('help:')
  const { client, userId } = (await newTeam('owner')).people.owner
  // The language is set before the question, and the German word must come even without articles.
  await client.from('profiles').update({ locale: 'de' }).eq('user_id', userId).throwOnError()
  const question = { question: 'Wie drucke ich?', articles: [] }
  expect(await (await callFunction(client, 'help-assistant', question)).text()).toContain('Wörter')
})
