import { QueryClient } from '@tanstack/react-query'
import { beforeEach, expect, it, vi } from 'vitest'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { readVersionPages, versionsQuery } from '~/shared/editor/versions/versionsData'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { addressOf } from '~/packages/db/authRetryFetch'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import type { Design } from '~/shared/drawing/stored/design'
import { loadWithRegionFallback } from './loadDesign'
import { prefetchDesign } from './prefetchDesign'
import { saveDesign } from './saveDesign'
import { syncDesignToAssetLibrary } from './syncDesignToAssetLibrary'
import { loadDesign } from './useCanvasDesign'

const page = (name: string) => ({ id: 'p1', name, width: 100, height: 50, elements: [] })
let design: Design

beforeEach(async () => {
  const { workspaceId, people } = await newTeam('editor')
  const { session, userId } = people.editor
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: workspaceId, omnar_access_token: session.access_token })
  const { data } = await backendClient
    .from('workspace_design_projects')
    .insert({ workspace_id: workspaceId, name: 'Autumn', content: { pages: [page('first')] } })
    .select('id, name, workspace_id, updated_at, current_version')
    .single()
    .throwOnError()
  design = data
})

const nameOfPage = async () => (await loadDesign(design.id))?.pages[0]?.name

it('opens what was saved last, also where an older state had been fetched ahead', async () => {
  prefetchDesign(design.id)
  expect(await nameOfPage()).toBe('first')
  prefetchDesign(design.id)
  expect(await saveDesign(design, { pages: [page('second')] })).toEqual({ outcome: 'saved', version_number: 1 })
  expect(await nameOfPage()).toBe('second')
  expect(await saveDesign(design, { pages: [page('of an old tab')] })).toEqual({ outcome: 'newer', version_number: 1 })
  expect(await nameOfPage()).toBe('second')
  expect(await loadDesign(crypto.randomUUID())).toBeNull()
})

it('finds each version again as it was saved', async () => {
  for (const name of ['second', 'third']) {
    const current_version = name === 'third' ? 1 : null
    await saveDesign({ ...design, current_version }, { pages: [page(name)] })
  }
  const { pages } = await new QueryClient().fetchInfiniteQuery(versionsQuery(design.id))
  const versions = pages.flat()
  expect(versions.map((version) => version.version_number)).toEqual([2, 1])
  const former = await Promise.all(versions.map((version) => readVersionPages(design, version)))
  expect(former.flat().map(({ name }) => name)).toEqual(['third', 'second'])
})

it('reaches the pictures of a block by new addresses, however old it is', async () => {
  const imageStorageKey = `${design.workspace_id}/cup.png`
  await backendClient.storage.from('assets').upload(imageStorageKey, new Blob(['cup'], { type: 'image/png' }))
  const imageSrc = 'https://files.example/cup.png?token=ended'
  const [fresh] = await withFreshMedia([{ elements: [{ id: 'cup', type: 'image', imageSrc, imageStorageKey }] }])
  const answer = await fetch(new URL(fresh?.elements[0]?.imageSrc ?? '', process.env.TEST_BACKEND))
  expect(await answer.text()).toBe('cup')
})

it.each([
  { lost: 'an answer', isStored: true, version_number: 2 },
  { lost: 'a connection, without which files wait in the browser', isStored: false, version_number: 1 },
])('goes on saving after $lost was lost', async ({ isStored, version_number }) => {
  const send = globalThis.fetch
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const isSave = addressOf(request[0]).includes('projects-api')
    if (isStored) await send(...request).then((answer) => (isSave ? answer.text() : undefined))
    if (isSave) throw new TypeError('Failed to fetch')
    return Response.json({ Id: 'file', Key: 'file' })
  })
  expect(await saveDesign(design, { pages: [page('second')] })).toEqual({ outcome: 'failed' })
  vi.unstubAllGlobals()
  expect(await saveDesign(design, { pages: [page('third')] })).toEqual({ outcome: 'saved', version_number })
  expect(await nameOfPage()).toBe('third')
})

it('leaves nothing to be sent later of what is saved without a connection', async () => {
  const upload = vi.spyOn(backendClient.storage, 'from')
  onlineMonitor.setOnline(false)
  expect(await saveDesign(design, { pages: [page('second')] })).toEqual({ outcome: 'failed' })
  onlineMonitor.setOnline(true)
  expect(upload).not.toHaveBeenCalled()
  expect(await saveDesign(design, { pages: [page('third')] })).toEqual({ outcome: 'saved', version_number: 1 })
})

it.each([
  ['a save', 'projects-api', { error: 'Not allowed' }, 403],
  ['the file of a save', '/storage/', { statusCode: '403', message: 'Not allowed' }, 400],
])('says why %s was refused, and does not ask for that one again', async (_what, place, said, status) => {
  const send = globalThis.fetch
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    addressOf(request[0]).includes(place) ? Response.json(said, { status }) : send(...request),
  )
  const refused = { outcome: 'failed', refusal: 'Not allowed' }
  expect(await saveDesign(design, { pages: [page('second')] })).toEqual(refused)
  vi.unstubAllGlobals()
  expect(await saveDesign(design, { pages: [page('third')] })).toEqual({ outcome: 'saved', version_number: 1 })
})

it('lists a design once among the files, however often and from wherever it is saved', async () => {
  await Promise.all([syncDesignToAssetLibrary(design), syncDesignToAssetLibrary(design)])
  await syncDesignToAssetLibrary({ ...design, name: 'Winter' })
  const files = async () => {
    const { data } = await backendClient.from('assets').select('name, state, web_edit_url').eq('source_id', design.id)
    return data
  }
  expect(await files()).toEqual([
    { name: 'Winter', state: 'active', web_edit_url: `/create/editor?design=${design.id}` },
  ])
  const trashed_at = new Date().toISOString()
  await backendClient.from('workspace_design_projects').update({ name: 'Spring', trashed_at }).eq('id', design.id)
  expect(await files()).toMatchObject([{ name: 'Spring', state: 'deleted' }])
})

it('lists a design that no editor has saved once it lies in a folder', async () => {
  const { workspace_id } = design
  const folder = { id: crypto.randomUUID(), name: 'Labels', workspace_id, is_personal: false }
  await backendClient.from('folders').insert(folder).throwOnError()
  const project = backendClient.from('workspace_design_projects')
  await project.update({ folder_id: folder.id }).eq('id', design.id).throwOnError()
  const { data } = await backendClient.from('assets').select('name, state, folder_id').eq('source_id', design.id)
  expect(data).toEqual([{ name: 'Autumn', state: 'active', folder_id: folder.id }])
})

it('looks in other regions only for a design that the first one does not have', async () => {
  const asked: (string | undefined)[] = []
  const answers = (found: string | undefined) => async (region?: string) => {
    asked.push(region)
    return region === found ? { design, pages: [] } : null
  }
  expect(await loadWithRegionFallback(answers(undefined))).toMatchObject({ region: undefined })
  expect(await loadWithRegionFallback(answers('us-east'), 'eu')).toMatchObject({ region: 'us-east' })
  expect(await loadWithRegionFallback(answers('nowhere'), 'us-east')).toBeNull()
  await expect(loadWithRegionFallback(() => Promise.reject(new Error('500')))).rejects.toThrow('500')
  expect(asked).toEqual([undefined, 'eu', 'us-east', 'us-east'])
})
