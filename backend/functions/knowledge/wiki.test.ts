/*
 * Tries the rules of the wiki on a running backend: writing blocks, drafts, sharing, folders, the
 * trash, search, mentions and what the AI may draw on. The tests share one team but make their own
 * pages and folders in it, and a second team supplies a person from outside. Blocks are written
 * through `write_blocks` with the version that the writer knows, then read back through the client
 * of a certain person, whose rights decide which rows come. The text of pages, new mentions and
 * renamed links are brought up to date by jobs, so a test has to run those before it looks.
 */
import { beforeAll, expect, it } from 'vitest'
import { callFunction, newPerson, newTeam, runJobs } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
/**
 * Its owner has the highest role, but in another workspace, which must count for nothing in this
 * one.
 */
let stranger: Awaited<ReturnType<typeof newTeam<'owner'>>>
beforeAll(async () => {
  ;[team, stranger] = await Promise.all([newTeam('owner', 'editor', 'viewer'), newTeam('owner')])
})
type Person = Pick<(typeof team.people)['owner'], 'client'>
/**
 * `version` is the one that the writer last saw, or null for a block that is new. `after` names
 * the block just above, and null means the first place.
 */
type Change = {
  id: string
  gone?: boolean
  after?: string | null
  text?: string
  version?: number | null
  more?: object
}

/**
 * A block that goes needs no more than its id and version. For the others `more` is spread last,
 * so it can replace the content, the parent or what else is set before it.
 */
const block = ({ id, gone, after = null, text = '', version = null, more }: Change) =>
  gone
    ? { id, gone, version }
    : { id, after, parent_block_id: null, block_type: 'paragraph', content: { text }, version, ...more }

/**
 * A refusal is returned as its code and not thrown, so that tests can compare it. Without a given
 * `writer` two calls count as two writers, which matters where a version is out of date.
 */
async function write({ client }: Person, page: string, changes: Change[], writer: string = crypto.randomUUID()) {
  const { data, error } = await client.rpc('write_blocks', {
    p_page_id: page,
    p_changes: changes.map(block),
    p_writer: writer,
  })
  return error ? { refused: error.code } : (data as { saved: { version: number }[]; newer: { content: object }[] })
}

/**
 * Published unless `row` says otherwise, since viewers do not see drafts.
 */
async function newPage({ client }: Person, row: object = {}): Promise<string> {
  const { data } = await client
    .from('pages')
    .insert({ workspace_id: team.workspaceId, title: 'Kiln diary', status: 'published', ...row })
    .select('id')
    .single()
    .throwOnError()
  return data.id
}

async function textsOf({ client }: Person, page: string) {
  const { data } = await client.from('blocks').select('content').eq('page_id', page).order('sort_order').throwOnError()
  return data.map(({ content }) => (content as { text: string }).text)
}

/**
 * The tests take out as many ids as they ask for, so the `= ''` beside the names is there for the
 * type checker and never takes effect.
 */
const ids = (count: number): string[] => Array.from({ length: count }, () => crypto.randomUUID())

it('keeps the order of blocks, whoever puts one between two others', async () => {
  const { owner, editor } = team.people
  const page = await newPage(owner)
  const [a = '', b = '', c = '', d = '', e = '', f = ''] = ids(6)
  await write(owner, page, [
    { id: a, text: 'a' },
    { id: b, after: a, text: 'b' },
    { id: c, after: b, text: 'c' },
  ])
  // Both write at once, each behind another block, so the result must be the same whichever comes
  // first.
  await Promise.all([
    write(owner, page, [{ id: d, after: a, text: 'd' }]),
    write(editor, page, [{ id: e, after: b, text: 'e' }]),
  ])
  expect(await textsOf(owner, page)).toEqual(['a', 'd', 'b', 'e', 'c'])
  // The one that it follows is gone by now.
  await write(owner, page, [
    { id: b, gone: true, version: 1 },
    { id: f, after: b, text: 'f' },
    { id: c, after: null, text: 'c', version: 1, more: { is_moved: true } },
  ])
  // From a, d, b, e, c the block b goes. f names b as the one above it and comes last, not into
  // the old place of b between d and e. c then moves to the front, as its `after` is null, which
  // gives c, a, d, e, f.
  expect(await textsOf(owner, page)).toEqual(['c', 'a', 'd', 'e', 'f'])
})

it('writes over no newer text of a colleague, and takes the same change twice', async () => {
  const { owner, editor } = team.people
  const page = await newPage(owner)
  const [id = '', writer = ''] = ids(2)
  await write(owner, page, [{ id, text: 'Fire' }], writer)
  // This makes the block version 2. The owner's next write still names version 1, so it is not
  // stored, and `newer` hands back the text that stands there now.
  await write(editor, page, [{ id, text: 'Fire slowly', version: 1 }])
  const late = await write(owner, page, [{ id, text: 'Fire it', version: 1 }], writer)
  expect(late).toMatchObject({ newer: [{ content: { text: 'Fire slowly' }, version: 2 }] })
  // Removing a block is held to the same rule: nobody deletes a text that they have not seen.
  expect(await write(owner, page, [{ id, gone: true, version: 1 }], writer)).toMatchObject({ newer: [{ id }] })
  expect(await textsOf(owner, page)).toEqual(['Fire slowly'])
  // The answer to the first try was lost on the way.
  const again = async (text: string) => write(owner, page, [{ id, text, version: 2 }], writer)
  // Both tries name version 2, and the first moves the block past it. The second is still taken,
  // since the change in between came from the same `writer`. The late write above had the same
  // `writer` too, but there the change in between was the editor's.
  expect([await again('Fire it slowly'), await again('Fire it slowly, twice')]).toMatchObject([
    { newer: [] },
    { newer: [] },
  ])
  expect(await textsOf(owner, page)).toEqual(['Fire it slowly, twice'])
})

it('stores all changes of one request or none', async () => {
  const { owner } = team.people
  const page = await newPage(owner)
  const [a = '', b = ''] = ids(2)
  const answer = await write(owner, page, [
    { id: a, text: 'a' },
    { id: b, text: 'b', more: { indent_level: 'x' } },
  ])
  // 22P02 is the Postgres code for text that cannot be read as the type it should have, here `x`
  // as an indent level. Block a was in order, and still nothing of it is stored.
  expect([answer, await textsOf(owner, page)]).toEqual([{ refused: '22P02' }, []])
})

it('shows drafts to those who write, and lets nobody else change a page', async () => {
  const { owner, editor, viewer } = team.people
  const other = stranger.people.owner
  const [draft, page] = [await newPage(owner, { status: 'draft' }), await newPage(owner)]
  const sees = async (person: Person, pageId: string) =>
    (await callFunction(person.client, 'check-page-access', { pageId })).exists
  // The order is owner, editor, viewer and the person from outside.
  expect(await Promise.all([owner, editor, viewer, other].map((one) => sees(one, draft)))).toEqual([
    true,
    true,
    false,
    false,
  ])
  expect(await Promise.all([viewer, other].map((one) => sees(one, page)))).toEqual([true, false])
  const change = [{ id: crypto.randomUUID(), text: 'x' }]
  expect(await write(viewer, page, change)).toEqual({ refused: '42501' })
  // Only the refusal counts here; which code a person from outside gets is left open.
  expect(await write(other, page, change)).toHaveProperty('refused')
  const remove = async ({ client }: Person) => (await client.rpc('delete_pages', { p_page_ids: [page] })).error?.code
  // An editor may write on the page but not delete it, as it is the owner's.
  expect([await remove(viewer), await remove(editor), await remove(other)]).toEqual(['42501', '42501', '42501'])
  // Deleting the row directly gives no error. The rights leave no row for the statement to act on,
  // so an empty list comes back.
  const { data } = await editor.client.from('pages').delete().eq('id', page).select('id')
  // The owner deletes last, for the attempts before need a page that is still there. No code means
  // that it worked.
  expect([data, await remove(owner)]).toEqual([[], undefined])
})

it('copies a page with its nesting and with who may open it', async () => {
  const { owner, editor, viewer } = team.people
  const page = await newPage(owner, { title: 'Salaries', is_restricted: true, owner_id: owner.userId })
  const to = { p_principal_type: 'user', p_principal_id: viewer.userId, p_permission: 'view' }
  // The viewer is let in by name and the editor is not, so the copy can later show whether it took
  // over both the restriction and the share.
  await owner.client.rpc('share_kb_document', { p_document_id: page, ...to }).throwOnError()
  const [above = '', below = ''] = ids(2)
  await write(owner, page, [
    { id: above, text: 'Throwers' },
    { id: below, text: 'Seniors', more: { parent_block_id: above } },
  ])
  const { data: copy } = await owner.client.rpc('duplicate_page', { p_page_id: page }).throwOnError()
  expect(copy).toMatchObject({ title: 'Salaries (Copy)', status: 'draft', is_restricted: true, owner_id: owner.userId })
  const { data: blocks } = await owner.client
    .from('blocks')
    .select('id, parent_block_id, content')
    .eq('page_id', copy.id)
  // The parent is looked up within the copy. A child that still pointed to the block of the first
  // page would not be found, and its content would be undefined.
  const parent = blocks?.find((one) => one.parent_block_id === null)
  expect(blocks?.find((one) => one.parent_block_id === parent?.id)?.content).toEqual({ text: 'Seniors' })
  // While the copy is a draft the viewer could not see it for that reason alone, so it is
  // published before the share is tried.
  await owner.client.from('pages').update({ status: 'published' }).eq('id', copy.id).throwOnError()
  const seen = async ({ client }: Person) => (await client.from('pages').select('id').eq('id', copy.id)).data?.length
  expect([await seen(viewer), await seen(editor)]).toEqual([1, 0])
  // P0002 means that no data was found: the editor is not told that there is a page they may not
  // open.
  expect((await editor.client.rpc('duplicate_page', { p_page_id: page })).error?.code).toBe('P0002')
})

it('puts a folder away with all that lies in it, and brings it back', async () => {
  const { owner, editor } = team.people
  const folder = async (name: string, parent_id?: string) =>
    (
      await owner.client
        .from('knowledge_folders')
        .insert({ workspace_id: team.workspaceId, name, parent_id })
        .select('id')
        .single()
        .throwOnError()
    ).data.id
  const kilns = await folder('Kilns')
  const old = await folder('Old kilns', kilns)
  const page = await newPage(owner, { folder_id: old, title: 'Kiln 1' })
  // The subpage is given a parent but no folder, and must still go and come back with the folder
  // of its parent.
  const subpage = await newPage(owner, { parent_id: page, title: 'Its door' })
  const live = async () =>
    (await owner.client.from('pages').select('id').in('id', [page, subpage]).is('deleted_at', null)).data?.length
  const away = (person: Person) => person.client.rpc('delete_knowledge_folder', { p_folder_id: kilns })
  expect((await away(editor)).error?.code).toBe('42501')
  // The two pages are `Kiln 1`, which lies one folder further down, and its subpage.
  expect((await away(owner)).data).toMatchObject({ folder_name: 'Kilns', page_count: 2 })
  expect(await live()).toBe(0)
  // The job for deleted folders runs in between, and must leave a folder that was deleted just now
  // fit to be restored.
  await runJobs('end-deleted-folders')
  await owner.client.rpc('restore_knowledge_folder', { p_folder_id: kilns }).throwOnError()
  expect(await live()).toBe(2)
  // What lay below a deleted page moves up.
  await owner.client.rpc('delete_pages', { p_page_ids: [page] }).throwOnError()
  const { data } = await owner.client.from('pages').select('parent_id, folder_id').eq('id', subpage).single()
  // The deleted page had no parent, so its subpage now has none either, and stays in the folder
  // where both lay.
  expect(data).toEqual({ parent_id: null, folder_id: old })
})

it('opens to nobody else what comes back without the folder that was for some people', async () => {
  const { owner, editor } = team.people
  const newFolder = async (name: string, parent_id?: string) => {
    const row = { workspace_id: team.workspaceId, name, parent_id }
    return (await owner.client.from('knowledge_folders').insert(row).select('id').single().throwOnError()).data.id
  }
  const board = await newFolder('Board')
  const minutes = await newFolder('Minutes', board)
  // One page lies in the restricted folder itself and the other in a folder below it, so that both
  // ways back are tried.
  const [alone, within] = [await newPage(owner, { folder_id: board }), await newPage(owner, { folder_id: minutes })]
  await owner.client.rpc('restrict_kb_document', { p_document_id: board, p_is_restricted: true }).throwOnError()
  // This page is deleted before its folder is, and so on its own. It also has to be restored on
  // its own.
  await owner.client.rpc('delete_pages', { p_page_ids: [alone] }).throwOnError()
  await owner.client.rpc('delete_knowledge_folder', { p_folder_id: board }).throwOnError()
  await owner.client.rpc('restore_page', { p_id: alone }).throwOnError()
  // Only the inner folder is restored. `Board`, which held the restriction, stays deleted.
  await owner.client.rpc('restore_knowledge_folder', { p_folder_id: minutes }).throwOnError()
  const seen = async ({ client }: Person) =>
    (await client.from('pages').select('id').in('id', [alone, within]).is('deleted_at', null)).data?.length
  // The editor sees neither page, though the folder that closed them is not back. Without this,
  // deleting and restoring would be a way to open pages to everybody.
  expect([await seen(owner), await seen(editor)]).toEqual([2, 0])
})

it('limits a folder, with all that lies in it, to certain people', async () => {
  const { owner, editor, viewer } = team.people
  const newFolder = async (name: string, parent_id?: string) => {
    const row = { workspace_id: team.workspaceId, name, parent_id }
    return (await owner.client.from('knowledge_folders').insert(row).select('id').single().throwOnError()).data.id
  }
  const board = await newFolder('Board')
  const minutes = await newFolder('Minutes', board)
  const page = await newPage(owner, { folder_id: minutes, title: 'Majolica takeover' })
  // Search can only find the page once this job has read it, so it runs before the first count.
  await runJobs('read-document')
  // Counts what a person gets in five ways, in this order: the page, its two folders, hits of the
  // search, entries in the index, and passages for a question. A right that held in only some of
  // them would show as a list such as 0, 0, 1, 0, 0.
  const finds = async ({ client }: Person, for_everyone = false) => {
    const asked = { workspace_id: team.workspaceId, question: 'majolica', for_everyone }
    const search = { p_workspace_id: team.workspaceId, p_query: 'majolica' }
    const lists = await Promise.all([
      client.from('pages').select('id').eq('id', page),
      client.from('knowledge_folders').select('id').in('id', [board, minutes]),
      client.rpc('search_workspace', search),
      client.from('rag_indexed_documents').select('id').eq('entity_id', page),
    ])
    const { passages } = await callFunction(client, 'knowledge-search', asked)
    return [...lists.map(({ data }) => data?.length), passages.length]
  }
  const all = [1, 2, 1, 1, 1]
  expect(await finds(editor)).toEqual(all)
  const restrict = async ({ client }: Person, p_is_restricted: boolean) =>
    (await client.rpc('restrict_kb_document', { p_document_id: board, p_is_restricted }).throwOnError()).data
  // The refusal comes as `success: false` in the data and not as an error, so throwOnError does
  // not catch it.
  expect(await restrict(editor, true)).toMatchObject({ success: false })
  expect(await restrict(owner, true)).toMatchObject({ success: true })
  expect(await Promise.all([finds(editor), finds(owner)])).toEqual([[0, 0, 0, 0, 0], all])
  // With `for_everyone` even the owner gets no passage, as the answer may hold only what is open
  // to everybody. The other four counts do not depend on it, so just the last one is looked at.
  expect((await finds(owner, true)).at(-1)).toBe(0)
  const move = editor.client.from('pages').insert({ workspace_id: team.workspaceId, title: 'Mine', folder_id: minutes })
  // The page would go into `Minutes`, which has no restriction of its own; the one on `Board`
  // above it is enough to refuse the editor.
  expect((await move).error?.code).toBe('42501')

  // Whoever is named reads it, or writes there whatever their role gives them elsewhere.
  const to = { p_document_id: board, p_principal_type: 'user', p_principal_id: viewer.userId }
  const change = [{ id: crypto.randomUUID(), text: 'x' }]
  await owner.client.rpc('share_kb_document', { ...to, p_permission: 'view' }).throwOnError()
  // Sharing the outer folder opens the inner one and its page as well, but `view` gives no right
  // to write.
  expect([await finds(viewer), await write(viewer, page, change)]).toEqual([all, { refused: '42501' }])
  await owner.client.rpc('share_kb_document', { ...to, p_permission: 'edit' }).throwOnError()
  // The same change that was refused a moment ago is now stored, though the person is still a
  // viewer in the workspace.
  expect(await write(viewer, page, change)).toMatchObject({ saved: [{}] })
  await restrict(owner, false)
  expect(await finds(editor)).toEqual(all)
})

it('knows which pages lead to a page, and finds pages by their text and by a new name', async () => {
  const { owner, viewer } = team.people
  const [target, page] = [await newPage(owner, { title: 'Sieves' }), await newPage(owner, { title: 'Mixing' })]
  const [id = '', below = '', last = ''] = ids(3)
  // The mark covers `Sieves`, from 4 up to but not including 10, and its `link` is what makes this
  // page lead to the other.
  const content = { text: 'See Sieves, of brass', marks: [{ from: 4, to: 10, kind: 'page', link: target }] }
  await write(owner, page, [
    { id, more: { content } },
    { id: last, after: id, text: 'Then rest' },
    { id: below, text: 'Twice', more: { parent_block_id: id } },
  ])
  const links = async () =>
    (await viewer.client.from('page_backlinks').select('source_page_id').eq('target_page_id', target)).data
  // No job has run since the write, so the link is known as soon as the block is stored.
  expect(await links()).toEqual([{ source_page_id: page }])

  await runJobs('index-page', new Date(Date.now() + 6000))
  await runJobs('read-document')
  const { data: read } = await viewer.client.from('pages').select('plain_text').eq('id', page).single()
  // A nested block follows its parent directly. `Twice` was written last but lies below the first
  // block, and so comes before `Then rest`.
  expect(read?.plain_text).toBe('See Sieves, of brass\n\nTwice\n\nThen rest')
  const find = async (p_query: string) => {
    const { data } = await viewer.client.rpc('search_workspace', { p_workspace_id: team.workspaceId, p_query })
    return data?.map(({ name }) => name)
  }
  expect([await find('of brass'), await find('mixing')]).toEqual([['Mixing'], ['Mixing']])
  await owner.client.from('pages').update({ title: 'Blending' }).eq('id', page).throwOnError()
  const { data: documents } = await viewer.client.from('rag_indexed_documents').select('title').eq('entity_id', page)
  // No job runs between the new title and this check, so both the search and the index have to
  // take the title over at once.
  expect([await find('blending'), documents]).toEqual([['Blending'], [{ title: 'Blending' }]])

  // The new content has no marks, and the link to the other page goes with them.
  await write(owner, page, [{ id, version: 1, text: 'Nothing' }])
  expect(await links()).toEqual([])
  await owner.client.from('pages').update({ status: 'archived' }).eq('id', page).throwOnError()
  const { count } = await owner.client
    .from('rag_indexed_documents')
    .select('id', { count: 'exact' })
    .eq('entity_id', page)
  // An archived page leaves the index at once, again without a job.
  expect(count).toBe(0)
})

it('tells people once that a page names them, as soon as they can read it', async () => {
  const { owner, editor, viewer } = team.people
  const page = await newPage(owner, { title: 'Firing days', status: 'draft' })
  // Three pages that the viewer cannot read, for three reasons: a draft, a page restricted by
  // itself, and a page in a restricted folder.
  const secret = await newPage(owner, { title: 'Salaries', is_restricted: true, owner_id: owner.userId })
  const folder = owner.client.from('knowledge_folders').insert({ workspace_id: team.workspaceId, name: 'Offers' })
  const { id: folder_id } = (await folder.select('id').single().throwOnError()).data
  const inside = await newPage(owner, { title: 'Takeover', folder_id })
  await owner.client.rpc('restrict_kb_document', { p_document_id: folder_id, p_is_restricted: true }).throwOnError()
  const [id = '', later = '', other = '', closed = ''] = ids(4)
  // The mark covers `Bo` in `Ask Bo`, from 4 up to 6. The person is known by the `link`, so the
  // name in the text need not be theirs.
  const naming = ({ userId }: { userId: string }) => ({
    content: { text: 'Ask Bo', marks: [{ from: 4, to: 6, kind: 'person', link: userId }] },
  })
  // Runs the waiting jobs first, as they are what sends the news. The name in front of `mentioned`
  // is cut off, so the lists compare without the names of test people.
  const heard = async ({ client }: Person) => {
    await runJobs('index-page', new Date(Date.now() + 6000))
    const { data } = await client.from('notifications').select('title, link').eq('type', 'mention').throwOnError()
    return data.map(({ title, link }) => [title.replace(/^.* mentioned/, 'mentioned'), link])
  }
  await write(owner, page, [{ id, more: naming(viewer) }])
  await write(owner, secret, [{ id: other, more: naming(viewer) }])
  await write(owner, inside, [{ id: closed, more: naming(viewer) }])
  expect(await heard(viewer)).toEqual([])
  // Whoever else changes the page meanwhile has mentioned nobody.
  await editor.client.from('pages').update({ status: 'published' }).eq('id', page).throwOnError()
  const news = [['mentioned you in “Firing days”', `/knowledge/${page}`]]
  expect(await heard(viewer)).toEqual(news)
  await write(editor, page, [
    { id, gone: true, version: 1 },
    { id: later, more: naming(viewer) },
  ])
  // The block is gone and a new one names the viewer again, yet the list still has one entry: a
  // page tells a person once, not once for a block.
  expect(await heard(viewer)).toEqual(news)
})

it('calls a renamed page by its new name where others mention it, unless it is for certain people', async () => {
  const { owner } = team.people
  const [target, page] = [await newPage(owner, { title: 'Sieve' }), await newPage(owner, { title: 'Mixing glaze' })]
  const [id = ''] = ids(1)
  // Positions count UTF-16 units, of which the jar takes two. With `Sieve`, 5 long, `twice` is at
  // 13 to 18; with `Brass sieves`, 12 long, it is at 20 to 25.
  const see = (name: string) => ({
    text: `See ${name} 🏺 twice`,
    marks: [
      { from: 4, to: 4 + name.length, kind: 'page', link: target },
      { from: 8 + name.length, to: 13 + name.length, kind: 'bold' },
    ],
  })
  await write(owner, page, [{ id, more: { content: see('Sieve') } }])
  const rename = async (row: object) => {
    await owner.client.from('pages').update(row).eq('id', target).throwOnError()
    await runJobs('rename-mentions', new Date(Date.now() + 6000))
    return (await owner.client.from('blocks').select('content').eq('id', id).single().throwOnError()).data.content
  }
  // The new name is 7 units longer, so the bold mark behind it has to move by 7 as well, or it
  // would cover the wrong letters.
  expect(await rename({ title: 'Brass sieves' })).toEqual(see('Brass sieves'))
  await owner.client.rpc('restrict_kb_document', { p_document_id: target, p_is_restricted: true }).throwOnError()
  // The mention keeps the last name from before the restriction. The page that holds it is open to
  // more people than its target, and the new title would tell them what they may not read.
  expect(await rename({ title: 'Who is laid off' })).toEqual(see('Brass sieves'))
})

it('answers from the chosen folders alone, and from none that is kept out of AI', async () => {
  const { owner } = team.people
  const { workspaceId: workspace_id } = team
  const rows = [{ name: 'Care' }, { name: 'Prices' }, { name: 'Recipes', exclude_from_ai: true }]
  // Promise.all keeps the order of `rows`, so `folders[0]` is `Care` and `folders[2]` is
  // `Recipes`, whichever was made first.
  const folders = await Promise.all(
    rows.map(async (row) => {
      const made = owner.client.from('knowledge_folders').insert({ workspace_id, ...row })
      const { id } = (await made.select('id').single().throwOnError()).data
      await newPage(owner, { title: `Celadon ${row.name}`, folder_id: id })
      return id
    }),
  )
  await runJobs('read-document')
  // The titles are sorted because the order of passages is not what is tested.
  const titles = async (folder_ids?: string[]) => {
    const asked = { workspace_id, question: 'celadon', for_everyone: true, folder_ids }
    const { passages } = await callFunction(owner.client, 'knowledge-search', asked)
    return passages.map(({ title }: { title: string }) => title).toSorted()
  }
  expect(await titles()).toEqual(['Celadon Care', 'Celadon Prices'])
  // Asking for `Recipes` by its id does not bring it in: `exclude_from_ai` outweighs the choice.
  expect(await titles([folders[0]!, folders[2]!])).toEqual(['Celadon Care'])

  // The editor of documents asks through the AI, which tells the pages with their folders.
  const asAI = async (client: typeof owner.client) => {
    const messages = [
      {
        role: 'system',
        content: `Retrieve up to 5 chunks, filtered to these knowledge folders: ${folders.join(', ')}.`,
      },
      { role: 'user', content: 'celadon' },
    ]
    const headers = { 'x-omnar-tenant-id': workspace_id }
    const body = { _action: 'chat', model: 'rag-knowledge-base', messages }
    const { data } = await client.functions.invoke('ai-proxy', { headers, body })
    return data && JSON.parse(data.choices[0].message.content).chunks
  }
  // toMatchObject wants arrays of equal length, so a third chunk, from `Recipes`, would fail here
  // even though its id is in the message.
  expect(await asAI(owner.client)).toMatchObject([
    { folderName: expect.any(String), pageTitle: expect.stringMatching(/^Celadon (Care|Prices)$/) },
    { folderName: expect.any(String) },
  ])
  // A new person outside the team gets nothing, though they name the workspace and its folders
  // correctly.
  expect(await asAI((await newPerson()).client)).toBeNull()
})
