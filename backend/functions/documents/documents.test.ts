/*
 * Runs against a live test backend and checks who may see, change, copy, import and share
 * documents. One team of an owner, an editor and an admin is made before the tests and shared by
 * them, so each test makes rows of its own under fresh ids. Most access checks use write to make a
 * document with everything that hangs on it, and seenBy to count how much of that reaches a given
 * person.
 */
import { beforeAll, expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor } from '~/tools/testPeople'

/**
 * Assigned in beforeAll, so it can be read inside tests and helpers but not while the tests are
 * being declared.
 */
let team: Awaited<ReturnType<typeof newTeam<'editor' | 'admin' | 'owner'>>>
beforeAll(async () => {
  team = await newTeam('owner', 'editor', 'admin')
})

type Person = keyof typeof team.people

/**
 * Makes a document as its author would: the row first, then a body file, then a version that
 * points at the file, and last a comment and a share link. One of each is what seenBy counts
 * later. The fields in `more` go into the create request and may replace the place or the name.
 */
async function write(more = {}, author: Person = 'editor', text = '<p>Cone 6</p>') {
  const { client } = team.people[author]
  const id = crypto.randomUUID()
  const place = { workspace_id: team.workspaceId, name: 'Kiln diary' }
  await callFunction(client, 'docs-backend', { action: 'create', id, ...place, ...more })
  const content_storage_key = `${team.workspaceId}/${id}/${crypto.randomUUID()}.json`
  const body = new Blob([JSON.stringify({ content: text })], { type: 'application/json' })
  await client.storage.from('document-bodies').upload(content_storage_key, body)
  // This call goes out by plain fetch and not through the client, so the token of the session has
  // to be added by hand.
  const session = await client.auth.getSession()
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/projects-api`, {
    method: 'PATCH',
    headers: { authorization: `Bearer ${session.data.session?.access_token}`, 'content-type': 'application/json' },
    body: JSON.stringify({
      id,
      action: 'bump-version',
      content_storage_key,
      based_on: null,
      word_count: 2,
      page_settings: { size: 'a4' },
    }),
  })
  // Nothing was saved before, which is also why `based_on` is null, so the first version gets the
  // number 1.
  expect(await answer.json()).toEqual({ version_number: 1 })
  await client
    .from('design_comments')
    .insert({
      workspace_id: team.workspaceId,
      design_id: id,
      user_id: session.data.session?.user.id,
      content: 'Hotter',
    })
    .throwOnError()
  await client.from('design_share_links').insert({ workspace_id: team.workspaceId, design_id: id }).throwOnError()
  return { id, content_storage_key }
}

/** How much of a document, its body and all that belongs to it a person sees. */
async function seenBy(person: Person, { id, content_storage_key }: { id: string; content_storage_key: string }) {
  const { client } = team.people[person]
  // Rows that a person may not see are simply missing from the answer, without an error. A hidden
  // document therefore counts as 0.
  const { data: rows } = await client
    .from('workspace_document_projects')
    .select('word_count, page_settings')
    .eq('id', id)
  // The order of these tables fixes the places of their counts in the result: versions second,
  // comments third, links fourth.
  const parts = (['design_versions', 'design_comments', 'design_share_links'] as const).map((table) =>
    client.from(table).select('id').eq('design_id', id),
  )
  // A refused download leaves the data null, which becomes false at the end of the list.
  const { data: body } = await client.storage.from('document-bodies').download(content_storage_key)
  return [rows?.length, ...(await Promise.all(parts)).map(({ data }) => data?.length), body !== null]
}

/**
 * What write leaves behind, as seenBy reports it: one row, one version, one comment, one share
 * link and a readable body.
 */
const all = [1, 1, 1, 1, true]
const nothing = [0, 0, 0, 0, false]

it('keeps a document without a folder for its author, and for whoever it was shared with', async () => {
  // No folder is given here, so nothing but authorship opens the document at first. Even the owner
  // of the workspace sees none of it.
  const document = await write()
  expect(await seenBy('editor', document)).toEqual(all)
  expect(await seenBy('admin', document)).toEqual(nothing)
  expect(await seenBy('owner', document)).toEqual(nothing)
  const { client } = team.people.editor
  const { userId: user_id, client: colleague } = team.people.admin
  const grant = { workspace_id: team.workspaceId, design_id: document.id, user_id, role: 'viewer' }
  await client.from('canvas_design_collaborators').insert(grant).throwOnError()
  // The one new row in the table of collaborators opens all the parts at once, the body file
  // included.
  expect(await seenBy('admin', document)).toEqual(all)
  // An update that the rights hold back raises no error but touches no row. Asking for the ids of
  // changed rows is what makes the refusal visible, as an empty list.
  const rename = colleague
    .from('workspace_document_projects')
    .update({ name: 'Mine' })
    .eq('id', document.id)
    .select('id')
  expect((await rename.throwOnError()).data).toEqual([])
})

it('opens a document in a folder to the team', async () => {
  const { client } = team.people.editor
  const folder = { workspace_id: team.workspaceId, name: 'Firings' }
  const { data } = await client.from('folders').insert(folder).select('id').single().throwOnError()
  // The editor writes and the admin reads, without any grant between them. The folder alone makes
  // the difference to the test before.
  expect(await seenBy('admin', await write({ folder_id: data.id }))).toEqual(all)
})

it('lets only its author and whoever manages such projects change a protected document, until they lift that', async () => {
  const place = { workspace_id: team.workspaceId, name: 'Rules' }
  const { data: folder } = await team.people.admin.client
    .from('folders')
    .insert(place)
    .select('id')
    .single()
    .throwOnError()
  // The admin is the author here, which leaves the editor as a colleague who gets in through the
  // folder alone.
  const { id } = await write({ folder_id: folder.id }, 'admin')
  // Answers how many rows were changed: 1 when the change was let through, 0 when it was held
  // back. An error leaves no data and counts as 0 too.
  const change = async (person: Person, values: { is_protected?: boolean; name?: string }) => {
    const table = team.people[person].client.from('workspace_document_projects')
    return (await table.update(values).eq('id', id).select('id')).data?.length ?? 0
  }
  const { client, userId: user_id } = team.people.editor
  // Tries to put another body file beside the document. The random name keeps an earlier upload
  // from being the reason for a failure.
  const store = async () => {
    const path = `${team.workspaceId}/${id}/${crypto.randomUUID()}.json`
    return (await client.storage.from('document-bodies').upload(path, new Blob(['{"content":""}']))).error === null
  }
  const mayEdit = async () => (await client.rpc('may_edit_project', { project: id }).throwOnError()).data
  // Whoever could not change it afterwards does not protect it.
  expect([await change('editor', { is_protected: true }), await change('editor', { name: 'Mine' })]).toEqual([0, 1])
  // The attempt to protect the document changed nothing, so the editor can still store a body and
  // still counts as someone who may edit.
  expect([await store(), await mayEdit()]).toEqual([true, true])

  expect(await change('admin', { is_protected: true })).toBe(1)
  // Protection has to close both ways at once: the storage of new bodies and the answer of
  // `may_edit_project`. Otherwise text could still change behind a locked row.
  expect([await store(), await mayEdit()]).toEqual([false, false])
  const grant = { workspace_id: team.workspaceId, design_id: id, user_id, role: 'editor' }
  await team.people.admin.client.from('canvas_design_collaborators').insert(grant).throwOnError()
  // Being named as an editor of this very document does not outweigh its protection, nor does it
  // allow lifting it.
  expect([await change('editor', { name: 'Mine' }), await change('editor', { is_protected: false })]).toEqual([0, 0])
  expect(await mayEdit()).toBe(false)
  // The owner did not write the document but may lift its protection. The rename that follows then
  // succeeds, which shows that protection was what had stopped the editor.
  expect(await change('owner', { is_protected: false })).toBe(1)
  expect(await change('editor', { name: 'Ours' })).toBe(1)
})

it('keeps one name for each source that the documents of a workspace share', async () => {
  const add = (person: Person, tag: string) =>
    team.people[person].client
      .from('document_sources')
      .insert({ workspace_id: team.workspaceId, tag, details: { title: 'Slow kilns' } })
  expect((await add('editor', 'Kel20')).error).toBeNull()
  // 23505 is the code of PostgreSQL for a broken unique constraint. A different person adds the
  // second source, so the tag is unique across the people of the workspace and not per author.
  expect((await add('admin', 'Kel20')).error?.code).toBe('23505')
})

it('copies a document with what is written in it', async () => {
  const { client } = team.people.editor
  const { id: copy_of } = await write()
  const copy = { action: 'duplicate', id: crypto.randomUUID(), copy_of, name: 'Kiln diary, copy' }
  // The document was created with empty content, and its count of 2 came with the version that
  // write saved. Finding 2 here shows that the copy takes over the saved state.
  expect(await callFunction(client, 'docs-backend', copy)).toMatchObject({
    id: copy.id,
    name: copy.name,
    word_count: 2,
  })
  // The key is read from the row of the copy, so the text below is proved to be reachable through
  // the copy itself.
  const { data } = await client
    .from('workspace_document_projects')
    .select('content_storage_key')
    .eq('id', copy.id)
    .single()
    .throwOnError()
  const { data: body } = await client.storage.from('document-bodies').download(data.content_storage_key ?? '')
  expect(await body?.text()).toContain('Cone 6')
})

it('keeps a Word file as a document that is still to be read, for those who may write there', async () => {
  const { client } = team.people.editor
  // The workspace and the client can be replaced, so that a stranger can aim at this team's
  // workspace. No content type is set, because fetch has to write it itself with the boundary of
  // the form.
  const send = async (file: Blob, workspace_id = team.workspaceId, { auth } = client) => {
    const form = new FormData()
    form.set('file', file, 'plan.docx')
    form.set('name', 'Firing plan')
    form.set('workspace_id', workspace_id)
    const { data } = await auth.getSession()
    const headers = { authorization: `Bearer ${data.session?.access_token}` }
    return fetch(`${process.env.TEST_BACKEND}/functions/v1/import-docx`, { method: 'POST', headers, body: form })
  }
  // These few bytes are no real archive, yet they are accepted because they contain `word/`. The
  // file is stored unread, so there is an import key but no content key yet.
  const made = await (await send(new Blob(['PK word/document.xml']))).json()
  expect(made).toMatchObject({ name: 'Firing plan', kind: 'document', content_storage_key: null })
  const kept = await client.storage.from('document-bodies').download(made.import_storage_key)
  expect(await kept.data?.text()).toBe('PK word/document.xml')
  // `Word` with a capital letter and without the slash is not the mark that is looked for, so this
  // file is refused as an unsupported type.
  expect((await send(new Blob(['no Word file']))).status).toBe(415)
  const stranger = await newTeam('owner')
  expect((await send(new Blob(['PK']), team.workspaceId, stranger.people.owner.client)).status).toBeGreaterThan(399)
})

it('brings comments of others along under their names, and only where the caller may write', async () => {
  const { client } = team.people.editor
  const design_id = crypto.randomUUID()
  const place = { workspace_id: team.workspaceId, name: 'Supplier agreement' }
  await callFunction(client, 'docs-backend', { action: 'create', id: design_id, ...place })
  const [id, answer] = [crypto.randomUUID(), crypto.randomUUID()]
  // The reply stands before the comment that it answers, so the import has to cope with a parent
  // that comes later in the list.
  const p_comments = [
    { id: answer, parent_id: id, content: 'Shorter now', author_name: 'Aiko' },
    { id, content: 'Too long?', author_name: 'Nora Vik', resolved: true, created_at: '2026-10-01T09:00:00Z' },
  ]
  const told = { p_design_id: design_id, p_comments }
  await client.rpc('import_comments', told).throwOnError()
  // Sending the same comments again must add nothing: the ids are the same, and the list below
  // still holds two rows.
  await client.rpc('import_comments', told).throwOnError()
  const { data } = await client
    .from('design_comments')
    .select('author_name, user_id, resolved, created_at')
    .eq('design_id', design_id)
    .order('created_at')
  // The names are kept as plain text without a user behind them. Aiko's comment came without a
  // state or a date, so it counts as unresolved and gets a time from the database.
  expect(data).toEqual([
    { author_name: 'Nora Vik', user_id: null, resolved: true, created_at: '2026-10-01T09:00:00+00:00' },
    { author_name: 'Aiko', user_id: null, resolved: false, created_at: expect.any(String) },
  ])
  const stranger = await newTeam('owner')
  // 42501 is PostgreSQL's code for insufficient privilege. The stranger owns a workspace, but not
  // the one that this document is in.
  expect((await stranger.people.owner.client.rpc('import_comments', told)).error).toMatchObject({ code: '42501' })
})

it.each(['row', 'file'])(
  'shows visitors a text in its %s as it stands, without what is only suggested',
  async (place) => {
    const mark = (sign: string, words: string) =>
      `<span data-suggestion-${sign} data-suggestion-id="1" data-author="Priya Raman">${words}</span>`
    // The first paragraph suggests 1240 in place of 1220, and the first list item is nothing but a
    // suggestion. Visitors should get 1220 without its wrapper, no 1240, and a list with the
    // single item `Cool`, not an empty one before it.
    const text = `<p>Fire at ${mark('delete', '<b>1220&nbsp;°C</b>')}${mark('insert', '<span>1240</span> °C')} &amp; wait</p><ul><li><p>${mark('insert', 'Costs less')}</p></li><li><p>Cool</p></li></ul>`
    const { client } = team.people.editor
    const id = crypto.randomUUID()
    const workspace_id = team.workspaceId
    // The text reaches the document in two ways: as a body file that write uploads, or in the row
    // through the create request. Both must look the same to a visitor.
    const document = place === 'file' ? await write({}, 'editor', text) : { id }
    if (place === 'row')
      await callFunction(client, 'docs-backend', { action: 'create', id, workspace_id, name: 'Firing', content: text })
    const access = { p_design_id: document.id, p_who_can_access: 'anyone', p_default_role: 'viewer' }
    const rest = { p_discoverable_via_search: false, p_viewers_can_export: true }
    await client.rpc('upsert_design_access_settings', { ...access, ...rest }).throwOnError()
    const link = { id: crypto.randomUUID(), workspace_id, design_id: document.id }
    await client.from('design_share_links').insert(link).throwOnError()
    // The link is inserted without a secret, which has to be asked for by the id of the link.
    const { secret } = await callFunction(client, 'link-address', { kind: 'design', id: link.id })
    const visitor = newVisitor()
    const opened = await visitor.rpc('validate_design_share_link', { p_token: String(secret) })
    const shown = await callFunction(visitor, 'resolve-shared-design-assets', { share_token: secret })
    expect(shown.content).toEqual({
      content: '<p>Fire at <b>1220&nbsp;°C</b> &amp; wait</p><ul><li><p>Cool</p></li></ul>',
    })
    // An address of the stored body would hand over the text with its suggestions still in it.
    expect(shown.content_url).toBeFalsy()
    expect(JSON.stringify(opened.data)).toContain('"success":true')
    // The whole answers are searched, since the suggested number or the author's name from the
    // markup might also stand in some other field.
    expect(JSON.stringify([opened.data, shown])).not.toMatch(/1240|Priya/)
    // Nor does another website that shows it.
    const code = { project_id: document.id, role: 'viewer', hours: 1, allowed_origins: [] }
    // The second way in uses an access token in a header of its own, without a session, and reads
    // the project through another function.
    const { token } = await callFunction(client, 'create-access-token', code)
    const headers = { 'x-access-token': String(token) }
    const embedded = await fetch(`${process.env.TEST_BACKEND}/functions/v1/projects-api?id=${document.id}`, { headers })
    const read = await embedded.text()
    // This comes first so that the next check cannot pass merely because the answer was empty or
    // an error.
    expect(read).toContain('Fire at')
    expect(read).not.toMatch(/1240|Priya/)
  },
)
