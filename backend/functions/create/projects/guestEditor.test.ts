/*
 * Checks what somebody from outside the team can do with a design shared with them, and what stays
 * closed, by acting as guest, members and strangers against the backend. Pictures are uploaded,
 * named in a design's content and then asked for as links, which shows whether ownFiles lets them
 * through. The tests run in order and share state: the first creates and shares one design that
 * later ones use, and a later one takes its grants away. Tests that need a fresh grant make their
 * own design.
 */
import { toBase64 } from 'lib0/buffer'
import { beforeAll, expect, it } from 'vitest'
import { Doc, encodeStateAsUpdate } from 'yjs'
import { askProjects as ask, backendItself, callFunction, newPerson, newTeam } from '~/tools/testPeople'
import { offeredFiles, usedFiles } from './designFiles'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'auditor' | 'viewer'>>>
let ingrid: Awaited<ReturnType<typeof newPerson>>
/**
 * Set by the first test, which also makes ingrid an editor of it. Tests that use it fail when run
 * alone, and those after the removal of the grants cannot count on her access.
 */
let designId: string

beforeAll(async () => {
  team = await newTeam('owner', 'auditor', 'viewer')
  ingrid = await newPerson('Ingrid')
})

type Person = typeof ingrid

/**
 * Each key serves as element id and as imageStorageKey, the ending by which usedFiles finds it.
 * Without keys the page has no elements.
 */
const pagesWith = (...keys: string[]) => {
  const elements = keys.map((imageStorageKey) => ({ id: imageStorageKey, type: 'image', imageStorageKey }))
  return [{ id: 'p1', name: 'Poster', width: 100, height: 50, elements }]
}

/**
 * The folder decides to whom the picture belongs: ownFiles compares the first part of the key with
 * the workspace and its members. A guest's own id is neither, so her pictures need another way in.
 */
async function storePicture({ client }: Person, folder: string) {
  const key = `${folder}/cup-${crypto.randomUUID()}.png`
  const { error } = await client.storage.from('assets').upload(key, new Blob(['cup'], { type: 'image/png' }))
  if (error) throw error
  return key
}

async function newDesign(...keys: string[]) {
  const { owner } = team.people
  const design = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Autumn', pages: pagesWith(...keys) }
  await ask(owner, 'POST', design)
  return design.id
}

const share = (design_id: string, { email }: Person, role: string) =>
  callFunction(team.people.owner.client, 'grant-design-access', { design_id, email, role, notify: false })

/**
 * Saves in two steps: the content goes up as a file, then the project is pointed at it. A refused
 * upload is answered as status 403, the same shape as a refusal by the second step, so callers
 * need not know which one stopped them.
 */
async function save(person: Person, id: string, ...keys: string[]) {
  const content_storage_key = `${team.workspaceId}/${id}/${crypto.randomUUID()}.json`
  const content = new Blob([JSON.stringify({ pages: pagesWith(...keys) })], { type: 'application/json' })
  const { error } = await person.client.storage.from('design-content').upload(content_storage_key, content)
  if (error) return { status: 403 }
  return ask(person, 'PATCH', { id, action: 'bump-version', content_storage_key })
}

/**
 * Answers the keys that got a link. A refused file shows as a missing key, not as an error.
 */
const urlsOf = async ({ client }: Person, design_id: string, storage_keys: string[]) =>
  Object.keys((await callFunction(client, 'generate-signed-urls-batch', { storage_keys, design_id })).urls)

it('lets somebody from outside edit and save the one design that was shared for that, with pictures on both sides', async () => {
  const { owner } = team.people
  const shelf = await storePicture(owner, team.workspaceId)
  designId = await newDesign(shelf)
  // Before the grant the answer is 404, which does not even tell her that the design exists.
  expect(await ask(ingrid, 'GET', `?id=${designId}`)).toMatchObject({ status: 404 })
  await share(designId, ingrid, 'editor')
  expect(await ask(ingrid, 'GET', `?id=${designId}`)).toMatchObject({ name: 'Autumn', can_edit: true })
  // What she saves as a file stands in the log of the team, and that of others is closed to her.
  const told = (project: string) =>
    ingrid.client
      .rpc('log_project_act', { project, act: 'design_exported', facts: { design_id: project } })
      .throwOnError()
  await told(designId)
  // This call for a design not shared with her does not fail either; it just leaves no line, so
  // the log below holds one entry, not two.
  await told(await newDesign())
  const lines = owner.client.from('activity_log').select('user_id, details').eq('action', 'design_exported')
  expect((await lines.throwOnError()).data).toEqual([
    { user_id: ingrid.userId, details: { category: 'create', design_id: designId } },
  ])
  expect(await urlsOf(ingrid, designId, [shelf])).toEqual([shelf])

  // The key starts with ingrid's own id and she is no member, so ownFiles can let it through only
  // by an asset row of the workspace that she created and that names this key.
  const cup = await storePicture(ingrid, ingrid.userId)
  expect(await save(ingrid, designId, shelf, cup)).toEqual({ status: 200, version_number: 1 })
  expect(await ask(ingrid, 'PATCH', { id: designId, thumbnail_data: 'data:image/jpeg;base64,/9j/4AAQ' })).toMatchObject(
    {
      status: 200,
    },
  )
  expect(await ask(owner, 'GET', `?id=${designId}`)).toMatchObject({ content: { pages: pagesWith(shelf, cup) } })
  // The owner downloads straight from storage here, without a signed link, so the guest's file
  // must be open to the team itself.
  const { data } = await owner.client.storage.from('assets').download(cup)
  expect(await data?.text()).toBe('cup')

  // A film is saved while its files are still on the way.
  const late = `${ingrid.userId}/late-${crypto.randomUUID()}.png`
  // The third key names a file that does not exist yet. The save must accept it and remember it,
  // or the upload that follows would leave the owner without a link.
  expect(await save(ingrid, designId, shelf, cup, late)).toMatchObject({ status: 200 })
  await ingrid.client.storage.from('assets').upload(late, new Blob(['late'], { type: 'image/png' }))
  expect(await urlsOf(owner, designId, [late])).toEqual([late])
})

it('shows the pictures of guests to those who work on it with them, and keeps them whoever saves', async () => {
  const { owner } = team.people
  const [id, cup, other] = [
    await newDesign(),
    await storePicture(ingrid, ingrid.userId),
    await storePicture(ingrid, ingrid.userId),
  ]
  await share(id, ingrid, 'editor')
  // The picture is put into a shared Yjs document and sent through the relay, without any save. As
  // this is the document's first change, the same bytes serve as the update and as the whole
  // state.
  const ydoc = new Doc()
  ydoc.getMap('elements').set('cup', { imageStorageKey: cup })
  const update = toBase64(encodeStateAsUpdate(ydoc))
  const sent = { log: 'first', clientId: 1, sessionId: 'page', version: 0, update, whole: update }
  expect(await callFunction(ingrid.client, 'design-relay', { action: 'update', designId: id, ...sent })).toEqual({
    ok: true,
  })
  // Both pictures lie in ingrid's folder, but she put only the first into the design, so the other
  // stays closed.
  expect(await urlsOf(owner, id, [cup, other])).toEqual([cup])
  expect(await save(owner, id, cup, other)).toMatchObject({ status: 200 })
  // The owner's save names both pictures. That opens nothing new, because the second was not added
  // by the one who owns the file, and it must not take away the link to the first.
  expect(await urlsOf(owner, id, [cup, other])).toEqual([cup])
})

it('leaves everything else closed to them', async () => {
  const { owner } = team.people
  const other = await newDesign()
  const hidden = await storePicture(owner, team.workspaceId)
  expect(await save(ingrid, other)).toMatchObject({ status: 403 })
  // She may edit this design, but not bring in a workspace picture that it did not hold before;
  // otherwise naming a key would be enough to read the file.
  expect(await save(ingrid, designId, hidden)).toMatchObject({ status: 403 })
  expect(await urlsOf(ingrid, designId, [hidden])).not.toContain(hidden)
  expect(await ask(ingrid, 'GET', `?id=${other}`)).toMatchObject({ status: 404 })
  // The right to save content does not include renaming.
  expect(await ask(ingrid, 'PATCH', { id: designId, name: 'Mine' })).toMatchObject({ status: 403 })
  // A bulk action does not fail as a whole: what she may not delete is missing from the list of
  // deleted ids.
  expect(await ask(ingrid, 'PATCH', { ids: [designId], action: 'delete' })).toMatchObject({ deleted: [] })
  const grant = { design_id: designId, email: 'friend@people.example', role: 'viewer', notify: false }
  expect(await callFunction(ingrid.client, 'grant-design-access', grant)).toMatchObject({ refused: 403 })
  const { data: versions } = await ingrid.client.from('design_versions').select('id').throwOnError()
  // The design has versions by now, some saved by herself, yet its history stays with the team.
  expect(versions).toEqual([])
})

it('keeps what the team notes down to the team, also from those who edit the design', async () => {
  const { owner } = team.people
  // Returns the request without awaiting it, so that callers can either let it throw or look at
  // its error.
  const note = ({ client }: Person, p_element_ids: string[], p_change: object) =>
    client.rpc('note_design', { p_design_id: designId, p_element_ids, p_change: { ...p_change } })
  await note(owner, [''], { notes: 'Halden pays late' }).throwOnError()
  // This adds a field to two elements at once. It must leave the earlier note standing, and the
  // cup gets a row whose notes are null.
  await note(owner, ['', 'cup'], { fields: [{ name: 'Printer', value: 'Oslo' }] }).throwOnError()
  const notesFor = async ({ client }: Person, id = designId) =>
    (await client.from('design_notes').select('element_id, notes').eq('design_id', id).order('element_id')).data
  const all = [
    { element_id: '', notes: 'Halden pays late' },
    { element_id: 'cup', notes: null },
  ]
  expect(await notesFor(owner)).toEqual(all)
  // Reading gives an empty list rather than an error, while writing is refused openly.
  expect(await notesFor(ingrid)).toEqual([])
  expect((await note(ingrid, [''], { notes: 'Mine' })).error).not.toBeNull()

  const copy = crypto.randomUUID()
  expect(await ask(owner, 'POST', { id: copy, copy_of: designId })).toMatchObject({ status: 200 })
  // The notes travel with a copy made by a member of the team.
  expect(await notesFor(owner, copy)).toEqual(all)
})

it('lends guests the typefaces of the workspace whose design they read', async () => {
  const { owner } = team.people
  const family = { workspace_id: team.workspaceId, name: `Kiln ${crypto.randomUUID()}` }
  const { data: added } = await owner.client.from('font_families').insert(family).select('id').single().throwOnError()
  const original_file_url = '/storage/v1/object/public/brand-assets/kiln.woff2'
  const form = { workspace_id: team.workspaceId, family_id: added.id, original_file_url }
  await owner.client.from('font_variants').insert(form).throwOnError()
  const readBy = async ({ client }: Person) => {
    const columns = 'name, font_variants(file_url)'
    return (await client.from('font_families').select(columns).eq('id', added.id).throwOnError()).data
  }
  // The variant was stored with original_file_url alone, and file_url is expected to give that
  // same address.
  expect(await readBy(ingrid)).toEqual([{ name: family.name, font_variants: [{ file_url: original_file_url }] }])
  expect(await readBy(await newPerson('Stranger'))).toEqual([])
})

it('shows a design to those who may view it, and ends with the grant', async () => {
  const { viewer, auditor } = team.people
  await share(designId, viewer, 'viewer')
  // This member's team role does not open the design by itself, as the 404 after the removal of
  // the grant shows; what she can do here comes from the grant.
  expect(await ask(viewer, 'GET', `?id=${designId}`)).toMatchObject({ status: 200, can_edit: false })
  expect(await save(viewer, designId)).toMatchObject({ status: 403 })
  // Sharing again with the same person replaces the role instead of failing on the grant that
  // exists.
  await share(designId, viewer, 'editor')
  expect(await save(viewer, designId)).toMatchObject({ status: 200 })
  // The auditor reads the design without any grant, through membership in the team.
  expect(await ask(auditor, 'GET', `?id=${designId}`)).toMatchObject({ can_edit: false })

  // Removes the grants of everybody on this design, so ingrid loses hers along with the viewer.
  await backendItself().from('canvas_design_collaborators').delete().eq('design_id', designId).throwOnError()
  expect(await ask(viewer, 'GET', `?id=${designId}`)).toMatchObject({ status: 404 })
  expect(await save(ingrid, designId)).toMatchObject({ status: 403 })
})

it('offers a design as a file to its workspace, and to guests once its owner allows that', async () => {
  const { owner } = team.people
  const id = await newDesign()
  await share(id, ingrid, 'editor')
  // Asks for the owner first and the guest second, so each answer is a pair in that order.
  const allowed = async () => {
    const read = await Promise.all([owner, ingrid].map((person) => ask(person, 'GET', `?id=${id}`)))
    return read.map(({ can_export }) => can_export)
  }
  expect(await allowed()).toEqual([true, false])
  const settings = { p_who_can_access: 'invited', p_default_role: 'viewer', p_discoverable_via_search: false }
  await owner.client
    .rpc('upsert_design_access_settings', { ...settings, p_design_id: id, p_viewers_can_export: true })
    .throwOnError()
  expect(await allowed()).toEqual([true, true])
})

it('lets nobody give themselves a design of another workspace', async () => {
  const thief = (await newTeam('owner')).people.owner
  const { data: own } = await thief.client.from('workspaces').select('id').single().throwOnError()
  // The row names the thief's own workspace next to a design of another one. A check of
  // workspace_id alone would let it pass; the two have to belong together.
  const grant = { workspace_id: own.id, design_id: designId, user_id: thief.userId, role: 'editor' }
  expect((await thief.client.from('canvas_design_collaborators').insert(grant)).error).not.toBeNull()
  expect(await ask(thief, 'GET', `?id=${designId}`)).toMatchObject({ status: 404 })
  expect(await save(thief, designId)).toMatchObject({ status: 403 })
})

it('lets projects of every kind be shared, edited by guests, and found again as they began', async () => {
  const { owner } = team.people
  const id = crypto.randomUUID()
  const document = { id, workspace_id: team.workspaceId, name: 'Plan', project_type: 'document' }
  await ask(owner, 'POST', document)
  // The text is written straight into the row, so the project has content but no version. That is
  // the state readUnsaved looks for, and what the first save would otherwise replace.
  await owner.client.from('workspace_document_projects').update({ content: '<p>First</p>' }).eq('id', id).throwOnError()
  expect(await share(id, ingrid, 'editor')).toEqual({})
  const content_storage_key = `${team.workspaceId}/${id}/${crypto.randomUUID()}.json`
  const file = new Blob([JSON.stringify({ content: 'Second' })], { type: 'application/json' })
  expect(await ingrid.client.storage.from('document-bodies').upload(content_storage_key, file)).toMatchObject({
    error: null,
  })
  // The null says that the save builds on no earlier version.
  const save = { id, action: 'bump-version', content_storage_key, based_on: null }
  expect(await ask(ingrid, 'PATCH', save)).toEqual({ status: 200, version_number: 1 })
  expect(await ask(owner, 'GET', `?id=${id}`)).toMatchObject({ kind: 'document', content: { content: 'Second' } })
  const { data: first } = await owner.client.storage
    .from('document-bodies')
    .download(`${team.workspaceId}/${id}/first.json`)
  // The row held a bare string, which keepAsFirstVersion wraps as an object, so the beginning has
  // the same form as a saved document.
  expect(await first?.text()).toBe('{"content":"<p>First</p>"}')
  const link = { workspace_id: team.workspaceId, design_id: id }
  expect(await owner.client.from('design_share_links').insert(link)).toMatchObject({ error: null })
})

it('makes no link and no grant for a design whose template forbids to share it', async () => {
  const { owner } = team.people
  const rules = (template_permission: object) => ({
    book_type: 'restricted_design',
    designMetadata: { template_permission },
  })
  // Tries both ways of sharing on a new design and answers the reply to the grant, then whether a
  // link could be made.
  const shared = async (more: object) => {
    const id = crypto.randomUUID()
    await ask(owner, 'POST', { id, workspace_id: team.workspaceId, name: 'Card', pages: pagesWith(), ...more })
    // Saved into a file, the rules still hold.
    await save(owner, id)
    // The file just saved holds pages and no designMetadata, so a refusal here cannot come from
    // that file.
    const { error } = await owner.client
      .from('design_share_links')
      .insert({ workspace_id: team.workspaceId, design_id: id })
    return [await share(id, ingrid, 'viewer'), error === null]
  }
  const refused = [expect.objectContaining({ refused: 403 }), false]
  expect(await shared(rules({ design_share: 'deny' }))).toEqual(refused)
  expect(await shared(rules({ locked: true }))).toEqual(refused)
  // An explicit 'allow' outweighs the lock, which on its own forbids sharing.
  expect(await shared(rules({ locked: true, design_share: 'allow' }))).toEqual([{}, true])
  // The later book_type overrides the one from rules: in a template itself the rule does not bind,
  // only in a design made under it.
  expect(await shared({ ...rules({ design_share: 'deny' }), book_type: 'template' })).toEqual([{}, true])
})

it('finds files wherever a design names them', () => {
  const page = { background: { imageStorageKey: 'a' }, elements: [{ videoStorageKey: 'b', thumbnailStorageKey: 'a' }] }
  const designMetadata = { element_permissions: { cup: { source: { list: ['c'] } }, name: { text_move: 'deny' } } }
  const content = JSON.stringify({ pages: [page], storageKey: '', designMetadata })
  // 'a' is named twice but listed once, in the order of first appearance. 'c' stands in a plain
  // list, not under a name ending in storageKey, so only offeredFiles finds it; the rules called
  // name have no source and add nothing.
  expect([usedFiles(content), offeredFiles(content)]).toEqual([['a', 'b'], ['c']])
})
