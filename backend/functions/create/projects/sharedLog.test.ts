import { fromBase64, toBase64 } from 'lib0/buffer'
import { expect, it } from 'vitest'
import { applyUpdate, Doc, encodeStateAsUpdate, encodeStateVector } from 'yjs'
import { askProjects, backendItself, callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
const { owner, editor, viewer } = people
const sender = { clientId: 1, sessionId: 'page' }

async function newProject(project_type = 'document') {
  const id = crypto.randomUUID()
  await askProjects(owner, 'POST', { id, workspace_id: workspaceId, name: 'Plan', project_type })
  await askProjects(owner, 'PATCH', { id, action: 'bump-version' })
  await owner.client.from('canvas_design_collaborators').insert([
    { workspace_id: workspaceId, design_id: id, user_id: editor.userId, role: 'editor' },
    { workspace_id: workspaceId, design_id: id, user_id: viewer.userId, role: 'viewer' },
  ])
  return id
}

type Person = typeof owner
const relay = ({ client }: Person, designId: string, body: object) =>
  callFunction(client, 'design-relay', { designId, ...body })

/** Writes a word at the end, as a page does that has the document open. */
async function write(person: Person, designId: string, page: Doc, word: string, more = {}) {
  const before = encodeStateVector(page)
  const text = page.getText()
  text.insert(text.length, word)
  const update = toBase64(encodeStateAsUpdate(page, before))
  const whole = toBase64(encodeStateAsUpdate(page))
  return relay(person, designId, { action: 'update', log: 'first', ...sender, update, whole, version: 1, ...more })
}

async function read(person: Person, designId: string, more = {}) {
  const { update, ...answer } = await relay(person, designId, { action: 'sync', ...more })
  const page = new Doc()
  if (update) applyUpdate(page, fromBase64(update))
  return { ...answer, words: page.getText().toJSON() }
}

const save = (id: string, based_on: number, shared_log?: string) =>
  askProjects(owner, 'PATCH', { id, action: 'bump-version', based_on, shared_log })

it('keeps what people write together over saves, as one update after a while', async () => {
  const id = await newProject()
  const page = new Doc()
  expect(await read(owner, id)).toEqual({ ok: true, version: 1, words: '' })
  expect(await write(owner, id, page, 'Clay')).toEqual({ ok: true })
  expect(await write(editor, id, page, ' and')).toEqual({ ok: true })
  expect(await read(viewer, id)).toEqual({ ok: true, version: 1, log: 'first', isSaved: false, words: 'Clay and' })
  expect(await save(id, 1, 'first')).toMatchObject({ version_number: 2 })
  await runJobs('fold-shared-updates', new Date(Date.now() + 3_600_000))
  const { count } = await backendItself()
    .from('design_shared_updates')
    .select('*', { count: 'exact', head: true })
    .eq('design_id', id)
  expect(count).toBe(1)
  expect(await read(owner, id)).toMatchObject({ version: 2, isSaved: true, words: 'Clay and' })
  expect(await write(editor, id, page, ' fire')).toEqual({ ok: true })
  expect(await read(owner, id)).toMatchObject({ isSaved: false, words: 'Clay and fire' })
})

it('ends a log when the content is replaced by other means', async () => {
  const id = await newProject()
  await write(owner, id, new Doc(), 'Clay')
  await save(id, 1)
  expect(await write(owner, id, new Doc(), 'Late')).toEqual({ ok: false })
  expect(await read(owner, id)).toEqual({ ok: true, version: 2, words: '' })
  expect(await write(editor, id, new Doc(), 'Glaze', { log: 'second', version: 2 })).toEqual({ ok: true })
  expect(await read(owner, id)).toMatchObject({ log: 'second', words: 'Glaze' })
})

it('parts pages of an older release from a design once a newer one has it open, and loses nothing of theirs', async () => {
  const [id, form] = [await newProject('design'), '2']
  const [older, newer] = [new Doc(), new Doc()]
  await write(owner, id, older, 'Clay')
  expect(await read(editor, id)).toMatchObject({ log: 'first', words: 'Clay' })
  expect(await read(editor, id, { form })).toMatchObject({ log: 'first 2', words: 'Clay' })
  expect(await write(owner, id, older, ' late')).toEqual({ ok: false })
  await expect(read(owner, id)).rejects.toThrow()
  expect(await write(editor, id, newer, ' and', { log: 'first 2', form })).toEqual({ ok: true })
  expect((await read(owner, id, { form })).words).toContain(' and')
  // It may still save what it wrote before. The others go on.
  expect(await save(id, 1, 'first')).toMatchObject({ version_number: 2 })
  expect(await read(owner, id, { form })).toMatchObject({ log: 'first 2', version: 2, isSaved: false })
  // What is written as a text has one form for all.
  const text = await newProject()
  await write(owner, text, older, 'Clay')
  expect(await read(editor, text, { form })).toMatchObject({ log: 'first' })
})

it('refuses damaged pieces, and opens a project that holds one from before', async () => {
  const id = await newProject()
  const page = new Doc()
  await write(owner, id, page, 'Clay')
  const damaged = toBase64(encodeStateAsUpdate(page).slice(0, -4))
  const begin = { action: 'update', log: 'first', ...sender, update: '', version: 1 }
  expect(await relay(editor, id, { ...begin, update: damaged })).toEqual({ refused: 400 })
  expect(await relay(editor, await newProject(), { ...begin, whole: damaged })).toEqual({ refused: 400 })
  const piece = { workspace_id: workspaceId, design_id: id, log: 'first', version: 1, is_saved: true }
  await backendItself()
    .from('design_shared_updates')
    .insert([{ ...piece, change: damaged }])
    .throwOnError()
  expect(await write(editor, id, page, ' and')).toEqual({ ok: true })
  expect(await read(viewer, id)).toMatchObject({ words: 'Clay and' })
  expect(await save(id, 1, 'first')).toMatchObject({ version_number: 2 })
  await runJobs('fold-shared-updates', new Date(Date.now() + 3_600_000))
  expect(await read(viewer, id)).toMatchObject({ words: 'Clay and' })
})

it('takes changes only from those who may edit, and tells strangers nothing', async () => {
  const id = await newProject()
  const stranger = await newPerson()
  expect(await write(viewer, id, new Doc(), 'Clay')).toEqual({ refused: 403 })
  expect(await write(stranger, id, new Doc(), 'Clay')).toEqual({ refused: 404 })
  expect(await relay(stranger, id, { action: 'sync' })).toEqual({ refused: 404 })
})
