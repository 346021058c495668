/*
 * Exercises the file library as its users meet it: personal folders, versions, search, comments,
 * tags, collections, the trash and the final removal of stored objects. Each test builds a
 * workspace of its own with newTeam, and addFile stores an object in the assets bucket before it
 * registers the row that names it. The same question is then often put through the clients of
 * different people, and the difference between their answers shows what the rules hide.
 */
import { expect, it } from 'vitest'
import { callFunction, newTeam, runJobs } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
type Person = Team['people']['owner']

/**
 * The key begins with the uploader's id, and the UUID keeps two uploads of the same name apart.
 * Without content the file holds its own name as text.
 */
async function store({ client, userId }: Person, name: string, content = name) {
  const key = `${userId}/${name}-${crypto.randomUUID()}.txt`
  const { error } = await client.storage.from('assets').upload(key, content)
  if (error) throw error
  return key
}

/**
 * The row comes after the upload because it has to name the key. The text stored is price-list,
 * ten characters, which agrees with size 10. Since more is spread last, it can replace name and
 * type as well as add tags or a checksum.
 */
async function addFile(person: Person, workspace_id: string, folder_id: string | null, more: object = {}) {
  const storageKey = await store(person, 'price-list')
  const file = {
    workspace_id,
    folder_id,
    name: 'Price list',
    type: 'other',
    size: 10,
    metadata: { storageKey },
    ...more,
  }
  const { asset } = await callFunction(person.client, 'dam-create-asset', file)
  return { id: String(asset.id), storageKey }
}

/**
 * Asks for a link valid for 60 seconds and reports whether it was granted; nothing is downloaded.
 * An error of whatever kind counts as not readable.
 */
const reads = async ({ client }: Person, key: string) =>
  (await client.storage.from('assets').createSignedUrl(key, 60)).error === null

it('keeps what lies in a personal folder from colleagues, however deep and however it is asked for', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const mine = { p_workspace_id: workspaceId, p_user_id: editor.userId }
  const { data: personal } = await editor.client.rpc('ensure_personal_folder', mine).throwOnError()
  const make = (name: string, parent_id: string | null) =>
    callFunction(editor.client, 'dam-folder-operations', {
      operation: 'create',
      workspace_id: workspaceId,
      name,
      parent_id,
    })
  // The request says nothing about is_personal, so the flag must come from the parent folder.
  const { folder } = await make('Drafts', personal)
  expect(folder.is_personal).toBe(true)
  const checksum = 'a'.repeat(64)
  const { id, storageKey } = await addFile(editor, workspaceId, folder.id, { checksum })
  const preview = `${workspaceId}/assets/${id}/small.webp`
  await editor.client.storage.from('assets').upload(preview, 'picture')

  // Asks for the one file by search, by duplicate check in two scopes, by its versions and by its
  // two stored objects. The editor's [1, [1, 0], 1, true, true] reads: one hit, one copy in the
  // personal scope and none in the workspace scope, one version, original and preview readable.
  const seenBy = async (person: Person) => {
    const { client } = person
    const asked = { p_workspace_id: workspaceId, p_search: 'price' }
    const { data: found } = await client.rpc('get_paginated_assets', asked).throwOnError()
    const copiesIn = async (p_scope: string) => {
      const copy = { p_workspace_id: workspaceId, p_checksum: checksum, p_size: 10, p_scope }
      return (await client.rpc('check_duplicate_asset_v2', copy).throwOnError()).data.length
    }
    const copies = [await copiesIn('personal'), await copiesIn('workspace')]
    const { data: versions } = await client.from('asset_versions').select('id').eq('asset_id', id).throwOnError()
    const files = [await reads(person, storageKey), await reads(person, preview)]
    return [found.length, copies, versions.length, ...files]
  }
  expect(await seenBy(editor)).toEqual([1, [1, 0], 1, true, true])
  expect(await seenBy(owner)).toEqual([0, [0, 0], 0, false, false])

  // Once it lies where all can look, it is everybody's.
  const moved = { operation: 'move', workspace_id: workspaceId, folder_id: folder.id, parent_id: null }
  expect((await callFunction(editor.client, 'dam-folder-operations', moved)).folder.is_personal).toBe(false)
  expect(await seenBy(owner)).toEqual([1, [0, 1], 1, true, true])
  // What colleagues have brought would be lost to them.
  const theirs = await addFile(owner, workspaceId, folder.id)
  const asDocument = { source_integration: 'doc_editor' }
  await editor.client.from('assets').update(asDocument).eq('id', theirs.id).throwOnError()
  const take = editor.client.from('assets').update({ folder_id: personal }).eq('id', theirs.id)
  expect((await take).error?.message).toContain('Only your own files')
  // The folder now holds a file of the owner, so moving it back as a whole is refused too, not
  // just moving that one file.
  const back = { ...moved, parent_id: personal }
  expect(await callFunction(editor.client, 'dam-folder-operations', back)).toHaveProperty('refused')
  const away = { ...moved, folder_id: personal, parent_id: folder.id }
  expect(await callFunction(editor.client, 'dam-folder-operations', away)).toHaveProperty('refused')
})

it('opens each version to whoever sees the file, whoever stored it, and no other file by its name', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const { id, storageKey } = await addFile(owner, workspaceId, null)
  const secret = await store(owner, 'salaries')
  const next = await store(editor, 'price-list')
  const replace = (key: string) =>
    editor.client
      .from('assets')
      .update({ metadata: { storageKey: key } })
      .eq('id', id)
      .throwOnError()
  await replace(next)
  await replace(secret)
  await replace(next)
  // The file has named four keys in turn: the original, next, secret and next again. The viewer
  // may open the first two, one stored by the owner and one by the editor, but not the salaries,
  // which the editor could name without having stored them.
  expect(await Promise.all([storageKey, next, secret].map((key) => reads(viewer, key)))).toEqual([true, true, false])
  const { data } = await viewer.client
    .from('asset_versions')
    .select('created_by')
    .eq('asset_id', id)
    .order('created_at')
  expect(data?.map((row) => row.created_by)).toEqual([owner.userId, editor.userId, editor.userId])
})

it('looks below the open folder once it searches, and keeps what is obsolete for administrators', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const make = async (name: string, parent_id?: string) => {
    const wanted = { operation: 'create', workspace_id: workspaceId, name, parent_id }
    return String((await callFunction(owner.client, 'dam-folder-operations', wanted)).folder.id)
  }
  const shoot = await make('Shoot')
  const cobalt = await make('Cobalt', shoot)
  // Blue stands only in the tag of this file and only in the name of the next, so a search that
  // finds both has looked at tags and at names.
  await addFile(owner, workspaceId, cobalt, { name: 'Cobalt bottle', type: 'image', tags: ['blue'] })
  const { id: old } = await addFile(owner, workspaceId, shoot, { name: 'Blue list' })
  const state = { operation: 'update_metadata', workspace_id: workspaceId, asset_id: old, state: 'obsolete' }
  await callFunction(owner.client, 'dam-asset-metadata', state)

  const names = async ({ client }: Person, more: object) => {
    const { data } = await client.rpc('get_paginated_assets', { p_workspace_id: workspaceId, ...more }).throwOnError()
    return data.map((file) => file.name)
  }
  // Without a search the list stops at the open folder, so the bottle one level deeper stays out.
  // The search for BLUE in capitals reaches it as well.
  expect(await names(owner, { p_folder_id: shoot })).toEqual(['Blue list'])
  expect(await names(owner, { p_folder_id: shoot, p_search: 'BLUE' })).toEqual(['Blue list', 'Cobalt bottle'])
  expect(await names(editor, { p_search: 'blue' })).toEqual(['Cobalt bottle'])
  expect(await names(owner, { p_criteria: { type: ['image'] } })).toEqual(['Cobalt bottle'])
  // In an SQL pattern a percent sign matches any text. Here it has to count as a plain character,
  // which neither file contains, or both would come back.
  expect(await names(owner, { p_search: '%' })).toEqual([])
})

it('tells those whom a comment names, if they may see the file', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor } = people
  const own = { p_workspace_id: workspaceId, p_user_id: owner.userId }
  const { data: personal } = await owner.client.rpc('ensure_personal_folder', own).throwOnError()
  const say = async (folder: string | null) => {
    const { id: asset_id } = await addFile(owner, workspaceId, folder)
    const content = `Look, @[Åse](${editor.userId}) and @[Me](${owner.userId})`
    const { comment } = await callFunction(owner.client, 'dam-comment-operations', {
      operation: 'create',
      asset_id,
      content,
    })
    return String(comment.id)
  }
  const open = await say(null)
  await say(personal)
  // Both comments name the editor, but the second is on a file in the owner's personal folder, so
  // one notification is expected. Its message keeps the names and drops the ids.
  const { data: news } = await editor.client.from('notifications').select('type, message')
  expect(news).toEqual([{ type: 'mention', message: 'Look, @Åse and @Me' }])
  const change = { operation: 'update', comment_id: open, content: 'Changed by somebody else' }
  expect(await callFunction(editor.client, 'dam-comment-operations', change)).toEqual({ refused: 404 })
})

it('rewords the news of a comment with it, and ends them with it', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const { id: asset_id } = await addFile(owner, workspaceId, null)
  const say = (wish: object) => callFunction(owner.client, 'dam-comment-operations', wish)
  const read = async () => {
    const news = [editor, viewer].map(({ client }) => client.from('notifications').select('message').throwOnError())
    return (await Promise.all(news)).map(({ data }) => data.map(({ message }) => message))
  }
  const both = `@[Ed](${editor.userId}) and @[Vi](${viewer.userId})`
  const { comment } = await say({ operation: 'create', asset_id, content: `Too dear, ${both}` })
  expect(await read()).toEqual([['Too dear, @Ed and @Vi'], ['Too dear, @Ed and @Vi']])
  const change = { operation: 'update', comment_id: comment.id, content: `Fine, @[Ed](${editor.userId})` }
  await say(change)
  expect(await read()).toEqual([['Fine, @Ed'], []])
  await say({ operation: 'delete', comment_id: comment.id })
  expect(await read()).toEqual([[], []])
})

it('adds a tag once in whatever case, takes others away, and leaves hidden files alone', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const own = { p_workspace_id: workspaceId, p_user_id: owner.userId }
  const { data: personal } = await owner.client.rpc('ensure_personal_folder', own).throwOnError()
  const { id: open } = await addFile(owner, workspaceId, null, { tags: ['Cobalt', 'old'] })
  const { id: hidden } = await addFile(owner, workspaceId, personal, { tags: ['old'] })
  const wanted = { operation: 'apply', workspace_id: workspaceId, asset_ids: [open, hidden] }
  // Worked through for the open file with Cobalt and old: cobalt is there already and keeps its
  // first spelling, Press and press come to one tag, and OLD removes old. That leaves Cobalt and
  // Press.
  const change = { ...wanted, add: ['cobalt', 'Press', 'press'], remove: ['OLD'] }
  expect(await callFunction(editor.client, 'dam-tag-operations', change)).toEqual({
    files: [{ id: open, tags: ['Cobalt', 'Press'] }],
  })
  const { tags } = await callFunction(editor.client, 'dam-tag-operations', {
    operation: 'list',
    workspace_id: workspaceId,
  })
  expect(tags).toEqual([
    { name: 'Cobalt', count: 1 },
    { name: 'Press', count: 1 },
  ])
})

it('counts in a collection what people find there', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const folder = { id: crypto.randomUUID(), workspace_id, name: 'Fair' }
  await client.from('folders').insert(folder).throwOnError()
  const [{ id: binned }, { id: below }, { id: there }] = [
    await addFile(people.owner, workspace_id, null),
    await addFile(people.owner, workspace_id, folder.id),
    await addFile(people.owner, workspace_id, null),
  ]
  const collection = { id: crypto.randomUUID(), workspace_id, name: 'Press' }
  await client.from('collections').insert(collection).throwOnError()
  const items = [binned, below, there].map((asset_id) => ({ workspace_id, collection_id: collection.id, asset_id }))
  await client.from('collection_items').insert(items).throwOnError()
  const count = async () =>
    (await client.from('collections').select('collection_items(count)').single().throwOnError()).data.collection_items
  expect(await count()).toEqual([{ count: 3 }])
  // Two of the three items drop out of the count, one by its own state and one by deleted_at of
  // its folder. They are not inserted again later, so the 3 after restoring shows that the items
  // were kept.
  await client.from('assets').update({ state: 'deleted' }).eq('id', binned).throwOnError()
  const deleted_at = new Date().toISOString()
  await client.from('folders').update({ deleted_at }).eq('id', folder.id).throwOnError()
  expect(await count()).toEqual([{ count: 1 }])
  for (const [p_kind, p_id] of [
    ['asset', binned],
    ['folder', folder.id],
  ] as const)
    await client.rpc('restore_trash_item', { p_kind, p_id }).throwOnError()
  expect(await count()).toEqual([{ count: 3 }])
})

it('finds no file of a folder that lies in the trash', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const folder = client.from('folders').insert({ workspace_id: workspaceId, name: 'Old' }).select('id').single()
  const { id } = (await folder.throwOnError()).data
  await addFile(people.owner, workspaceId, id)
  // Counts the one file by four routes: workspace search, the rows listed, the exact total sent
  // with them, and the dashboard figure. The total does not depend on limit(5).
  const count = async () => {
    const ask = { p_workspace_id: workspaceId, p_query: 'price list' }
    const { data: found } = await client.rpc('search_workspace', ask).throwOnError()
    const listed = client.rpc('files_outside_trash', { p_workspace_id: workspaceId }, { get: true, count: 'exact' })
    const { data: offered, count: sum } = await listed.select('name').eq('type', 'other').limit(5).throwOnError()
    const { data: stats } = await client.rpc('get_dam_dashboard_stats', { p_workspace_id: workspaceId }).throwOnError()
    return [found.length, offered.length, sum, stats[0]?.total_assets]
  }
  const put = (deleted_at: string | null) => client.from('folders').update({ deleted_at }).eq('id', id).throwOnError()
  const counts = [await count()]
  await put(new Date().toISOString())
  counts.push(await count())
  await put(null)
  // Each number is repeated for the four routes, so [1, 0, 1] becomes [1, 1, 1, 1], [0, 0, 0, 0]
  // and [1, 1, 1, 1].
  expect([...counts, await count()]).toEqual([1, 0, 1].map((files) => Array(4).fill(files)))
})

it('erases a file with what was stored for it, and never a file that it only names', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const { data: folder } = await owner.client
    .from('folders')
    .insert({ workspace_id: workspaceId, name: 'Old' })
    .select('id')
    .single()
    .throwOnError()
  const { id, storageKey } = await addFile(editor, workspaceId, folder.id)
  const secret = await store(owner, 'salaries')
  const assets = () => editor.client.from('assets')
  // The row now names the owner's salaries instead of the editor's own upload. Removal has to go
  // by what was stored for the file, not by this last name.
  await assets()
    .update({ metadata: { storageKey: secret } })
    .eq('id', id)
    .throwOnError()
  await assets().update({ state: 'draft' }).eq('id', id).throwOnError()
  await assets().update({ state: 'deleted' }).eq('id', id).throwOnError()
  const trash = async () => {
    const { data } = await editor.client.rpc('get_unified_trash', { p_workspace_id: workspaceId }).throwOnError()
    return data.map(({ entity_type, name, metadata }) => [entity_type, name, metadata])
  }
  expect(await trash()).toEqual([['asset', 'Price list', expect.objectContaining({ type: 'other' })]])

  await editor.client.from('folders').delete().eq('id', folder.id).throwOnError()
  expect(await trash()).toEqual([])
  // The stored objects go in a separate job, so reading them before it has run would prove
  // nothing.
  await runJobs('remove-files')
  expect([await reads(editor, storageKey), await reads(owner, secret)]).toEqual([false, true])
})
