/*
 * Tries the knowledge base on a running backend, through its functions, its storage and direct
 * access to its tables, as people with different roles. One team and a stranger with a workspace
 * of their own are made once and shared, so documents pile up and the tests rely on titles and
 * words of their own. The first test compares the whole list and has to run before others add to
 * it. `add` runs the reading job itself, so a document can be searched as soon as it returns. Most
 * tests change a right and then look again from several sides.
 */
import { strToU8, zipSync } from 'fflate'
import { beforeAll, expect, it } from 'vitest'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'

/**
 * Set in `beforeAll`, so `team` and `stranger` can be read inside tests and helpers but not while
 * the file loads.
 */
let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer' | 'member'>>>
let stranger: Awaited<ReturnType<typeof newTeam<'owner'>>>
beforeAll(async () => {
  ;[team, stranger] = await Promise.all([newTeam('owner', 'editor', 'viewer', 'member'), newTeam('owner')])
})
/**
 * Only what the helpers use, so the stranger fits as well as the people of the team.
 */
type Person = Pick<(typeof team.people)['owner'], 'client' | 'session'>

/**
 * Puts everything into the query string, whatever the method, because the function reads nothing
 * else. The workspace is the team's unless `query` names another, so a stranger who asks is asking
 * for the team's documents. An answer that is not JSON, such as a downloaded file, comes back as
 * text.
 */
async function ask({ session }: Person, method: string, query: object) {
  const search = new URLSearchParams({ workspaceId: team.workspaceId, ...query })
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/knowledge-documents?${search}`, {
    method,
    headers: { authorization: `Bearer ${session.access_token}` },
  })
  const isJson = answer.headers.get('content-type')?.includes('json')
  return { status: answer.status, answer: isJson ? await answer.json() : await answer.text() }
}

/**
 * Takes the steps of an upload in their order: the row as a placeholder, the file under the
 * workspace and the same id, then the job that reads it. It throws when the row or the file is
 * refused, on which the `rejects` checks rely. What it returns is the `entity_id`, not the id of
 * the row.
 */
async function add(person: Person, title: string, file: Blob | string, folder_id?: string) {
  const entity_id = crypto.randomUUID()
  const row = { entity_type: 'file', entity_id, folder_id, status: 'placeholder', metadata: { title } }
  await person.client
    .from('rag_indexed_documents')
    .insert({ workspace_id: team.workspaceId, ...row })
    .throwOnError()
  const body = typeof file === 'string' ? new Blob([file], { type: 'text/plain' }) : file
  const { error } = await person.client.storage.from('documents').upload(`${team.workspaceId}/${entity_id}`, body)
  if (error) throw error
  await runJobs('read-document')
  return entity_id
}

/**
 * Gives one title for each passage, in the order of the search, so comparing with `toEqual` also
 * checks that nothing else was found.
 */
const found = async ({ client }: Person, question: string) => {
  const body = { workspace_id: team.workspaceId, question }
  const { passages } = await callFunction(client, 'knowledge-search', body)
  return passages.map(({ title }: { title: string }) => title)
}

/**
 * A zip archive with the document part alone, which is enough for the reader. `text` is put into
 * the XML as it is, so special characters must be escaped by the caller, as with `&amp;` below.
 */
const word = (text: string) =>
  new Blob([zipSync({ 'word/document.xml': strToU8(`<w:p><w:r><w:t>${text}</w:t></w:r></w:p>`) })], {
    type: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  })

it('reads what people upload, and finds it by its words and its name', async () => {
  const { editor, viewer } = team.people
  // The three files stand for three outcomes: text that can be read, an image without any, and a
  // file that is a PDF by its type but is broken.
  await add(editor, 'Celadon, cone 10.docx', word('Sieve the celadon twice &amp; fire it in reduction.'))
  await add(editor, 'Test tiles.jpg', new Blob(['x'], { type: 'image/jpeg' }))
  await add(editor, 'Ash glazes.pdf', new Blob(['%PDF-1.4 broken'], { type: 'application/pdf' }))
  const { answer } = await ask(viewer, 'GET', {})
  // The list shows the newest first, so this is the reverse of the order in which they were added.
  // The third value is false where the metadata holds no `extraction_error`.
  expect(
    answer.documents.map(({ name, status, metadata }: { name: string; status: string; metadata: object }) => [
      name,
      status,
      'extraction_error' in metadata && metadata.extraction_error,
    ]),
  ).toEqual([
    ['Ash glazes.pdf', 'error', 'The PDF is damaged'],
    ['Test tiles.jpg', 'empty', false],
    ['Celadon, cone 10.docx', 'indexed', false],
  ])
  expect(await found(viewer, 'How often do we sieve a celadon?')).toEqual(['Celadon, cone 10.docx'])
  // The image gave no text, so only its title can match, and the singular has to find the plural.
  expect(await found(viewer, 'test tile')).toEqual(['Test tiles.jpg'])
  // The stranger gets an empty list and not an error.
  expect(await ask(stranger.people.owner, 'GET', {})).toMatchObject({ answer: { totalCount: 0 } })
})

it('finds what answers a question in languages without spaces, and where its small words stand everywhere', async () => {
  const { editor } = team.people
  await add(editor, '返品.txt', '商品は到着後30日以内に返品できます。送料はお客様負担です。')
  await add(editor, 'Retur.txt', 'Fristen for å returnere varer er 30 dager.')
  // Repeats "hva", "er", "en" and "for" from the question below many times without answering it. A
  // search that gave such words much weight would bring it up.
  await add(
    editor,
    'Om oss.txt',
    'Vi er en bedrift som er en glede for en hjemby. Hva vi lager er for alle. '.repeat(6),
  )
  // Question and text share 返品, which no space sets apart as a word in either of them.
  expect(await found(editor, '返品の期限はいつですか?')).toEqual(['返品.txt'])
  expect(await found(editor, 'Hva er fristen for å returnere en kopp?')).toEqual(['Retur.txt'])
  // The search of the list has to cope with such a word too, not only the search for answers.
  expect((await ask(editor, 'GET', { search: '返品' })).answer.totalCount).toBe(1)
})

it('answers no more from a file whose place another one has taken, though nobody can read that', async () => {
  const { editor } = team.people
  const id = await add(editor, 'Prices.txt', 'A porcelain teapot costs forty.')
  expect(await found(editor, 'porcelain teapot')).toEqual(['Prices.txt'])
  const broken = new Blob(['%PDF-1.4 broken'], { type: 'application/pdf' })
  // The path continues that of the first file, so this one takes its place under the same
  // document. The upload succeeds; it is only the reading that fails.
  const { error } = await editor.client.storage.from('documents').upload(`${team.workspaceId}/${id}/new`, broken)
  expect(error).toBeNull()
  await runJobs('read-document')
  // The old passages have to go although the new file yields none, or answers would rest on a text
  // that has been replaced.
  expect(await found(editor, 'porcelain teapot')).toEqual([])
})

it('keeps a restricted document from everybody who was not let in, by whatever way', async () => {
  const { owner, editor, viewer, member } = team.people
  const id = await add(editor, 'Salary bands.txt', 'The senior throwers earn more cobalt.')
  // Looks for one document in six ways: list, answers, passages, workspace search, download and
  // log. A rule that is missing from one of them shows up as a difference in the result.
  const sees = async (person: Person) => {
    const { data: passages } = await person.client.from('kb_passages').select('id').like('body', '%senior throwers%')
    const { data: records } = await person.client.rpc('search_workspace', {
      p_workspace_id: team.workspaceId,
      p_query: 'salary',
    })
    const { data: log } = await person.client.from('activity_log').select('id').eq('details->>name', 'Salary bands.txt')
    // "throwers" stands in the text and not in the title, so the list must look into the passages,
    // which it does with the rights of the service. The count shows whether the caller's rights
    // still apply to what was found there.
    return {
      list: (await ask(person, 'GET', { search: 'throwers' })).answer.totalCount,
      answers: (await found(person, 'What do senior throwers earn?')).length,
      passages: passages?.length,
      search: records?.length,
      download: (await ask(person, 'GET', { documentId: id, action: 'download' })).status,
      log: (log?.length ?? 0) > 0,
    }
  }
  // To be shut out looks the same as if the document did not exist: nothing is found, and the
  // download gives 404 and not 403.
  const nothing = { list: 0, answers: 0, passages: 0, search: 0, download: 404, log: false }
  const all = { list: 1, answers: 1, passages: 1, search: 1, download: 200, log: true }
  expect(await sees(viewer)).toEqual(all)
  // Made while the viewer may still read the document, and followed without an authorization
  // header. A token that was tampered with gives 403.
  const { url } = (await ask(viewer, 'GET', { documentId: id, action: 'download', as: 'link' })).answer
  const follow = async (link: string) => (await fetch(link)).status
  expect([await follow(url), await follow(url.replace(/link=.*/, 'link=x'))]).toEqual([200, 403])

  const restrict = { documentId: id, action: 'sync-restriction', isRestricted: 'true' }
  // The procedure refuses this with 403, whereas the rename by the same person further down gives
  // 404.
  expect(await ask(viewer, 'PUT', restrict)).toMatchObject({ status: 403 })
  expect(await ask(editor, 'PUT', restrict)).toMatchObject({ status: 200 })
  // Only the viewer loses sight of it; the author and the owner of the workspace keep every way
  // in.
  expect([await sees(viewer), await sees(editor), await sees(owner)]).toEqual([nothing, all, all])
  // The same link as before. It no longer leads to the file, because the right is asked for when
  // it is followed and not when it was made.
  expect(await follow(url)).toBe(404)

  const share = (person: Person, to: { userId: string }, p_permission: string) =>
    person.client.rpc('share_kb_document', {
      p_document_id: id,
      p_principal_type: 'user',
      p_principal_id: to.userId,
      p_permission,
    })
  // Somebody who was shut out cannot let themselves in, and even the author cannot let in a person
  // from outside the workspace.
  expect((await share(viewer, viewer, 'view')).data).toMatchObject({ success: false })
  expect((await share(editor, stranger.people.owner, 'view')).data).toMatchObject({ success: false })
  expect((await share(editor, viewer, 'view')).data).toEqual({ success: true })
  // A share with one person opens all the ways at once, and for that person alone.
  expect([await sees(viewer), await sees(member)]).toEqual([all, nothing])
  // Nor does the question who manages it tell its name.
  expect((await member.client.rpc('managed_knowledge', { p_id: id })).data).toMatchObject({ name: null })
  const closed = `${process.env.TEST_BACKEND}/rest/v1/rpc/my_closed_documents`
  const headers = { authorization: `Bearer ${member.session.access_token}` }
  // The function that lists closed documents can be used inside queries but is not offered as a
  // call of its own, so nobody can ask it for their ids.
  expect(await fetch(closed, { method: 'POST', headers })).toMatchObject({ status: 404 })
  const rename = { documentId: id, action: 'rename', title: 'Open to all.txt' }
  expect(await ask(viewer, 'PUT', rename)).toMatchObject({ status: 404 })
  // Neither does a page open it past the procedure.
  await editor.client
    .from('rag_indexed_documents')
    .update({ metadata: { title: 'Salary bands.txt', is_restricted: false } })
    .eq('entity_id', id)
  // Whether the update above is refused does not matter here, only that the member sees as little
  // as before.
  expect(await sees(member)).toEqual(nothing)
})

it('shares a folder, and closes it to everybody else', async () => {
  const { editor, viewer, member } = team.people
  const { data: folder } = await editor.client
    .from('document_folders')
    .insert({ workspace_id: team.workspaceId, name: 'People', owner_id: editor.userId })
    .select('id')
    .single()
    .throwOnError()
  await add(editor, 'Holidays.txt', 'Everybody rests in July.', folder.id)
  const seen = async (person: Person) => (await ask(person, 'GET', { folderId: folder.id })).answer.totalCount
  const to = { p_document_id: folder.id, p_principal_type: 'user', p_principal_id: viewer.userId }
  await editor.client.rpc('share_kb_document', { ...to, p_permission: 'view' })
  // A new folder is open to the whole workspace, so the share with the viewer changes nothing yet
  // for the member.
  expect([await seen(viewer), await seen(member)]).toEqual([1, 1])
  // That everybody may open it still gives nobody more than their role.
  await expect(add(member, 'Rota.txt', 'Ida fires on Monday.', folder.id)).rejects.toThrow()

  const { data: shares } = await editor.client.from('acl').select('id, principal_type').eq('resource_id', folder.id)
  // The entry for the whole workspace is what keeps a folder open. Once it is revoked, the entries
  // for single people decide.
  const everyone = shares?.find(({ principal_type }) => principal_type === 'workspace')
  await editor.client.rpc('revoke_kb_document_share', { p_share_id: everyone?.id ?? '' })
  // The viewer stays through their own share and the editor as the one who made the folder; only
  // the member drops out.
  expect([await seen(viewer), await seen(member), await seen(editor)]).toEqual([1, 0, 1])
  const { data: log } = await viewer.client.from('activity_log').select('action').eq('details->>folder_id', folder.id)
  // Sorted, so the order of the entries does not matter. There is a single `asset_uploaded`, as
  // the refused attempt of the member left no entry.
  expect(log?.map(({ action }) => action).toSorted()).toEqual([
    'asset_uploaded',
    'folder_access_revoked',
    'folder_created',
    'folder_share',
  ])
  await expect(add(viewer, 'Rota.txt', 'Ida fires on Monday.', folder.id)).rejects.toThrow()
  // The same upload fails under `view` and passes under `edit`, so a grant on the folder can give
  // more than the role does.
  await editor.client.rpc('share_kb_document', { ...to, p_permission: 'edit' })
  await add(viewer, 'Rota.txt', 'Ida fires on Monday.', folder.id)
  expect(await seen(editor)).toBe(2)
  // Two documents lie in the folder by now. The deletion is refused and does not carry them along.
  const { error } = await editor.client.from('document_folders').delete().eq('id', folder.id)
  expect(error?.message).toBe('The folder is not empty')

  // Who may only read a folder does not change it either, whatever their role gives them elsewhere.
  await editor.client.rpc('share_kb_document', { ...to, p_permission: 'manage' })
  const own = shares?.find(({ principal_type }) => principal_type === 'user')
  await viewer.client.rpc('update_kb_document_share', { p_share_id: own?.id ?? '', p_permission: 'view' })
  const rename = editor.client.from('document_folders').update({ name: 'Everybody' }).eq('id', folder.id)
  // An update without the right to it matches no row, so it shows as an empty list and not as an
  // error.
  expect((await rename.select('id')).data).toEqual([])
})

it('lets nobody borrow the id of what is not theirs', async () => {
  const { owner, editor, viewer } = team.people
  const { client } = stranger.people.owner
  const id = await add(owner, 'Kiln insurance.txt', 'The porcelain kiln is insured for 90000.')
  const title = { title: 'Page of somebody', owner_id: owner.userId }
  const { data: page } = await owner.client
    .from('pages')
    .insert({ workspace_id: team.workspaceId, ...title })
    .select('id')
    .single()
    .throwOnError()
  // Builds an entry that claims the given id, for whichever workspace and type a try needs.
  const entry = (workspace_id: string, entity_type: string, entity_id: string) => ({
    workspace_id,
    entity_type,
    entity_id,
    status: 'processing',
    metadata: { title: 'Mine' },
  })
  // In turn: the file's id from another workspace, the page's id as a page, the page's id as a
  // note, a new page under the file's id, and the file's id once more within the team.
  const tries = [
    client.from('rag_indexed_documents').insert(entry(stranger.workspaceId, 'file', id)),
    client.from('rag_indexed_documents').insert(entry(stranger.workspaceId, 'knowledge_page', page.id)),
    client.from('rag_indexed_documents').insert(entry(stranger.workspaceId, 'note', page.id)),
    client.from('pages').insert({ id, workspace_id: stranger.workspaceId, title: 'Mine' }),
    editor.client.from('rag_indexed_documents').insert(entry(team.workspaceId, 'note', id)),
  ]
  const codes = await Promise.all(tries.map(async (one) => (await one).error?.code))
  // In Postgres 23505 stands for a duplicate key and 23503 for a foreign key without its target.
  // `Promise.all` keeps the order of `tries`, so each code belongs to the try at its place.
  expect(codes).toEqual(['23505', '23503', '23505', '23505', '23505'])
  const own = await add(editor, 'Mine.txt', 'Nothing')
  await editor.client.from('rag_indexed_documents').update({ entity_id: id, entity_type: 'note' }).eq('entity_id', own)
  // The update above is not checked for an error. That both documents are still found under their
  // own ids shows that it took nothing over.
  expect(await ask(editor, 'GET', { documentId: own })).toMatchObject({ answer: { totalCount: 1 } })
  expect(await ask(viewer, 'GET', { documentId: id })).toMatchObject({ answer: { totalCount: 1 } })
})

it('takes a document from its author, too, with the file and what the log tells', async () => {
  const { owner, editor } = team.people
  const { data: folder } = await owner.client
    .from('document_folders')
    .insert({ workspace_id: team.workspaceId, name: 'Board', owner_id: owner.userId })
    .select('id')
    .single()
    .throwOnError()
  const id = await add(editor, 'Minutes of the board.txt', 'The board buys a fourth kiln.', folder.id)
  const links = editor.client.storage.from('documents')
  // Even the author gets no signed link from the storage. One for 1e9 seconds, almost 32 years,
  // would outlast the access they lose below.
  expect((await links.createSignedUrl(`${team.workspaceId}/${id}`, 1e9)).error).not.toBeNull()
  const told = async ({ client }: Person) =>
    (await client.from('activity_log').select('id').eq('details->>name', 'Minutes of the board.txt')).data?.length
  expect(await told(team.people.viewer)).toBe(1)

  const to = { p_document_id: folder.id, p_principal_type: 'user', p_principal_id: editor.userId }
  // The author first gets a share of their own and the folder is closed afterwards, which leaves
  // them with `view` and nothing more.
  await owner.client.rpc('share_kb_document', { ...to, p_permission: 'view' })
  const { data: shares } = await owner.client
    .from('acl')
    .select('id')
    .match({ resource_id: folder.id, principal_type: 'workspace' })
  await owner.client.rpc('revoke_kb_document_share', { p_share_id: shares?.[0]?.id ?? '' })
  // The log follows the folder: the viewer no longer finds the entry, while the editor still does
  // through the share.
  expect([await told(team.people.viewer), await told(editor)]).toEqual([0, 1])
  // Who may only read there adds nothing, and an assistant tells customers nothing of it.
  const row = {
    workspace_id: team.workspaceId,
    entity_type: 'file',
    entity_id: crypto.randomUUID(),
    folder_id: folder.id,
  }
  // 42501 is the code of Postgres for a missing privilege. The insert fails although the editor
  // could add to the same folder before it was closed.
  expect((await editor.client.from('rag_indexed_documents').insert(row)).error?.code).toBe('42501')
  await ask(owner, 'PUT', { documentId: id, action: 'set-visibility', visibility: 'all' })
  const question = { workspace_id: team.workspaceId, question: 'Who buys a fourth kiln?' }
  const passages = async (for_everyone: boolean) =>
    (await callFunction(owner.client, 'knowledge-search', { ...question, for_everyone })).passages.length
  // The owner asks both times. The passage is there for them, but not with `for_everyone`,
  // although the visibility was set to `all` just before.
  expect([await passages(false), await passages(true)]).toEqual([1, 0])
})

it('counts what people were given, and not who wrote it', async () => {
  const { owner, editor } = team.people
  const id = await add(editor, 'Bonus.txt', 'Everybody gets a bowl.')
  await ask(owner, 'PUT', { documentId: id, action: 'sync-restriction', isRestricted: 'true' })
  const { data: share } = await owner.client
    .from('acl')
    .select('id')
    .match({ resource_id: id, principal_id: editor.userId })
    .single()
    .throwOnError()
  // The author has an entry in `acl` like anybody else. Lowered to `view`, it outweighs having
  // created the document, so both rights are gone in the list below.
  await owner.client.rpc('update_kb_document_share', { p_share_id: share.id, p_permission: 'view' })
  const { answer } = await ask(editor, 'GET', { documentId: id })
  expect(answer.documents[0]).toMatchObject({ can_edit: false, can_manage: false })
  const open = { documentId: id, action: 'sync-restriction', isRestricted: 'false' }
  // The author cannot lift the restriction either, which would be a way back to the lost rights.
  expect(await ask(editor, 'PUT', open)).toMatchObject({ status: 403 })

  // Nor does a change of the owner give more than that.
  const own = { workspace_id: team.workspaceId, owner_id: owner.userId }
  const folder = { ...own, id: crypto.randomUUID(), name: 'Bonuses' }
  const page = { ...own, id: crypto.randomUUID(), title: 'Bonuses', is_restricted: true }
  await owner.client.from('document_folders').insert(folder).throwOnError()
  await owner.client.from('pages').insert(page).throwOnError()
  const to = { p_principal_type: 'user', p_principal_id: editor.userId, p_permission: 'edit' }
  await owner.client.rpc('share_kb_document', { p_document_id: page.id, ...to })
  const taken = { owner_id: editor.userId }
  // The update itself goes through. What matters is the last check, where being named as owner
  // brings no right to share the folder.
  await editor.client.from('document_folders').update(taken).eq('id', folder.id).throwOnError()
  const change = { ...taken, is_restricted: false, title: 'Bonuses 2027' }
  const { data: changed } = await editor.client.from('pages').update(change).eq('id', page.id).select().single()
  // Of the three changes only the title arrives; `owner_id` and `is_restricted` come back as the
  // owner had set them. The update is not refused as a whole.
  expect(changed).toMatchObject({ ...page, title: 'Bonuses 2027' })
  const block = { workspace_id: team.workspaceId, block_type: 'text' }
  // Used twice with the same block, so the lowered right to the page is the only difference
  // between success and refusal.
  const write = async () => (await editor.client.from('blocks').insert({ ...block, page_id: page.id })).error?.code
  expect(await write()).toBe(undefined)
  await owner.client.rpc('share_kb_document', { p_document_id: page.id, ...to, p_permission: 'view' })
  expect(await write()).toBe('42501')
  // `to` asks for `edit`, which is more than the editor holds on the page by now, and the folder
  // was only taken over by name.
  const shares = [folder, page].map((one) => editor.client.rpc('share_kb_document', { p_document_id: one.id, ...to }))
  expect((await Promise.all(shares)).map(({ data }) => data)).toMatchObject([{ success: false }, { success: false }])
})

it('tells nobody who was shut out of what is deleted', async () => {
  const { owner, member } = team.people
  // Collects the names from deletion events in the order in which they arrive. The final check
  // depends on that order, so everything is deleted one by one.
  const heard: string[] = []
  const channel = member.client.channel(`workspace-hub-${team.workspaceId}`, { config: { private: true } })
  for (const table of ['rag_indexed_documents', 'document_folders'])
    channel.on('postgres_changes', { event: 'DELETE', schema: 'public', table }, ({ old }) =>
      heard.push(old.name ?? old.title),
    )
  // Events from before the subscription stands would be lost, so nothing is deleted until then.
  await new Promise<void>((resolve) => channel.subscribe((state) => state === 'SUBSCRIBED' && resolve()))
  const secret = await add(owner, 'Layoffs.txt', 'Nobody')
  await ask(owner, 'PUT', { documentId: secret, action: 'sync-restriction', isRestricted: 'true' })
  const newFolder = async (name: string, parent_folder_id?: string) => {
    const row = { workspace_id: team.workspaceId, name, owner_id: owner.userId, parent_folder_id }
    return (await owner.client.from('document_folders').insert(row).select('id').single().throwOnError()).data.id
  }
  const closed = await newFolder('Takeover')
  // Gets no restriction of its own. That its deletion stays unheard has to follow from the folder
  // around it.
  const inner = await newFolder('Offer of the buyer', closed)
  const to = { p_document_id: closed, p_principal_type: 'user', p_principal_id: owner.userId }
  // The owner receives an entry by name before that of the workspace is revoked, so the folder is
  // not left without anybody.
  await owner.client.rpc('share_kb_document', { ...to, p_permission: 'manage' })
  const { data: everyone } = await owner.client
    .from('acl')
    .select('id')
    .match({ resource_id: closed, principal_type: 'workspace' })
    .single()
    .throwOnError()
  await owner.client.rpc('revoke_kb_document_share', { p_share_id: everyone.id })
  // The counterpart that the member may hear about. Without it, silence could also mean that the
  // channel does not work.
  const open = await add(owner, 'Old menu.txt', 'Soup')
  for (const documentId of [secret, open]) await ask(owner, 'DELETE', { documentId })
  // The inner folder goes first, since one that is not empty cannot be deleted. The open folder
  // comes last and serves as a mark that the earlier events had their turn.
  for (const id of [inner, closed, await newFolder('Old menus')])
    await owner.client.from('document_folders').delete().eq('id', id).throwOnError()
  await expect.poll(() => heard.at(-1)).toBe('Old menus')
  // Compares the whole list, so a secret name that was heard on the way fails the test even though
  // the last one is right.
  expect(heard).toEqual(['Old menu.txt', 'Old menus'])
  await member.client.removeChannel(channel)
})
