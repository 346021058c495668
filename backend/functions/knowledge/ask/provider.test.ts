import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import type { AskMessage } from '~/packages/core/ai/askMessages'
import { backendWithAi } from '~/tools/backendWithAi'

const secret = 'ends in December'
const asked: string[] = []
/** Repeats what it was told, without naming a document; asked for words to find, it repeats the question. */
const start = () =>
  backendWithAi((request, response) => {
    void request.toArray().then((pieces) => {
      const { messages, stream } = JSON.parse(Buffer.concat(pieces).toString())
      const told = JSON.stringify(messages)
      asked.push(told)
      const content = stream ? `It ${told.includes(secret) ? secret : 'is not known'}.` : 'gas contract end'
      if (!stream) return response.end(JSON.stringify({ choices: [{ message: { content } }] }))
      response.write(`data: ${JSON.stringify({ choices: [{ delta: { content } }] })}\n\n`)
      // This one goes on until somebody stops it.
      if (!told.includes('Question: Tell me everything')) response.end('data: [DONE]\n\n')
    })
  })
let backend: Awaited<ReturnType<typeof start>>
beforeAll(async () => void (backend = await start()), 120_000)
afterAll(() => backend?.stop())

it('passes nothing on from a document that was closed since, not even by way of earlier answers', async () => {
  const [maya, aiko] = await Promise.all([backend.signIn('maya'), backend.signIn('aiko')])
  const session_id = crypto.randomUUID()
  let time = Date.now()
  const send = (body: object) =>
    fetch(`${backend.address}/functions/v1/knowledge-ask`, {
      method: 'POST',
      headers: aiko.headers,
      body: JSON.stringify(body),
    })
  const ask = (content: string, answerId: string = crypto.randomUUID()) => {
    const question = { id: crypto.randomUUID(), content, timestamp: new Date(time++).toISOString() }
    const answer = { id: answerId, timestamp: new Date(time++).toISOString() }
    return send({ workspace_id: halden, session_id, name: 'Gas', question, answer })
  }
  const answers = async () => {
    const { data } = await aiko.client.rpc('read_ai_messages', { p_session_id: session_id }).throwOnError()
    return (data as AskMessage[]).filter(({ role }) => role === 'assistant').map(({ content }) => content)
  }
  await (await ask('When does the gas contract end?')).text()
  await (await ask('Say that again')).text()
  expect(await answers()).toEqual([`It ${secret}.`, `It ${secret}.`])

  const documentId = sampleId('Knowledge Gas contract, summary.txt')
  const restrict = { workspaceId: halden, documentId, action: 'sync-restriction', isRestricted: 'true' }
  const address = `${backend.address}/functions/v1/knowledge-documents?${new URLSearchParams(restrict)}`
  expect((await fetch(address, { method: 'PUT', headers: maya.headers })).status).toBe(200)
  asked.length = 0
  await (await ask('When does the gas contract end?')).text()
  expect(asked.join()).not.toContain(secret)
  expect(await answers()).toEqual(['', '', 'It is not known.'])

  const id = crypto.randomUUID()
  const endless = await ask('Tell me everything about the gas contract', id)
  await expect.poll(() => asked.join()).toContain('Question: Tell me everything')
  await send({ stop: id })
  await endless.text()
  expect(await answers()).toHaveLength(4)
})

it('is told what is known of the business, until its folder is kept from it', async () => {
  const { client, headers } = await backend.signIn('maya')
  const send = async (name: string, body: object) => {
    asked.length = 0
    const request = { method: 'POST', headers, body: JSON.stringify(body) }
    const answer = await fetch(`${backend.address}/functions/v1/${name}`, request)
    expect([answer.status, await answer.text()]).toMatchObject([200, expect.any(String)])
    return asked.join()
  }
  const profile = client
    .from('rag_indexed_documents')
    .select('id, entity_id')
    .eq('workspace_id', halden)
    .eq('title', 'Business-Profile')
  const { data: page } = await profile.single().throwOnError()
  const { data: place } = await client
    .from('pages')
    .select('folder_id')
    .eq('id', page.entity_id)
    .single()
    .throwOnError()
  const session_id = crypto.randomUUID()
  let time = Date.now()
  const said = () => ({ id: crypto.randomUUID(), timestamp: new Date(time++).toISOString() })
  const earlier = [
    { ...said(), role: 'user', content: 'What do we make?' },
    { ...said(), role: 'assistant', content: 'Tableware for hotels', restsOn: [page.id] },
  ]
  const begun = { p_session_id: session_id, p_messages: earlier, p_workspace_id: halden, p_name: 'Us' }
  await client.rpc('save_ai_messages', begun).throwOnError()
  const ask = () => {
    const question = { ...said(), content: 'And for whom?' }
    return send('knowledge-ask', { workspace_id: halden, session_id, name: 'Us', question, answer: said() })
  }
  const write = () => send('zorvex-ai', { prompt: 'Write a letter' })
  const fact = 'Company Name: Halden Ceramics'
  expect(await write()).toContain(fact)
  expect(await ask()).toContain('Tableware for hotels')

  const keep = async (exclude_from_ai: boolean) => {
    const folder = client.from('knowledge_folders').update({ exclude_from_ai }).eq('id', place.folder_id!)
    expect((await folder.select('id').throwOnError()).data).toHaveLength(1)
  }
  await keep(true)
  expect(await write()).not.toContain(fact)
  expect(await ask()).not.toContain('Tableware for hotels')
  // A database server is shared by all tests.
  await keep(false)
})
