/*
 * Runs two scenarios against one shared workspace: saving a profile through `save_brain_files`,
 * and writing business documents through a background job. The owner does the writing, the viewer
 * reads back or is refused, and a fresh person stands for somebody outside the team. Drafts left
 * behind by the first test would show up in the second, which lists every draft that the owner can
 * see.
 */
import { expect, it, vi } from 'vitest'
import { callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'viewer')
const { owner, viewer } = people
const block = (text: string) => ({
  id: crypto.randomUUID(),
  block_type: 'paragraph',
  content: { text },
  after: null,
  parent_block_id: null,
  version: 0,
})
/**
 * `keep` holds the ids of blocks that outlive the save; with the empty default, the new block
 * replaces what stood on the page. The result is not unwrapped here, so a caller can either throw
 * on an error or look at it.
 */
const save = ({ client }: Pick<typeof owner, 'client'>, text: string, keep: string[] = []) =>
  client.rpc('save_brain_files', {
    p_workspace_id: workspaceId,
    p_files: [{ name: 'Business-Profile', blocks: [block(text)], keep }],
  })

it('writes the profile into the same page each time, which the AI knows by its source', async () => {
  const first = await save(owner, 'Industry: Pottery').throwOnError()
  const second = await save(owner, 'Industry: Ceramics').throwOnError()
  expect(second.data).toBe(first.data)
  const { data: rows } = await viewer.client
    .from('rag_indexed_documents')
    .select('entity_id, title')
    .eq('metadata->>source', 'ai_brain_setup')
    .throwOnError()
  // The array must match in length too, so this also proves that two saves left one indexed
  // document.
  expect(rows).toMatchObject([{ title: 'Business-Profile' }])
  const { data: lines } = await viewer.client
    .from('blocks')
    .select('id, content')
    .eq('page_id', rows[0]!.entity_id)
    .throwOnError()
  // The second save kept nothing, so the line about Pottery has to be gone.
  expect(lines).toMatchObject([{ content: { text: 'Industry: Ceramics' } }])
  await save(
    owner,
    'Industry: Tiles',
    lines.map(({ id }) => id),
  ).throwOnError()
  const { data: both } = await viewer.client
    .from('blocks')
    .select('content')
    .eq('page_id', rows[0]!.entity_id)
    .order('sort_order')
    .throwOnError()
  // A new block goes above the kept ones.
  expect(both).toMatchObject([{ content: { text: 'Industry: Tiles' } }, { content: { text: 'Industry: Ceramics' } }])
  for (const other of [viewer, await newPerson()]) expect((await save(other, 'Industry: Spam')).error).not.toBeNull()
})

it('writes business documents as drafts, once, and each run its own', async () => {
  const wish = {
    templates: ['privacy'],
    custom: ['Kiln rules'],
    company: { companyName: 'Halden', email: 'hi@halden.example' },
    facts: {},
  }
  const run = { id: crypto.randomUUID(), workspace_id: workspaceId, wish }
  vi.stubEnv('AI_GATEWAY_URL', undefined)
  // Both calls carry the same run id, and the second must not add another job or a second set of
  // pages.
  for (const _ of [1, 2]) await callFunction(owner.client, 'generate-business-documents', run)
  await runJobs('write-business-documents')
  const { data: job } = await owner.client
    .from('background_jobs')
    .select('status, result')
    .eq('id', run.id)
    .single()
    .throwOnError()
  expect(job).toMatchObject({
    status: 'done',
    result: { isPlain: true, pages: [{ title: 'Privacy notice' }, { title: 'Kiln rules' }] },
  })
  const { data: pages } = await owner.client
    .from('pages')
    .select('title, status')
    .eq('status', 'draft')
    .order('title')
    .throwOnError()
  // An exact comparison: two documents from two calls, sorted by title.
  expect(pages.map(({ title }) => title)).toEqual(['Kiln rules', 'Privacy notice'])
  const { data: workspace } = await owner.client.from('workspaces').select('settings').single().throwOnError()
  expect(workspace.settings).toMatchObject({ brain_setup: { documentSetupStatus: 'quick-pack' } })
  for (const { client } of [viewer, await newPerson()]) {
    // A new id makes sure that the refusal comes from who is asking, not from a run that exists
    // already.
    const again = { ...run, id: crypto.randomUUID() }
    expect(await callFunction(client, 'generate-business-documents', again)).toEqual({ refused: 403 })
    expect((await client.from('background_jobs').select('id').eq('id', run.id).throwOnError()).data).toEqual([])
  }
})
