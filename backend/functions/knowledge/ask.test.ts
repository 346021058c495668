import { expect, it } from 'vitest'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'
import type { AskMessage } from '~/packages/core/ai/askMessages'

const at = (second: number) => new Date(Date.UTC(2026, 5, 1, 9, 0, second)).toISOString()
const said = (id: string, second: number, content = id): AskMessage => ({
  id,
  role: 'user',
  content,
  timestamp: at(second),
})

it('answers from what the person may read, and keeps question and answer when the page has gone', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const entity_id = crypto.randomUUID()
  const metadata = { title: 'Blue glaze.txt', visibility: 'all' }
  const row = { workspace_id: workspaceId, entity_type: 'file', entity_id, status: 'placeholder', metadata }
  await owner.client.from('rag_indexed_documents').insert(row).throwOnError()
  const file = new Blob(['Fire the blue glaze for nine hours.'], { type: 'text/plain' })
  await owner.client.storage.from('documents').upload(`${workspaceId}/${entity_id}`, file)
  await runJobs('read-document')

  const session_id = crypto.randomUUID()
  const ask = (content: string, second: number) => {
    const question = { id: crypto.randomUUID(), content, timestamp: at(second) }
    const answer = { id: crypto.randomUUID(), timestamp: at(second + 1) }
    const body = { workspace_id: workspaceId, session_id, name: 'Blue', question, answer }
    const headers = { authorization: `Bearer ${viewer.session.access_token}` }
    const address = `${process.env.TEST_BACKEND}/functions/v1/knowledge-ask`
    return fetch(address, { method: 'POST', headers, body: JSON.stringify(body) })
  }
  const messages = async () => {
    const { data } = await viewer.client.rpc('read_ai_messages', { p_session_id: session_id }).throwOnError()
    return (data ?? []) as AskMessage[]
  }
  const answer = await ask('How long do we fire the blue glaze?', 1)
  await answer.body?.cancel()
  await expect.poll(async () => (await messages()).length).toBe(2)
  expect((await messages())[1]).toMatchObject({
    plain: 'quoted',
    content: expect.stringContaining('nine hours'),
    sources: [{ fileName: 'Blue glaze.txt', place: 1 }],
  })

  const restrict = new URLSearchParams({
    workspaceId,
    documentId: entity_id,
    action: 'sync-restriction',
    isRestricted: 'true',
  })
  const closed = await fetch(`${process.env.TEST_BACKEND}/functions/v1/knowledge-documents?${restrict}`, {
    method: 'PUT',
    headers: { authorization: `Bearer ${owner.session.access_token}` },
  })
  expect(closed.status).toBe(200)
  // Nor does the former answer repeat it, by whichever way it is read.
  expect((await messages())[1]).toMatchObject({ isClosed: true, content: '', sources: [{ fileName: '' }] })
  const { error } = await viewer.client.from('ai_search_sessions').select('messages').eq('id', session_id)
  expect(error?.code).toBe('42501')
  expect(await (await ask('And the blue glaze again?', 5)).text()).not.toContain('nine hours')
  expect(await callFunction(owner.client, 'knowledge-ask', { stop: 'x' })).toEqual({ refused: 400 })
})

it('joins what two tabs write in one conversation, which nobody else can write in', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const id = crypto.randomUUID()
  const save = async ({ client }: typeof people.owner, messages: AskMessage[], removed: string[] = []) => {
    const place = { p_session_id: id, p_workspace_id: workspaceId, p_name: 'Glazes' }
    const { data } = await client.rpc('save_ai_messages', { ...place, p_messages: messages, p_removed: removed })
    return (data as AskMessage[] | null)?.map(({ content }) => content) ?? null
  }
  const { owner, viewer } = people
  await save(owner, [said('one', 1), said('two', 4)])
  await Promise.all([save(owner, [said('three', 3)]), save(owner, [said('four', 2)])])
  expect(await save(owner, [said('one', 1, 'changed')], ['two'])).toEqual(['one', 'four', 'three'])
  expect(await save(viewer, [said('mine', 9)])).toBeNull()
})
