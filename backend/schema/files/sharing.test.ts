/*
 * Checks who may see, share, download and search for files, from colleagues in different roles to
 * visitors who hold nothing but a link. A link takes the same path in many tests: a row in
 * share_links names a file or folder, link-address gives the secret for its id, and
 * open-share-link answers a visitor who sends that secret. Restrictions count at opening too, so
 * an existing link can stop giving what it gave before. Other tests follow them into groups,
 * approvals, collections, mails and the knowledge base, where runJobs has to run before results
 * are read.
 */
import { expect, it } from 'vitest'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { callFunction, newTeam, newVisitor, runJobs, sentTo } from '~/tools/testPeople'

type Team = Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
type Person = Team['people']['owner']

/**
 * Inserts the row directly, with the person as its user and the given restrictions. The word clay
 * is both the stored text and part of the name, and the searches below ask for it.
 */
async function addFile({ client, userId }: Person, workspace_id: string, folder_id: string | null, restrictions = {}) {
  const storageKey = `${userId}/clay-${crypto.randomUUID()}.txt`
  const { error } = await client.storage.from('assets').upload(storageKey, 'clay')
  if (error) throw error
  const row = {
    workspace_id,
    folder_id,
    user_id: userId,
    name: 'Clay contract',
    metadata: { storageKey },
    restrictions,
  }
  return (await client.from('assets').insert(row).select('id').single().throwOnError()).data.id
}

const addFolder = async ({ client, userId }: Person, workspace_id: string, name: string, more: object = {}) =>
  (
    await client
      .from('folders')
      .insert({ workspace_id, name, user_id: userId, ...more })
      .select('id')
      .single()
      .throwOnError()
  ).data.id

it('hides a folder for a group with all that lies in it, or comes into it later, from everybody else', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const newGroup = await owner.client
    .from('user_groups')
    .insert({ workspace_id: workspaceId, name: 'Sales' })
    .select('id')
    .single()
    .throwOnError()
  const group = newGroup.data.id
  const contracts = await addFolder(owner, workspaceId, 'Supplier contracts')
  const clay = await addFolder(owner, workspaceId, 'Clay', { parent_id: contracts })
  const file = await addFile(owner, workspaceId, clay)
  const limit = { visible_to_groups: [group] }
  // The limit is put on the outer folder alone, when one file already lies in the inner folder and
  // before the second comes, so both orders are covered.
  await owner.client.from('folders').update({ restrictions: limit }).eq('id', contracts).throwOnError()
  const later = await addFile(owner, workspaceId, clay)

  // Returns five lengths in a fixed order: folders, files by search, rows of counts per folder,
  // hits of the workspace search, and files asked for by id. The last shows whether knowing an id
  // is enough.
  const seen = async ({ client }: Person) => {
    const asked = { p_workspace_id: workspaceId }
    const [folders, files, counts, found, byAddress] = await Promise.all([
      client.rpc('get_accessible_folders', asked).throwOnError(),
      client.rpc('get_paginated_assets', { ...asked, p_search: 'clay' }).throwOnError(),
      client.rpc('get_folder_asset_counts', asked).throwOnError(),
      client.rpc('search_workspace', { ...asked, p_query: 'clay' }).throwOnError(),
      client.from('assets').select('id').in('id', [file, later]).throwOnError(),
    ])
    return [folders, files, counts, found, byAddress].map(({ data }) => data.length)
  }
  expect(await seen(viewer)).toEqual([0, 0, 0, 0, 0])
  // The owner has both folders and both files, before this test has added a member to the group.
  // The counts give 1 because both files lie in the same folder and share a row.
  expect(await seen(owner)).toEqual([2, 2, 1, 2, 2])
  const join = { p_group_ids: [group], p_user_ids: [viewer.userId], p_adds: true }
  await owner.client.rpc('change_group_members', join).throwOnError()
  expect(await seen(viewer)).toEqual([2, 2, 1, 2, 2])
  // The group is gone, and the folder is not for everybody by that.
  await owner.client.from('user_groups').delete().eq('id', group).throwOnError()
  expect(await seen(viewer)).toEqual([0, 0, 0, 0, 0])
  expect(await seen(editor)).toEqual([0, 0, 0, 0, 0])

  // The log still names what is erased, to those who knew of it.
  await owner.client.from('assets').delete().in('id', [file, later]).throwOnError()
  await owner.client.from('folders').delete().in('id', [contracts, clay]).throwOnError()
  const named = async ({ client }: Person) => {
    const { data } = await client.from('activity_log').select('details').eq('workspace_id', workspaceId).throwOnError()
    return new Set(
      data
        .map(({ details }) => jsonText(jsonObject(details).entity_name))
        .filter((name) => /clay|contracts/i.test(name)),
    )
  }
  expect(await named(owner)).toEqual(new Set(['Supplier contracts', 'Clay', 'Clay contract']))
  expect(await named(editor)).toEqual(new Set())
})

it('takes the rule of the file, else of the nearest folder, else what the workspace wants', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const outer = await addFolder(owner, workspaceId, 'Press', {
    restrictions: { share_rule: 'deny', download_rule: 'deny', print_rule: 'deny' },
  })
  const inner = await addFolder(owner, workspaceId, 'Autumn', {
    parent_id: outer,
    restrictions: { share_rule: 'allow' },
  })
  // Each answer reads download, share, print. The first file has no rule of its own: its download
  // takes deny from Press, the outer folder, and its share takes allow from Autumn, which is
  // nearer. The second sets download and print itself and still takes share from Autumn. The third
  // asks for approval through approved_only, except for share, which it allows. The last has
  // neither rule nor folder.
  const cases = [
    await addFile(owner, workspaceId, inner),
    await addFile(owner, workspaceId, inner, { download_rule: 'allow', print_rule: 'deny' }),
    await addFile(owner, workspaceId, null, { approved_only: true, share_rule: 'allow' }),
    await addFile(owner, workspaceId, null),
  ]
  // The rows are looked up by id to put them in the order of cases, so the test does not depend on
  // the order in which the function returns them.
  const rules = async () => {
    const { data } = await editor.client.rpc('get_asset_rules', { p_asset_ids: cases }).throwOnError()
    return cases.map((id) => {
      const { download, share, print } = data.find((row) => row.asset_id === id)!
      return [download, share, print].join(' ')
    })
  }
  const [asked, allowed] = ['require_approval', 'allow']
  expect(await rules()).toEqual([
    'deny allow allow',
    'allow allow deny',
    `${asked} allow ${asked}`,
    'allow allow allow',
  ])
  // This setting reaches the file without rule or folder: allow allow allow becomes
  // require_approval allow require_approval, so print follows the download setting and share does
  // not.
  const p_patch = { assets: { downloadApprovalRequired: true } }
  await owner.client.rpc('patch_workspace_settings', { p_workspace_id: workspaceId, p_patch }).throwOnError()
  expect((await rules()).at(-1)).toBe(`${asked} ${allowed} ${asked}`)
})

it('makes links only to what may be shared, and lets nobody approve their own wish', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  // Gives the error code of the insert, or undefined when the link was made. 42501 is the
  // PostgreSQL code for insufficient privilege.
  const link = async (asset_id: string) =>
    (await editor.client.from('share_links').insert({ workspace_id, asset_id })).error?.code
  expect(await link(await addFile(owner, workspace_id, null, { share_rule: 'deny' }))).toBe('42501')
  const file = await addFile(owner, workspace_id, null, { share_rule: 'require_approval' })
  // A file of one's own needs no approval, so nobody makes it theirs.
  await editor.client.from('assets').update({ user_id: editor.userId }).eq('id', file).throwOnError()
  expect(await link(file)).toBe('42501')
  // The editor names themselves as approver; the stored row comes back with the owner in their
  // place, and the editor's own attempt to approve is refused with 403.
  const wish = {
    workspace_id,
    entity_type: 'file_share',
    entity_id: file,
    approval_type: 'file_share',
    approver_ids: [editor.userId],
  }
  const { data: approval } = await editor.client
    .from('workflow_approvals')
    .insert(wish)
    .select()
    .single()
    .throwOnError()
  expect(approval.approver_ids).toEqual([owner.userId])
  const approve = { action: 'approve', approval_id: approval.id }
  expect(await callFunction(editor.client, 'workflow-approval-action', approve)).toEqual({ refused: 403 })
  await callFunction(owner.client, 'workflow-approval-action', approve)
  // Undefined means no error. The owner's approval is what opened the way, since the file's rule
  // is still the same as at the refusal.
  expect(await link(file)).toBeUndefined()
})

it('tells colleagues nothing about approvals of files that are closed to them', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const group = { workspace_id, name: 'Payroll' }
  const { data } = await owner.client.from('user_groups').insert(group).select('id').single().throwOnError()
  // Both files belong to the editor. The first is visible to the workspace and only needs approval
  // to be shared; the second is limited to a group to which this test adds nobody.
  const [open, closed] = [{ share_rule: 'require_approval' }, { visible_to_groups: [data.id] }]
  const files = [await addFile(editor, workspace_id, null, open), await addFile(editor, workspace_id, null, closed)]
  for (const entity_id of files) {
    const wish = { workspace_id, entity_type: 'file_share', entity_id, approval_type: 'file_share' }
    await editor.client.from('workflow_approvals').insert(wish).throwOnError()
  }
  const readable = async ({ client }: typeof owner) =>
    (await client.from('workflow_approvals').select('entity_id').throwOnError()).data.map((row) => row.entity_id)
  expect(await readable(viewer)).toEqual([files[0]])
  expect(await readable(owner)).toHaveLength(2)
  expect(await readable(editor)).toHaveLength(2)
})

it('gives a file to a visitor with the password, as often as the link says, and not once it is forbidden', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const asset_id = await addFile(owner, workspace_id, null)
  const other = await addFile(owner, workspace_id, null)
  const row = { workspace_id, asset_id, max_downloads: 1 }
  const { data } = await owner.client.from('share_links').insert(row).select('id').single().throwOnError()
  const kind = { kind: 'file', id: data.id }
  // The password given here is the one that open_link asks for below. The viewer, who did not make
  // the link, gets no address for it.
  const { secret } = await callFunction(owner.client, 'link-address', { ...kind, password: 'kiln' })
  expect(await callFunction(viewer.client, 'link-address', kind)).toEqual({ refused: 403 })

  const visitor = newVisitor()
  // A wrong password is answered with a code and not with an error, so throwOnError stays quiet.
  // The right one brings a grant, which ask sends along with the secret.
  const open = async (p_password?: string) =>
    (await visitor.rpc('open_link', { p_kind: 'file', p_address: secret, p_password }).throwOnError()).data as {
      code?: string
      grant?: string
    }
  expect((await open('clay')).code).toBe('wrong_password')
  const { grant } = await open('kiln')
  const ask = (more: object) => callFunction(visitor, 'open-share-link', { link: secret, grant, ...more })
  expect(await callFunction(visitor, 'open-share-link', { link: secret, action: 'view' })).toEqual({ refused: 401 })
  expect((await ask({ action: 'view' })).files).toMatchObject([{ id: asset_id, name: 'Clay contract' }])
  expect(await ask({ action: 'download', file_id: other })).toEqual({ refused: 404 })
  const taken = await ask({ action: 'download', file_id: asset_id })
  expect(await (await fetch(taken.url)).text()).toBe('clay')
  // The link allows one download and the request before used it, so the same request now gets 404.
  // Looking at the list of files did not count.
  expect(await ask({ action: 'download', file_id: asset_id })).toEqual({ refused: 404 })
  // The visitor made seven requests, and three lines are expected: one refusal, one view, one
  // download.
  const { data: visits } = await owner.client.from('share_link_access_log').select('action').order('created_at')
  expect(visits?.map(({ action }) => action)).toEqual(['refused', 'viewed', 'downloaded'])

  // Lifting the limit first makes sure that the refusal at the end comes from the new share rule
  // and not from the used-up download. The grant is still the old one, so the rule is checked
  // again on use.
  await owner.client.from('share_links').update({ max_downloads: null }).eq('id', data.id).throwOnError()
  expect(await ask({ action: 'view' })).toHaveProperty('files')
  await owner.client
    .from('assets')
    .update({ restrictions: { share_rule: 'deny' } })
    .eq('id', asset_id)
    .throwOnError()
  expect(await ask({ action: 'view' })).toEqual({ refused: 404 })
})

it('shows the files of a folder by its link, but none that its maker may not share', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const folder_id = await addFolder(owner, workspace_id, 'Press')
  const asked = { share_rule: 'require_approval' }
  // The link is the editor's. It shows the owner's unrestricted file and the editor's own one,
  // because one's own file needs no approval. The three added next stay out: a colleague's file
  // that needs approval, an own one that denies sharing, and one limited to a random group id.
  const shown = [await addFile(owner, workspace_id, folder_id), await addFile(editor, workspace_id, folder_id, asked)]
  await addFile(owner, workspace_id, folder_id, asked)
  await addFile(editor, workspace_id, folder_id, { share_rule: 'deny' })
  await addFile(owner, workspace_id, folder_id, { visible_to_groups: [crypto.randomUUID()] })
  const row = { workspace_id, folder_id }
  const { data } = await editor.client.from('share_links').insert(row).select('id').single().throwOnError()
  const { secret } = await callFunction(editor.client, 'link-address', { kind: 'file', id: data.id })
  const { files } = await callFunction(newVisitor(), 'open-share-link', { link: secret, action: 'view' })
  expect(files.map(({ id }: { id: string }) => id).sort()).toEqual(shown.sort())
  const { data: counts } = await editor.client.rpc('count_shared_files', { p_folder_id: folder_id })
  // Five files lie in the folder. The one limited to a group is not counted for the editor, so
  // total is 4, of which 2 are shown.
  expect(counts).toEqual({ shown: 2, total: 4, projects: 0 })
})

it('shows what lies below a folder by its link, but nothing that is for fewer people, nor by links from before', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  // Café holds Films, which holds Raw, and Café also holds Prices, which holds Old prices. Only
  // Prices carries a limit; Old prices lies under it without one of its own.
  const top = await addFolder(owner, workspace_id, 'Café')
  const films = await addFolder(owner, workspace_id, 'Films', { parent_id: top })
  const raw = await addFolder(owner, workspace_id, 'Raw', { parent_id: films })
  const limit = { visible_to_groups: [crypto.randomUUID()] }
  const closed = await addFolder(owner, workspace_id, 'Prices', { parent_id: top, restrictions: limit })
  const below = await addFolder(owner, workspace_id, 'Old prices', { parent_id: closed })
  const [logo, film, cut] = [
    await addFile(owner, workspace_id, top),
    await addFile(owner, workspace_id, films),
    await addFile(owner, workspace_id, raw),
  ]
  for (const folder of [closed, below]) await addFile(owner, workspace_id, folder)
  // Makes a new link on each call and then tries to widen it. The update raises no error, but the
  // link made with false still shows only the logo, so the value from the insert holds.
  const seenBy = async (more: object) => {
    const row = { workspace_id, folder_id: top, ...more }
    const { data } = await owner.client.from('share_links').insert(row).select('id').single().throwOnError()
    // Nobody opens more by a link than it was made for.
    await owner.client.from('share_links').update({ with_subfolders: true }).eq('id', data.id).throwOnError()
    const { secret } = await callFunction(owner.client, 'link-address', { kind: 'file', id: data.id })
    const { files } = await callFunction(newVisitor(), 'open-share-link', { link: secret, action: 'view' })
    return files.map(({ id, folder }: { id: string; folder: string | null }) => [id, folder])
  }
  // The second value is the name of the folder in which the file lies directly, or null for the
  // linked folder itself, so cut says Raw and not Films. The two files under Prices stay out,
  // although the owner, who added them, made the link.
  expect(await seenBy({})).toEqual([
    [logo, null],
    [film, 'Films'],
    [cut, 'Raw'],
  ])
  expect(await seenBy({ with_subfolders: false })).toEqual([[logo, null]])
  // A film has no file of its own, and is told of.
  await owner.client.from('video_projects').insert({ workspace_id, folder_id: films, name: 'Opening' }).throwOnError()
  expect(await seenBy({})).toHaveLength(3)
  const { data: counts } = await owner.client.rpc('count_shared_files', { p_folder_id: top })
  // Five files lie in the tree, two of them under Prices, so 3 of 5 are shown. The film is counted
  // under projects and not among the files.
  expect(counts).toEqual({ shown: 3, total: 5, projects: 1 })
})

it('lists the files of a folder by their names for whoever has its link', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  const folder_id = await addFolder(owner, workspace_id, 'Opening')
  // As plain text 10 Film would stand before 2 Badges, because 1 sorts before 2. The expected
  // order takes the leading numbers by value: 1, 2, 10.
  for (const name of ['2 Badges', '10 Film', '1 Poster']) {
    const id = await addFile(owner, workspace_id, folder_id)
    await owner.client.from('assets').update({ name }).eq('id', id).throwOnError()
  }
  const row = { workspace_id, folder_id }
  const { data } = await owner.client.from('share_links').insert(row).select('id').single().throwOnError()
  const { secret } = await callFunction(owner.client, 'link-address', { kind: 'file', id: data.id })
  const { files } = await callFunction(newVisitor(), 'open-share-link', { link: secret, action: 'view' })
  expect(files.map(({ name }: { name: string }) => name)).toEqual(['1 Poster', '2 Badges', '10 Film'])
})

it('plays the film of a link that allows one download, until the link is off', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  const asset_id = await addFile(owner, workspace_id, null)
  const { data: link } = await owner.client
    .from('share_links')
    .insert({ workspace_id, asset_id, max_downloads: 1 })
    .select('id')
    .single()
    .throwOnError()
  const { secret } = await callFunction(owner.client, 'link-address', { kind: 'file', id: link.id })
  const play = () => callFunction(newVisitor(), 'open-share-link', { link: secret, action: 'play', file_id: asset_id })
  // Other files are taken, which counts.
  expect(await play()).toEqual({ refused: 404 })
  const { data } = await owner.client.from('assets').select('metadata').eq('id', asset_id).single().throwOnError()
  // Only the type in the metadata changes; the stored bytes are still the text clay, so playing is
  // decided by mimeType. Spreading the old metadata keeps the storageKey, which the update would
  // otherwise wipe out.
  const metadata = { ...jsonObject(data.metadata), mimeType: 'video/mp4' }
  await owner.client.from('assets').update({ metadata }).eq('id', asset_id).throwOnError()
  await play()
  // This is the second play while max_downloads is 1, so playing is not counted as a download.
  const { url } = await play()
  expect((await fetch(url)).status).toBe(200)
  await owner.client.from('share_links').update({ is_active: false }).eq('id', link.id).throwOnError()
  // The very address that worked a moment ago now answers 400, so switching the link off also ends
  // an address already handed out.
  expect((await fetch(url)).status).toBe(400)
})

it('opens no file to those who only know its name, neither by a link nor through the knowledge base', async () => {
  const [theirs, own] = await Promise.all([newTeam('owner'), newTeam('owner')])
  const file = await addFile(theirs.people.owner, theirs.workspaceId, null)
  const named = theirs.people.owner.client.from('asset_versions').select('storage_key').eq('asset_id', file)
  const storageKey = (await named.single().throwOnError()).data.storage_key
  const { client } = own.people.owner
  // The insert is accepted in the stranger's own workspace; what follows asks whether it opens
  // anything. The exact key of the other team's object is given as storageKey and as previewKey,
  // so both are tried as a way in.
  const row = {
    workspace_id: own.workspaceId,
    name: 'A guess',
    metadata: { storageKey, previewKey: storageKey, mimeType: 'text/plain' },
  }
  const { data: asset } = await client.from('assets').insert(row).select('id').single().throwOnError()
  const link = { workspace_id: own.workspaceId, asset_id: asset.id }
  const { data } = await client.from('share_links').insert(link).select('id').single().throwOnError()
  const { secret } = await callFunction(client, 'link-address', { kind: 'file', id: data.id })
  const ask = (more: object) => callFunction(newVisitor(), 'open-share-link', { link: secret, ...more })
  expect((await ask({ action: 'view' })).files).toEqual([])
  expect(await ask({ action: 'download', file_id: asset.id })).toEqual({ refused: 404 })

  await callFunction(client, 'kb-ingest-folder', { assetIds: [asset.id] })
  await runJobs('read-document')
  const question = { p_workspace_id: own.workspaceId, p_question: 'clay' }
  // The row is called A guess, so clay could be found only if the text of the other team's file
  // had been read.
  expect((await client.rpc('search_knowledge', question).throwOnError()).data).toEqual([])
})

it('shows a collection to those it is for, and takes no personal files', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer', 'department_admin')
  const { owner, editor, viewer } = people
  const { data: group } = await owner.client
    .from('user_groups')
    .insert({ workspace_id, name: 'Press' })
    .select('id')
    .single()
    .throwOnError()
  const ask = ({ client }: Person, operation: string, more: object = {}) =>
    callFunction(client, 'dam-collection-operations', { operation, workspace_id, ...more })
  const { id: collection_id } = await ask(editor, 'create', { name: 'Autumn press', visibility: 'private' })
  const file = await addFile(editor, workspace_id, null)
  const own = { p_workspace_id: workspace_id, p_user_id: editor.userId }
  const { data: personal } = await editor.client.rpc('ensure_personal_folder', own).throwOnError()
  const secret = await addFile(editor, workspace_id, personal)
  expect(await ask(editor, 'add_items', { collection_id, asset_ids: [file] })).toEqual({ added: 1 })
  expect(await ask(editor, 'add_items', { collection_id, asset_ids: [secret] })).toHaveProperty('refused')

  const seen = async (person: Person) => (await ask(person, 'list')).collections.length
  const share = (shared_with_groups: string[]) =>
    ask(editor, 'update_visibility', { collection_id, visibility: 'shared', shared_with_groups })
  expect([await seen(editor), await seen(owner), await seen(viewer)]).toEqual([1, 0, 0])
  // Shared with Press, it reaches the owner but not the viewer, whom nobody added to the group.
  await share([group.id])
  expect([await seen(owner), await seen(viewer)]).toEqual([1, 0])
  // Shared with an empty list of groups means open to colleagues in general, not to nobody: the
  // viewer now sees it.
  await share([])
  expect(await seen(viewer)).toBe(1)
  // Who it is for is not for colleagues to say.
  const audience = people.department_admin.client.from('collection_visibility_groups')
  expect((await audience.insert({ workspace_id, collection_id, group_id: group.id })).error?.code).toBe('42501')
  expect(await ask(viewer, 'delete', { collection_id })).toEqual({ refused: 403 })
})

it('reads the files of a folder into the knowledge base, for those alone who may open it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const folder = await addFolder(owner, workspace_id, 'Contracts')
  const file = await addFile(owner, workspace_id, folder)
  // The stored metadata is laid over this object, so its storageKey takes effect beside
  // text/plain. Sending mimeType alone would replace the whole value and lose the key.
  const change = { metadata: { storageKey: '', mimeType: 'text/plain' } }
  const { data: stored } = await owner.client.from('assets').select('metadata').eq('id', file).single().throwOnError()
  Object.assign(change.metadata, stored.metadata)
  await owner.client.from('assets').update(change).eq('id', file).throwOnError()
  const { job } = await callFunction(owner.client, 'kb-ingest-folder', { folderId: folder })
  // The call before returns a job, and the reading is done by read-document. Without this line the
  // run could not be expected to be completed.
  await runJobs('read-document')
  const { data: run } = await owner.client
    .from('kb_ingest_jobs')
    .select('status, total, done')
    .eq('id', job.id)
    .single()
    .throwOnError()
  expect(run).toEqual({ status: 'completed', total: 1, done: 1 })

  // What customers may hear stays so, when the folder is read once more.
  const documents = () => owner.client.from('rag_indexed_documents')
  await documents()
    .update({ metadata: { visibility: 'all' } })
    .eq('entity_id', file)
    .throwOnError()
  await callFunction(owner.client, 'kb-ingest-folder', { folderId: folder })
  await runJobs('read-document')
  const { data: document } = await documents().select('metadata').eq('entity_id', file).single().throwOnError()
  expect(document.metadata).toMatchObject({ visibility: 'all' })

  const finds = async ({ client }: Person) =>
    (await client.rpc('search_knowledge', { p_workspace_id: workspace_id, p_question: 'clay' }).throwOnError()).data
      .length
  expect([await finds(owner), await finds(editor)]).toEqual([1, 1])
  // Asks the same question with p_is_for_everyone set. It finds the file while the document's
  // visibility is all and the file is active, and not while the file is obsolete.
  const customersFind = async () => {
    const asked = { p_workspace_id: workspace_id, p_question: 'clay', p_is_for_everyone: true }
    return (await owner.client.rpc('search_knowledge', asked).throwOnError()).data.length
  }
  const setState = (state: string) => owner.client.from('assets').update({ state }).eq('id', file).throwOnError()
  expect(await customersFind()).toBe(1)
  await setState('obsolete')
  expect(await customersFind()).toBe(0)
  await setState('active')
  // The limit comes after the file was read, and the editor's hits drop from 1 to 0 without
  // another run. Access is therefore judged at the time of the search.
  const restrictions = { visible_to_groups: [crypto.randomUUID()] }
  await owner.client.from('folders').update({ restrictions }).eq('id', folder).throwOnError()
  expect([await finds(owner), await finds(editor)]).toEqual([1, 0])
  // What lies in the trash answers nothing, and does so again once it is back.
  const inTrash = async (kind: 'asset' | 'folder') => {
    const found = await finds(owner)
    await owner.client
      .rpc('restore_trash_item', { p_kind: kind, p_id: kind === 'asset' ? file : folder })
      .throwOnError()
    return [found, await finds(owner)]
  }
  await setState('deleted')
  expect(await inTrash('asset')).toEqual([0, 1])
  await owner.client.from('folders').update({ deleted_at: new Date().toISOString() }).eq('id', folder).throwOnError()
  expect(await inTrash('folder')).toEqual([0, 1])
})

it('goes on with a run that could not read all files', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const folderId = await addFolder(people.owner, workspace_id, 'Contracts')
  // Nothing has been uploaded under this key yet, so the job cannot read the file. addFile stores
  // a different object, and the update below points the row away from it.
  const storageKey = `${people.owner.userId}/lost.txt`
  await addFile(people.owner, workspace_id, folderId)
  const metadata = { storageKey, mimeType: 'text/plain' }
  const files = client.from('assets').update({ metadata }).eq('folder_id', folderId)
  await files.throwOnError()
  const { job } = await callFunction(client, 'kb-ingest-folder', { folderId })
  const state = async () => {
    await runJobs('read-document')
    const run = client.from('kb_ingest_jobs').select('status, done, failed').eq('id', job.id)
    return (await run.single().throwOnError()).data
  }
  expect(await state()).toEqual({ status: 'failed', done: 0, failed: 1 })
  await client.storage.from('assets').upload(storageKey, 'clay')
  // Resume takes up the same run by its id. Its numbers are corrected and not added up: failed
  // goes from 1 to 0 once the object is there.
  await callFunction(client, 'kb-ingest-folder', { jobId: job.id, mode: 'resume' })
  expect(await state()).toEqual({ status: 'completed', done: 1, failed: 0 })
})

it('gives a file to an address outside once, by a mail with a link that ends with the share', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const file = await addFile(editor, workspaceId, null)
  const { data: made_of } = await editor.client.from('assets').select('metadata').eq('id', file).single().throwOnError()
  const metadata = { ...jsonObject(made_of.metadata), mimeType: 'image/png' }
  await editor.client.from('assets').update({ metadata }).eq('id', file).throwOnError()
  const address = `${crypto.randomUUID()}@nordhem.example`
  const share = ({ client }: Person, p_email: string, id = file) =>
    client.rpc('share_outside', { p_resource_type: 'asset', p_resource_id: id, p_email, p_message: 'For autumn' })
  const denied = await addFile(owner, workspaceId, null, { share_rule: 'deny' })
  // A viewer may not share outside, and deny holds even for the owner who added the file.
  expect((await share(viewer, address)).error?.code).toBe('42501')
  expect((await share(owner, address, denied)).error?.code).toBe('42501')
  expect((await share(editor, viewer.email)).error?.message).toContain('colleague')
  const closed = await addFile(owner, workspaceId, null, { visible_to_groups: [crypto.randomUUID()] })
  expect((await share(editor, address, closed)).error?.code).toBe('42501')
  expect((await share(owner, address, closed)).error).toBeNull()
  // The owner has added two files and shared one by now. The editor reads a single line, because
  // those about the closed file are kept from them.
  const lines = (await editor.client.from('audit_log').select('event_type').eq('actor_id', owner.userId).throwOnError())
    .data
  expect(lines.map(({ event_type }) => event_type)).toEqual(['file_created'])

  // Two requests at the same time, one in capitals, must end in one share with one link, kept
  // under the address in lower case.
  const made = await Promise.all([share(editor, address), share(editor, address.toUpperCase())])
  const [one, again] = made.map(({ data }) => data)
  expect(again).toMatchObject({ id: one?.id, share_link_id: one?.share_link_id, shared_with_email: address })
  const share_id = one?.id
  // The mail goes to whom the share names, by whoever made it.
  expect(await callFunction(owner.client, 'send-share-notification', { share_id })).toEqual({ refused: 404 })
  expect(await callFunction(editor.client, 'send-share-notification', { share_id })).toEqual({ success: true })
  const [mail, ...others] = await sentTo(address)
  expect(others).toEqual([])
  expect(mail?.subject).toBe('editor shared “Clay contract” with you')
  expect(mail?.text).toContain('For autumn')
  const link = mail?.link.href.split('/p/f/')[1]
  const open = () => callFunction(newVisitor(), 'open-share-link', { link, action: 'view' })
  const { files, pictures } = await open()
  expect(files).toMatchObject([{ id: file }])
  // The address in pictures stays the one from the first opening, so the later call tests whether
  // an address already given out ends with the share.
  const look = async () => (await fetch(pictures[file])).status
  expect(await look()).toBe(200)
  // No browser draws the layered file of a photo program.
  const layered = { ...metadata, mimeType: 'image/vnd.adobe.photoshop' }
  await editor.client.from('assets').update({ metadata: layered }).eq('id', file).throwOnError()
  expect((await open()).pictures).toEqual({ [file]: null })

  // A colleague who sends it once more writes in their own name, once, and does not become who shared it.
  expect((await share(owner, address)).data).toMatchObject({ id: share_id, shared_by: editor.userId })
  expect(await callFunction(editor.client, 'send-share-notification', { share_id })).toEqual({ refused: 404 })
  // Two sendings at once bring one mail from the owner. With the earlier one from the editor that
  // makes two, newest first.
  const told = [1, 2].map(() => callFunction(owner.client, 'send-share-notification', { share_id }))
  await Promise.all(told)
  expect((await sentTo(address)).map(({ subject }) => subject.split(' ')[0])).toEqual(['owner', 'editor'])

  await editor.client
    .from('external_shares')
    .delete()
    .eq('id', one?.id ?? '')
    .throwOnError()
  expect(await open()).toEqual({ refused: 404 })
  expect(await look()).toBe(400)
  // Switching a link off takes its share along.
  const next = (await share(editor, address)).data
  await editor.client
    .from('share_links')
    .update({ is_active: false })
    .eq('id', next?.share_link_id ?? '')
    .throwOnError()
  expect((await editor.client.from('external_shares').select('id').throwOnError()).data).toEqual([])
  // Each of the two ends stands in the log once.
  const logged = owner.client.from('audit_log').select('event_type').eq('actor_id', editor.userId)
  const ends = (await logged.like('event_type', '%revoked').order('created_at').throwOnError()).data
  // Deleting the share also ended its link, and switching the link off also removed its share, but
  // each act leaves one line, not two.
  expect(ends.map(({ event_type }) => event_type)).toEqual(['external_share_revoked', 'share_link_revoked'])
})

it('switches open links off in the step in which one with a password comes in their place', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const folder_id = await addFolder(people.owner, workspace_id, 'Press photos')
  const [open, locked] = [crypto.randomUUID(), crypto.randomUUID()]
  // The link that is to take over is made switched off. A single call to open_file_link turns it
  // on and the old one off, so others do not find both active, or neither, in between.
  const rows = [open, locked].map((id) => ({ id, workspace_id, folder_id, is_active: id === open }))
  await client.from('share_links').insert(rows).throwOnError()
  await client.rpc('open_file_link', { p_id: locked, p_instead_of: [open] }).throwOnError()
  const { data } = await client.from('share_links').select('id').eq('is_active', true).throwOnError()
  expect(data).toEqual([{ id: locked }])
})
