import { createHash } from 'node:crypto'
import { beforeAll, expect, it } from 'vitest'
import { askProjects, backendItself, callFunction, newPerson, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

type Role = 'owner' | 'editor' | 'auditor'
let team: Awaited<ReturnType<typeof newTeam<Role>>>
let stranger: Awaited<ReturnType<typeof newPerson>>

beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'auditor')
  stranger = await newPerson()
})

const ask = (who: Role | 'stranger', method: string, body: object | string) =>
  askProjects(who === 'stranger' ? stranger : team.people[who], method, body)

const page = (name: string) => ({ id: 'p1', name, width: 100, height: 50, elements: [] })

async function newDesign(more = {}) {
  const design = { id: crypto.randomUUID(), name: 'Autumn', workspace_id: team.workspaceId, pages: [page('first')] }
  await ask('owner', 'POST', { ...design, ...more })
  return design.id
}

async function save(id: string, name: string, based_on?: number | null, designMetadata?: object) {
  const content_storage_key = `${team.workspaceId}/${id}/${crypto.randomUUID()}.json`
  const { client } = team.people.editor
  const content = new Blob([JSON.stringify({ pages: [page(name)], designMetadata })], { type: 'application/json' })
  const { error } = await client.storage.from('design-content').upload(content_storage_key, content)
  if (error) throw error
  return ask('editor', 'PATCH', { id, action: 'bump-version', content_storage_key, based_on })
}

it('keeps each save of a design, and lets no older work over a newer one', async () => {
  const id = await newDesign()
  const replaced = { id, pages: [page('from a template')], canvas_width: 100, canvas_height: 50 }
  expect(await ask('owner', 'PUT', replaced)).toMatchObject({ status: 200 })
  expect(await ask('owner', 'GET', `?id=${id}`)).toMatchObject({ content: { pages: [{ name: 'from a template' }] } })

  expect(await save(id, 'mine', null)).toEqual({ status: 200, version_number: 1 })
  expect(await save(id, 'mine again', 1)).toEqual({ status: 200, version_number: 2 })
  expect(await save(id, 'of an old tab', 1)).toMatchObject({ status: 409, version_number: 2 })
  expect(await ask('owner', 'PUT', replaced)).toMatchObject({ status: 409 })
  const resized = { id, action: 'bump-version', canvas_width: 321, canvas_height: 208 }
  expect(await ask('editor', 'PATCH', resized)).toEqual({ status: 200, version_number: 3 })
  const design = await ask('owner', 'GET', `?id=${id}`)
  const size = { canvas_width: 321, canvas_height: 208 }
  expect(design).toMatchObject({
    name: 'Autumn',
    ...size,
    current_version: 3,
    content: { pages: [{ name: 'mine again' }] },
  })

  const { client } = team.people.auditor
  const { data: versions } = await client
    .from('design_versions')
    .select('content_storage_key')
    .eq('design_id', id)
    .order('version_number')
    .throwOnError()
  const first = await client.storage.from('design-content').download(versions[0]?.content_storage_key ?? '')
  expect(JSON.parse((await first.data?.text()) ?? '')).toMatchObject({ pages: [{ name: 'mine' }] })
})

it('renames and bins a design where it stands among the files', async () => {
  const id = await newDesign()
  const { owner, auditor } = team.people
  const row = { workspace_id: team.workspaceId, source_integration: 'design_editor', source_id: id, name: 'Autumn' }
  await owner.client.from('assets').insert(row).throwOnError()
  const change = ({ client }: typeof owner, values: object) =>
    client.from('assets').update(values).eq('source_id', id).select('id')
  const design = async () =>
    (await owner.client.from('workspace_design_projects').select('name, trashed_at').eq('id', id).throwOnError()).data

  await change(owner, { name: 'Winter' }).throwOnError()
  expect(await design()).toEqual([{ name: 'Winter', trashed_at: null }])
  await change(owner, { state: 'deleted' }).throwOnError()
  expect(await design()).toEqual([{ name: 'Winter', trashed_at: expect.any(String) }])
  await change(owner, { state: 'active' }).throwOnError()
  await change(auditor, { name: 'Spring' })
  expect(await design()).toEqual([{ name: 'Winter', trashed_at: null }])
})

it('keeps what a design held before its first save', async () => {
  const elements = [{ id: 'cup', type: 'circle' }]
  const id = await newDesign({ pages: [{ ...page('imported'), elements }] })
  await save(id, 'first', null)
  const { client } = team.people.editor
  const { data: versions } = await client
    .from('design_versions')
    .select('version_number, content_storage_key')
    .eq('design_id', id)
    .order('version_number')
    .throwOnError()
  expect(versions.map((version) => version.version_number)).toEqual([0, 1])
  const begun = await client.storage.from('design-content').download(versions[0]?.content_storage_key ?? '')
  expect(JSON.parse((await begun.data?.text()) ?? '')).toMatchObject({ pages: [{ name: 'imported', elements }] })
})

it('keeps eight versions of an hour of steady work, and none of the files that nobody reads', async () => {
  const id = await newDesign()
  const backend = backendItself()
  const files = backend.storage.from('design-content')
  const keyOf = (version: number) => `${team.workspaceId}/${id}/${version}.json`
  const start = Math.floor(Date.now() / 3_600_000 - 2) * 3_600_000
  const saves = Array.from({ length: 239 }, (_, index) => index + 1).map((version_number) => ({
    workspace_id: team.workspaceId,
    design_id: id,
    version_number,
    created_by: team.people.editor.userId,
    created_at: new Date(start + version_number * 15_000).toISOString(),
    thumbnail_url: version_number % 30 === 0 ? `picture ${version_number}` : null,
    content_storage_key: [5, 6, 39].includes(version_number) ? keyOf(version_number) : null,
  }))
  await backend.from('design_versions').insert(saves).throwOnError()
  await backend.from('workspace_design_projects').update({ current_version: 239 }).eq('id', id).throwOnError()
  await Promise.all([5, 6, 39].map((version) => files.upload(keyOf(version), new Blob(['{}']))))
  const template = { workspace_id: team.workspaceId, scope: 'tenant', project_type: 'design', name: 'Autumn' }
  await backend
    .from('design_templates')
    .insert({ ...template, content_storage_key: keyOf(6) })
    .throwOnError()
  await save(id, 'newest', 239)

  await runJobs('tidy-versions', new Date(Date.now() + 600_000))
  const left = backend.from('design_versions').select('version_number, thumbnail_url').eq('design_id', id)
  const { data } = await left.order('version_number').throwOnError()
  expect(data.map((version) => Object.values(version))).toEqual([
    [1, null],
    [39, 'picture 30'],
    [79, 'picture 60'],
    [119, 'picture 90'],
    [159, 'picture 150'],
    [199, 'picture 180'],
    [239, 'picture 210'],
    [240, null],
  ])
  const stored = async () => (await files.list(`${team.workspaceId}/${id}`)).data?.map((file) => file.name)
  expect(await stored()).toHaveLength(4)
  await runJobs('remove-files', new Date(Date.now() + 3_660_000), team.workspaceId)
  expect(await stored()).toEqual(expect.arrayContaining(['39.json', '6.json']))
  expect(await stored()).toHaveLength(3)
})

it('keeps a copy of content that an editor writes over', async () => {
  const id = await newDesign()
  await save(id, 'first')
  const { content_storage_key } = await ask('owner', 'GET', `?id=${id}`)
  expect(await ask('editor', 'PATCH', { id, action: 'bump-version' })).toEqual({ status: 200, version_number: 2 })
  const { data } = await team.people.editor.client
    .from('design_versions')
    .select('content_storage_key')
    .match({ design_id: id, version_number: 2 })
    .single()
    .throwOnError()
  expect(data.content_storage_key).not.toBe(content_storage_key)
})

it('hides a design from strangers, and lets those who may only look change nothing', async () => {
  const id = await newDesign()
  const changes = [{ action: 'bump-version' }, { name: 'Mine' }, { thumbnail_data: 'data:image/jpeg;base64,AAAA' }]
  expect(await ask('stranger', 'GET', `?id=${id}`)).toMatchObject({ status: 404 })
  expect(await ask('auditor', 'GET', `?id=${id}`)).toMatchObject({ status: 200, name: 'Autumn' })
  for (const change of changes) {
    expect(await ask('stranger', 'PATCH', { id, ...change })).toMatchObject({ status: 404 })
    expect(await ask('auditor', 'PATCH', { id, ...change })).toMatchObject({ status: 403 })
  }
  expect(await ask('auditor', 'PATCH', { ids: [id], action: 'delete' })).toMatchObject({ deleted: [] })
  expect(await ask('stranger', 'POST', { name: 'No', workspace_id: team.workspaceId })).toMatchObject({ status: 403 })
  expect(await ask('owner', 'GET', '?id=1')).toMatchObject({ status: 404 })
})

it('copies a design with its content and picture, once, and bins the first without the copy', async () => {
  const id = await newDesign({ thumbnail_data: 'data:image/jpeg;base64,/9j/4AAQ' })
  await save(id, 'shelf')
  const copy = { id: crypto.randomUUID(), copy_of: id, name: 'Autumn (copy)' }
  await ask('editor', 'POST', copy)
  expect(await ask('editor', 'POST', copy)).toMatchObject({ id: copy.id, name: copy.name, current_version: null })
  const { thumbnail_url, content } = await ask('editor', 'GET', `?id=${copy.id}`)
  expect(content).toEqual({ pages: [page('shelf')] })
  expect((await fetch(`${process.env.TEST_BACKEND}${thumbnail_url}`)).headers.get('content-type')).toBe('image/jpeg')

  const total = async () => (await ask('owner', 'GET', `?workspace_id=${team.workspaceId}&count_only=true`)).total
  const before = await total()
  expect(await ask('editor', 'PATCH', { ids: [id], action: 'delete' })).toMatchObject({ deleted: [id] })
  expect(await total()).toBe(before - 1)
})

it.each([
  ['website', 'website'],
  ['sheet', 'sheet'],
  ['video', 'video'],
  ['document', 'document'],
  ['presentation', 'presentation'],
])('makes, copies, renames, bins and restores a project of the type %s', async (project_type, kind) => {
  const id = await newDesign({ project_type })
  const copy = await ask('owner', 'POST', { id: crypto.randomUUID(), copy_of: id })
  expect(copy).toMatchObject({ status: 200, kind, name: 'Autumn' })
  expect(await ask('owner', 'PATCH', { id, name: ' Winter ' })).toMatchObject({ status: 200, name: 'Winter' })
  const isBinned = async () => (await ask('owner', 'GET', `?id=${id}`)).trashed_at !== null
  expect(await ask('owner', 'PATCH', { ids: [id], action: 'delete' })).toMatchObject({ deleted: [id] })
  expect(await isBinned()).toBe(true)
  expect(await ask('owner', 'PATCH', { ids: [id], action: 'restore' })).toMatchObject({ restored: [id] })
  expect(await isBinned()).toBe(false)
})

it('tells a stranger whose a design is, and no more', async () => {
  const id = await newDesign()
  const look = (which: string) => fetch(`${process.env.TEST_BACKEND}/functions/v1/project-lookup?id=${which}`)
  expect(await (await look(id)).json()).toEqual({
    workspace_id: team.workspaceId,
    created_by: team.people.owner.userId,
  })
  expect((await look(crypto.randomUUID())).status).toBe(404)
})

async function newAccess(project_id: string, more: { role?: string; expires_at?: string } = {}): Promise<string> {
  const token = crypto.randomUUID()
  const row = {
    workspace_id: team.workspaceId,
    token_hash: createHash('sha256').update(token).digest('hex'),
    project_id,
    external_user_id: 'guest',
    allowed_origins: ['https://halden.example'],
    expires_at: '2100-01-01T00:00:00Z',
    ...more,
  }
  await team.people.editor.client.from('embed_access_tokens').insert(row).throwOnError()
  return token
}

it('opens one design to the holder of a token, until that ends and only where it may be used', async () => {
  const id = await newDesign()
  const [token, late] = await Promise.all([newAccess(id), newAccess(id, { expires_at: '2026-01-01T00:00:00Z' })])

  const validate = (secret: string, origin: string) =>
    fetch(`${process.env.TEST_BACKEND}/functions/v1/validate-access-token`, {
      method: 'POST',
      headers: { origin },
      body: JSON.stringify({ token: secret }),
    })
  const known = await (await validate(token, 'https://halden.example')).json()
  expect(known).toMatchObject({ project_id: id, workspace_name: 'Test kiln', external_user_id: 'guest' })
  expect((await validate(token, 'https://elsewhere.example')).status).toBe(401)
  expect((await validate(late, 'https://halden.example')).status).toBe(401)

  const read = (which: string, secret: string) =>
    fetch(`${process.env.TEST_BACKEND}/functions/v1/projects-api?id=${which}`, {
      headers: { 'x-access-token': secret },
    })
  expect(await (await read(id, token)).json()).toMatchObject({ name: 'Autumn', content: { pages: [page('first')] } })
  expect((await read(await newDesign(), token)).status).toBe(404)
  expect((await read(id, late)).status).toBe(401)
})

it('takes changes by a token only for its own design, from editors, and without files of others', async () => {
  const [id, other] = await Promise.all([newDesign(), newDesign()])
  const [editor, viewer] = await Promise.all([newAccess(id, { role: 'editor' }), newAccess(id)])
  const call = (name: string, method: string, token: string, body: string | Blob, type = 'application/json') =>
    fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, {
      method,
      body,
      headers: { 'x-access-token': token, 'content-type': type },
    })
  const store = (token: string, type: string, text = 'pixels') =>
    call('embed-files', 'POST', token, new Blob([text]), type)
  const keep = async (token: string, project: string, elements: object[] = []) => {
    const content = JSON.stringify({ pages: [{ ...page('changed'), elements }] })
    const { storage_key } = await (await store(editor, 'application/json', content)).json()
    const body = { id: project, action: 'bump-version', based_on: null, content_storage_key: storage_key }
    return call('projects-api', 'PATCH', token, JSON.stringify(body))
  }
  const { storage_key: imageStorageKey, url } = await (await store(editor, 'image/png')).json()
  expect(await (await fetch(url)).text()).toBe('pixels')

  const draw = (token: string) =>
    call('projects-api', 'PATCH', token, JSON.stringify({ id, thumbnail_data: 'data:image/jpeg;base64,AAAA' }))
  expect((await draw(editor)).status).toBe(200)
  const refused = await Promise.all([
    draw(viewer),
    keep(viewer, id),
    keep(editor, other),
    keep(editor, id, [{ id: 'a', type: 'image', imageStorageKey: `${team.workspaceId}/secret.png` }]),
    store(viewer, 'image/png'),
    store(editor, 'text/html'),
  ])
  expect(refused.map(({ status }) => status)).toEqual([403, 403, 404, 403, 403, 415])
  const saved = await keep(editor, id, [{ id: 'a', type: 'image', imageStorageKey }])
  expect(await saved.json()).toEqual({ version_number: 1 })
  expect((await keep(editor, id)).status).toBe(409)
  const { content } = await ask('owner', 'GET', `?id=${id}`)
  expect(content.pages[0].elements).toMatchObject([{ imageStorageKey }])
})

it('keeps what a team notes down about a design from people outside, also when they save it', async () => {
  const id = await newDesign()
  const token = await newAccess(id, { role: 'editor' })
  const byAccess = async (name: string, method: string, body?: string) => {
    const headers = { 'x-access-token': token, 'content-type': 'application/json' }
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, { method, body, headers })
    return answer.json()
  }
  const details = { notes: 'Halden pays late' }
  await save(id, 'noted', null, { details, source_unit: 'mm' })

  const link = { id: crypto.randomUUID(), workspace_id: team.workspaceId, design_id: id }
  const { client } = team.people.owner
  await client.from('design_share_links').insert(link).throwOnError()
  const settings = { p_who_can_access: 'anyone', p_default_role: 'viewer', p_viewers_can_export: false }
  await client
    .rpc('upsert_design_access_settings', { p_design_id: id, ...settings, p_discoverable_via_search: false })
    .throwOnError()
  const { secret } = await callFunction(client, 'link-address', { kind: 'design', id: link.id })
  const shown = await callFunction(newVisitor(), 'resolve-shared-design-assets', { share_token: String(secret) })
  expect(shown).toMatchObject({ content: { pages: [{ name: 'noted' }], designMetadata: { source_unit: 'mm' } } })
  expect(shown.content_url).toBeFalsy()

  const read = await byAccess(`projects-api?id=${id}`, 'GET')
  expect(read.content.pages).toMatchObject([{ name: 'noted' }])
  expect(JSON.stringify([shown, read])).not.toContain('Halden pays late')

  const changed = JSON.stringify({ ...read.content, pages: [page('changed')] })
  const { storage_key } = await byAccess('embed-files', 'POST', changed)
  const next = { id, action: 'bump-version', based_on: 1, content_storage_key: storage_key }
  expect(await byAccess('projects-api', 'PATCH', JSON.stringify(next))).toEqual({ version_number: 2 })
  const { content } = await ask('owner', 'GET', `?id=${id}`)
  expect(content).toMatchObject({ pages: [{ name: 'changed' }], designMetadata: { details } })
})
