/*
 * Brings pages in from a website, from Confluence and from Notion, and sets up a wiki with chosen
 * folders, by calling the backend as the three members of one team. The team is made once, so
 * pages, folders and connections that one test leaves are still there for the tests after it. For
 * Confluence and Notion a person connects an account first, then asks for the import, and the
 * queued jobs have to run before the pages can be read. Results are read through the client of a
 * certain person, so what comes back also shows what that person may see.
 */
import { beforeAll, expect, it } from 'vitest'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'viewer')
})

type Who = 'owner' | 'editor' | 'viewer'
const clientOf = (who: Who) => team.people[who].client

async function ingest(who: Who, body: object) {
  const answer = callFunction(clientOf(who), 'kb-ingest-website', { workspace_id: team.workspaceId, ...body })
  return answer
}

/**
 * Sorted by title, so that the first page is the same in both readings and the lists of ids can be
 * compared as they stand.
 */
async function pagesOf(who: Who) {
  const { data } = await clientOf(who)
    .from('pages')
    .select('id, title, is_restricted, source_url, folder:knowledge_folders(name)')
    .eq('workspace_id', team.workspaceId)
    .is('deleted_at', null)
    .order('title')
    .throwOnError()
  return data
}

it('brings a website into the wiki, and the same pages again with the next run', async () => {
  // Three refusals for three reasons: the role of the person, the scheme of the address, and an
  // address that leads back to the server's own machine.
  expect(await ingest('viewer', { url: 'halden.example' })).toEqual({ refused: 403 })
  expect(await ingest('editor', { url: 'file:///etc/passwd' })).toEqual({ refused: 400 })
  expect(await ingest('editor', { url: 'http://127.0.0.1:80/' })).toEqual({ refused: 422 })
  // Nothing refused may leave a folder behind. The empty list also needs this test to stay the
  // first one, while the team is new.
  expect((await clientOf('owner').from('knowledge_folders').select('name').throwOnError()).data).toEqual([])
  // The answer already holds the count of pages, so no jobs have to be run here before the pages
  // are read.
  expect(await ingest('editor', { url: 'halden.example' })).toMatchObject({ pagesCreated: 18, truncated: false })
  const first = await pagesOf('owner')
  expect(first).toHaveLength(18)
  expect(first.find(({ title }) => title === 'Pine')).toMatchObject({
    source_url: 'https://halden.example/tableware/pine',
    folder: { name: 'halden.example' },
  })

  // The first page by title is closed to others between the two runs, to see that the second run
  // does not open it again.
  const [care] = first
  await clientOf('owner').rpc('restrict_kb_document', { p_document_id: care!.id, p_is_restricted: true }).throwOnError()
  const id = crypto.randomUUID()
  const [one, other] = await Promise.all([
    ingest('editor', { url: 'https://www.halden.example/', jobId: id }),
    ingest('editor', { url: 'https://www.halden.example/', jobId: id }),
  ])
  expect([one.jobId, other.jobId]).toEqual([id, id])
  // The viewer counts 18 - 1 = 17, as the restricted page stays hidden after the second run.
  expect(await pagesOf('viewer')).toHaveLength(17)
  // Equal ids mean that the pages were written over in place; links and rights that hang on an id
  // would be lost with new ones.
  expect((await pagesOf('owner')).map((page) => page.id)).toEqual(first.map((page) => page.id))

  await runJobs('index-page', new Date(Date.now() + 10_000))
  const { data: news } = await clientOf('editor').from('notifications').select('title').throwOnError()
  expect(news).toContainEqual({ title: 'Ingested 18 pages into the knowledge base' })
  const { data: jobs } = await clientOf('editor').from('background_jobs').select('title, status').throwOnError()
  expect(jobs).toContainEqual({ title: 'halden.example', status: 'done' })
})

it('ends a run that the server has given up', async () => {
  const { client } = team.people.editor
  const runs = client
    .from('kb_ingest_jobs')
    .insert({ workspace_id: team.workspaceId, kind: 'website', status: 'running' })
  const { data: run } = await runs.select('id').single().throwOnError()
  // The test made only the run, yet a background job with the same id is there to be changed. Its
  // failure has to pass over to the run, which would otherwise stay `running` and keep people
  // waiting. The words are those that performRun gives for an unexpected error.
  await client.from('background_jobs').update({ status: 'failed' }).eq('id', run.id).throwOnError()
  const { data: ended } = await client.from('kb_ingest_jobs').select('status, error').eq('id', run.id).single()
  expect(ended).toEqual({ status: 'failed', error: 'Something went wrong on our side' })
})

it('begins with the folders that were chosen, and says who may hear of new documents', async () => {
  const setUp = (who: Who, folders: string[], isForCustomers = false) =>
    clientOf(who).rpc('set_up_knowledge', {
      p_workspace_id: team.workspaceId,
      p_preset_id: 'general',
      p_folders: folders,
      p_is_for_customers: isForCustomers,
    })
  // In Postgres 42501 stands for a right that is lacking, and 23514 for a check that is not met,
  // here by a folder name of blanks alone.
  expect((await setUp('viewer', ['Tax', 'Reports'])).error?.code).toBe('42501')
  expect((await setUp('editor', ['Tax', ' '])).error?.code).toBe('23514')
  await setUp('editor', ['Tax', ' Reports ']).throwOnError()
  await setUp('owner', ['tax', 'Archive'], true).throwOnError()
  const { data } = await clientOf('viewer').from('document_folders').select('name').order('name').throwOnError()
  // Four names were sent and three folders exist: ` Reports ` lost its blanks, and `tax` counts as
  // the `Tax` that was there, which keeps its spelling.
  expect(data.map(({ name }) => name)).toEqual(['Archive', 'Reports', 'Tax'])
  const { data: place } = await clientOf('viewer').from('workspaces').select('settings').single().throwOnError()
  // The first call left `isForCustomers` false, so true shows that the later call replaced it.
  expect(place.settings).toMatchObject({ kb_setup: { presetId: 'general', isForCustomers: true } })
})

const browser = 'a secret of this browser'

/** Connects an account at a service that tests stand in for. */
async function connect(who: Who, service: string) {
  const { workspaceId } = team
  const { authUrl } = await callFunction(clientOf(who), `${service}-oauth`, {
    action: 'get-auth-url',
    workspaceId,
    browser,
  })
  const account = `${crypto.randomUUID()}@outside.example`
  // The redirect is not followed, because the code and the state are read from the address it
  // points to.
  const answer = await fetch(`${authUrl}&account=${account}&answer=yes`, { redirect: 'manual' })
  const { code, state } = Object.fromEntries(new URL(answer.headers.get('location')!).searchParams)
  return callFunction(clientOf(who), `${service}-oauth`, { action: 'exchange-code', code, state, browser })
}

/**
 * Takes the first page with the title, so titles have to differ between tests. Without such a page
 * `blocks` is undefined, and the comparison in the test fails rather than this helper.
 */
async function readBlocks(title: string) {
  const [page] = (
    await clientOf('owner')
      .from('pages')
      .select('id, parent_id, folder:knowledge_folders(name), blocks(block_type, content, sort_order, parent_block_id)')
      .match({ workspace_id: team.workspaceId, title })
      .throwOnError()
  ).data
  return { ...page, blocks: page?.blocks.map(({ block_type, content }) => [block_type, content]) }
}

async function visibilityOf(id: string | undefined) {
  const rows = clientOf('owner')
    .from('rag_indexed_documents')
    .select('metadata')
    .eq('entity_id', id ?? '')
  return (await rows.single().throwOnError()).data.metadata
}

it('brings chosen pages over from Confluence, as the person who may read them there', async () => {
  const { workspaceId } = team
  const ask = (who: Who, body: object) => callFunction(clientOf(who), 'confluence-content', { workspaceId, ...body })
  expect(await ask('editor', { action: 'spaces' })).toEqual({ refused: 409 })
  await connect('editor', 'confluence')
  // The editor's connection gives the owner nothing, though both are in one workspace: it belongs
  // to the person.
  expect(await ask('owner', { action: 'spaces' })).toEqual({ refused: 409 })
  const { spaces } = await ask('editor', { action: 'spaces' })
  expect(spaces).toMatchObject([{ name: 'Studio', siteId: 'cloud-1' }, { name: 'Shop' }])
  const place = { siteId: 'cloud-1', spaceKey: 'STUDIO' }
  expect(await ask('editor', { action: 'pages', ...place })).toMatchObject({ pages: [{ id: '10', title: 'Studio' }] })
  const { pages } = await ask('editor', { action: 'pages', ...place, parentId: '10' })
  expect(pages).toHaveLength(3)

  await ask('editor', { action: 'import', ...place, pageIds: ['10', '11', '14'] })
  // The import only begins a run. beginRun queues it as `ingest-pages` for kinds other than
  // `website`, so that job is run by hand here.
  await runJobs('ingest-pages')
  const studio = await readBlocks('Studio')
  // toMatchObject lets `{}` match an object with more in it, so this checks the kind of the block
  // and not its content.
  expect(studio).toMatchObject({ folder: { name: 'Confluence: Studio' }, blocks: [['paragraph', {}]] })
  expect(await visibilityOf(studio.id)).toMatchObject({ visibility: 'internal' })
  // Nor do customers hear of it when it comes back from the trash, or of a copy.
  const { client } = team.people.owner
  const { data: copy } = await client.rpc('duplicate_page', { p_page_id: studio.id! }).throwOnError()
  // A copy begins as a draft, so it is published before its visibility is read.
  await client.from('pages').update({ status: 'published' }).eq('id', copy.id).throwOnError()
  expect(await visibilityOf(copy.id)).toMatchObject({ visibility: 'internal' })
  await client.rpc('delete_pages', { p_page_ids: [copy.id] }).throwOnError()
  await client.rpc('restore_page', { p_id: copy.id }).throwOnError()
  expect(await visibilityOf(copy.id)).toMatchObject({ visibility: 'internal' })

  const firing = await readBlocks('Firing')
  expect(firing).toMatchObject({
    parent_id: studio.id,
    blocks: [
      ['heading2', { text: 'Cone 6' }],
      ['table', { headers: ['Hours', 'Degrees'], rows: [['4', '600']] }],
    ],
  })
  const runs = clientOf('viewer')
    .from('kb_ingest_jobs')
    .select('id, status, done, failed, error')
    .eq('kind', 'confluence')
  const { data: run } = await runs.single().throwOnError()
  // Three pages were asked for; Studio and Firing arrive and one fails. As `failed` is above 0,
  // performRun ends the run as `partial`.
  expect(run).toMatchObject({ status: 'partial', done: 2, failed: 1 })
  // Another person brings over anew only what they may read themselves.
  expect(await callFunction(clientOf('viewer'), 'kb-ingest-again', { jobId: run.id })).toEqual({ refused: 403 })
  // The owner may add pages, so the run begins. It fails later, inside the job, because the owner
  // has no connection of their own.
  const again = await callFunction(clientOf('owner'), 'kb-ingest-again', { jobId: run.id })
  await runJobs('ingest-pages')
  const { data: ended } = await clientOf('owner')
    .from('kb_ingest_jobs')
    .select('status, error')
    .eq('id', again.jobId)
    .single()
  expect(ended).toEqual({ status: 'failed', error: 'Confluence is not connected' })
  // A run that fails leaves the pages of the earlier one in place.
  expect((await readBlocks('Firing')).id).toBe(firing.id)
})

it('brings over what a person has opened to us in Notion', async () => {
  const { workspaceId } = team
  const ask = (body: object) => callFunction(clientOf('owner'), 'notion-content', { workspaceId, ...body })
  await connect('owner', 'notion')
  // A part of a word is enough to find a page.
  expect(await ask({ action: 'search', query: 'glaz' })).toMatchObject({ pages: [{ id: 'glazes', title: 'Glazes' }] })
  await ask({ action: 'import', pageIds: ['kiln', 'glazes'] })
  await runJobs('ingest-pages')
  const kiln = await readBlocks('Kiln book')
  // readBlocks drops the parent of a block, so the two list entries look alike here, whatever
  // their depth.
  expect(kiln.blocks).toMatchObject([
    ['heading2', { text: 'Before you fire' }],
    ['checklist', { text: 'Open the window', checked: true }],
    ['bullet_list', { text: 'Shelves' }],
    ['bullet_list', { text: 'Washed' }],
  ])
  // The mark runs from 4 up to but not including 8, which is `thin` in `Two thin coats`.
  expect(await readBlocks('Glazes')).toMatchObject({
    parent_id: kiln.id,
    blocks: [
      ['table', { headers: ['Glaze', 'Cone'], rows: [['Pine', '6']] }],
      ['paragraph', { text: 'Two thin coats', marks: [{ from: 4, to: 8, kind: 'bold' }] }],
    ],
  })
})
