import { expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const day = 24 * 3_600_000
const inDays = (days: number) => new Date(Date.now() + days * day)
const backend = backendItself()

type Person = Awaited<ReturnType<typeof newTeam<'owner'>>>['people']['owner']

async function store({ client }: Person, bucket: string, path: string): Promise<string> {
  const { error } = await client.storage.from(bucket).upload(path, new Blob(['glaze'], { type: 'image/png' }))
  expect(error).toBeNull()
  return path
}
const isThere = async (bucket: string, path: string) =>
  (await backend.storage.from(bucket).download(path)).error === null

it('keeps deleted pictures until nothing that can be opened or brought back shows them', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  const names = ['design', 'version', 'film', 'template', 'filmTemplate', 'website', 'nothing'] as const
  const files = new Map<string, { id: string; key: string }>()
  for (const name of names) {
    const file = { id: crypto.randomUUID(), key: await store(owner, 'assets', `${owner.userId}/${name}.png`) }
    const row = { id: file.id, workspace_id, user_id: owner.userId, name, metadata: { storageKey: file.key } }
    await owner.client.from('assets').insert(row).throwOnError()
    files.set(name, file)
  }
  const pagesWith = (...shown: string[]) => {
    const elements = shown.map((name) => ({ id: name, type: 'image', imageStorageKey: files.get(name)?.key ?? '' }))
    return [{ id: 'p1', name: 'Front', width: 800, height: 800, elements }]
  }
  const design = crypto.randomUUID()
  await askProjects(owner, 'POST', { id: design, name: 'Poster', workspace_id, pages: pagesWith('design', 'version') })
  const content_storage_key = `${workspace_id}/${design}/second.json`
  const second = new Blob([JSON.stringify({ pages: pagesWith('design') })], { type: 'application/json' })
  await owner.client.storage.from('design-content').upload(content_storage_key, second)
  await askProjects(owner, 'PATCH', { id: design, action: 'bump-version', content_storage_key, based_on: null })
  const film = (name: string) => ({ tracks: [{ clips: [{ id: 'c1', storageKey: files.get(name)?.key ?? '' }] }] })
  const trashed_at = new Date().toISOString()
  const filmRow = { id: crypto.randomUUID(), workspace_id, name: 'Kiln', project_data: film('film'), trashed_at }
  await backend.from('video_projects').insert(filmRow).throwOnError()
  const template = { workspace_id, scope: 'tenant', name: 'Card', status: 'published' }
  const card = { ...template, id: crypto.randomUUID(), project_type: 'design', pages: pagesWith('template') }
  await backend.from('design_templates').insert(card).throwOnError()
  const clip = { ...template, id: crypto.randomUUID(), project_type: 'video', project_data: film('filmTemplate') }
  await backend.from('design_templates').insert(clip).throwOnError()
  const html = `<img src="/storage/v1/object/assets/${files.get('website')?.key}?v=2">`
  await backend
    .from('workspace_website_projects')
    .insert({ workspace_id, name: 'Shop', content: { html } })
    .throwOnError()

  const shownIn = async (name: string) => {
    const body = { workspaceId: workspace_id, fileIds: [files.get(name)?.id] }
    return (await callFunction(owner.client, 'brand-asset-impact', body)).designs.map(
      ({ kind }: { kind: string }) => kind,
    )
  }
  await runJobs('note-uses', inDays(1))
  expect(await Promise.all(['design', 'version', 'film', 'template', 'website', 'nothing'].map(shownIn))).toEqual([
    ['design'],
    [],
    [],
    ['template'],
    ['website'],
    [],
  ])
  // Also what somebody deletes for good stays in what shows it.
  for (const { id } of files.values()) {
    await owner.client.from('assets').update({ state: 'deleted' }).eq('id', id).throwOnError()
    await owner.client.rpc('erase_trash_item', { p_kind: 'asset', p_id: id }).throwOnError()
  }
  await askProjects(owner, 'DELETE', { id: design })
  const left = async () => {
    const there = await Promise.all([...files.values()].map(({ key }) => isThere('assets', key)))
    return names.filter((_, at) => there[at])
  }
  await runJobs('remove-files')
  expect(await left()).toEqual(names.filter((name) => name !== 'nothing'))
  const links = await callFunction(owner.client, 'generate-signed-urls-batch', {
    storage_keys: [files.get('film')?.key],
    design_id: filmRow.id,
  })
  expect(Object.keys(links.urls)).toEqual([files.get('film')?.key])

  await backend.from('workspace_design_projects').delete().eq('id', design).throwOnError()
  await backend.from('video_projects').delete().eq('id', filmRow.id).throwOnError()
  await runJobs('remove-files', inDays(8), owner.userId)
  expect(await left()).toEqual(['template', 'filmTemplate', 'website'])
})

it('shows another company what came with a template of the catalogue, and nothing else of its author', async () => {
  const [{ workspaceId, people }, other] = await Promise.all([newTeam('owner'), newTeam('owner')])
  const author = people.owner
  const shown = await store(author, 'assets', `${author.userId}/shown.png`)
  const secret = await store(author, 'assets', `${author.userId}/secret.png`)
  const film = (...keys: string[]) => ({ media: keys.map((storageKey) => ({ storageKey })) })
  const template = {
    workspace_id: workspaceId,
    scope: 'master',
    status: 'published',
    name: 'Short',
    project_type: 'video',
  }
  await backend
    .from('design_templates')
    .insert({ ...template, project_data: film(shown) })
    .throwOnError()
  await runJobs('note-uses', inDays(1))
  const project_data = film(shown, secret)
  const row = { id: crypto.randomUUID(), workspace_id: other.workspaceId, name: 'Ours', project_data }
  await backend.from('video_projects').insert(row).throwOnError()
  const body = { storage_keys: [shown, secret], design_id: row.id }
  const { urls } = await callFunction(other.people.owner.client, 'generate-signed-urls-batch', body)
  expect(Object.keys(urls)).toEqual([shown])
})
