import { beforeAll, expect, it } from 'vitest'
import { askProjects, callFunction, newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'auditor'>>>
let other: Awaited<ReturnType<typeof newTeam<'stranger'>>>
beforeAll(async () => {
  ;[team, other] = [await newTeam('owner', 'editor', 'auditor'), await newTeam('stranger')]
})

const tight = { preset: 'tight', atoms: { font: false, size: false, color: false } }
const letter = { name: 'Letter', page_settings: { size: 'a4' } }

async function newDocument(more = {}) {
  const id = crypto.randomUUID()
  const place = { workspace_id: team.workspaceId, action: 'create', id }
  await callFunction(team.people.owner.client, 'docs-backend', { ...place, ...letter, content: '<p>Dear</p>', ...more })
  return id
}

async function save(id: string, content: string) {
  const { owner } = team.people
  const content_storage_key = `${team.workspaceId}/${id}/${crypto.randomUUID()}.json`
  const file = new Blob([JSON.stringify({ content })], { type: 'application/json' })
  await owner.client.storage.from('document-bodies').upload(content_storage_key, file)
  return askProjects(owner, 'PATCH', { id, action: 'bump-version', content_storage_key })
}

async function read(person: { session: { access_token: string } }, id: string) {
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/templates-api?id=${id}`, {
    headers: { authorization: `Bearer ${person.session.access_token}`, 'x-omnar-role': 'owner' },
  })
  return { status: answer.status, ...(await answer.json()) }
}

it('makes a template of a document, which others read as it was published', async () => {
  const { owner, editor, auditor } = team.people
  const design_id = await newDocument()
  await save(design_id, '<p>Dear friends</p>')
  const id = crypto.randomUUID()
  const ask = (wish: object) => callFunction(owner.client, 'save-template', wish)
  await ask({ id, design_id, name: 'To friends', tags: ['post'], restrictions: tight })
  expect(await read(owner, id)).toMatchObject({ status: 'draft', content: { html: '<p>Dear friends</p>' } })
  expect(await read(auditor, id)).toMatchObject({ status: 404 })
  await ask({ id, publish: true })
  await save(id, '<p>Dear all</p>')
  expect(await read(auditor, id)).toMatchObject({
    content: { html: '<p>Dear friends</p>', page_settings: { size: 'a4' }, restrictions: tight },
  })
  // Colleagues change it, too, though it lies in no folder.
  expect(await askProjects(editor, 'PATCH', { id, name: 'To all' })).toMatchObject({ status: 200 })
  await ask({ id, publish: true })
  expect(await read(auditor, id)).toMatchObject({ name: 'To all', content: { html: '<p>Dear all</p>' } })
  expect(await read(other.people.stranger, id)).toMatchObject({ status: 404 })
})

it('finds a template by its category, which is a filter as long as it shows to somebody', async () => {
  const { owner, auditor } = team.people
  const wish = { name: 'Invitation', design_id: await newDocument(), category: 'Galas' }
  const [shown, draft] = [crypto.randomUUID(), crypto.randomUUID()]
  await callFunction(owner.client, 'save-template', { ...wish, id: shown })
  await callFunction(owner.client, 'save-template', { id: shown, publish: true })
  await callFunction(owner.client, 'save-template', { ...wish, id: draft, category: 'Secrets' })
  const place = { p_workspace_id: team.workspaceId, p_kind: 'document' }
  const found = async (more: object) =>
    (await auditor.client.rpc('browse_templates', { ...place, ...more }).throwOnError()).data.map(({ id }) => id)
  expect(await found({ p_search: 'gala' })).toEqual([shown])
  expect(await found({ p_subcategory: 'Galas' })).toEqual([shown])
  const { data } = await auditor.client.rpc('used_template_categories', place).throwOnError()
  expect(data).toEqual(expect.arrayContaining([{ category: 'Galas', templates: 1 }]))
  expect(data).not.toEqual(expect.arrayContaining([expect.objectContaining({ category: 'Secrets' })]))
})

it('gives a document the rules of its template, which nobody takes off', async () => {
  const { client } = team.people.owner
  const id = crypto.randomUUID()
  const source = await newDocument()
  await callFunction(client, 'save-template', { id, design_id: source, name: 'Held', restrictions: tight })
  const held = await newDocument({ source_template_id: id })
  await client.from('workspace_document_projects').update({ restrictions: null, book_type: 'design' }).eq('id', held)
  const { data } = await client.from('workspace_document_projects').select('restrictions, book_type').eq('id', held)
  expect(data).toEqual([{ restrictions: tight, book_type: 'restricted_design' }])
  const wish = { id: crypto.randomUUID(), design_id: held, name: 'Free' }
  expect(await callFunction(client, 'save-template', wish)).toEqual({ refused: 403 })
})

it('lists a document among the files as long as it lies in a folder for all', async () => {
  const { client } = team.people.owner
  const { folder } = await callFunction(client, 'dam-folder-operations', {
    operation: 'create',
    name: 'Letters',
    workspace_id: team.workspaceId,
    parent_id: null,
  })
  const id = await newDocument()
  const listed = async () =>
    (await team.people.auditor.client.from('assets').select('name, folder_id, state').eq('source_id', id)).data
  const move = (folder_id: string | null) =>
    callFunction(client, 'studio-project-lifecycle', { action: 'move', projects: [{ id, folder_id }] })
  expect(await listed()).toEqual([])
  await move(folder.id)
  expect(await listed()).toEqual([{ name: 'Letter', folder_id: folder.id, state: 'active' }])
  await client.from('assets').update({ name: 'Letter to all', state: 'approved' }).eq('source_id', id).throwOnError()
  const { data } = await client.from('workspace_document_projects').select('name').eq('id', id)
  expect(data).toEqual([{ name: 'Letter to all' }])
  await client.from('workspace_document_projects').update({ name: 'Letter to some' }).eq('id', id).throwOnError()
  expect(await listed()).toEqual([{ name: 'Letter to some', folder_id: folder.id, state: 'approved' }])
  // A colleague who keeps it among their own files would take it from its author.
  const { client: colleague, userId: p_user_id } = team.people.editor
  const own = { p_workspace_id: team.workspaceId, p_user_id }
  const { data: folder_id } = await colleague.rpc('ensure_personal_folder', own).throwOnError()
  const { error } = await colleague.from('assets').update({ folder_id }).eq('source_id', id)
  expect(error?.message).toMatch('Only its author')
  await move(null)
  expect(await listed()).toEqual([])
})
