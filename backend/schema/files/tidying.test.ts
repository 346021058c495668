import { expect, it, vi } from 'vitest'
import { askProjects, backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newTeam<'owner'>>>['people']['owner']

const add = async ({ client }: Person, table: 'assets' | 'folders', row: object) =>
  (
    await client
      .from(table)
      .insert(row as never)
      .select('id')
      .single()
      .throwOnError()
  ).data.id
const restore = (person: Person, p_kind: string, p_id: string) =>
  person.client.rpc('restore_trash_item', { p_kind, p_id })
const trashOf = async ({ client }: Person, p_workspace_id: string, more: object = {}) => {
  const { data } = await client.rpc('get_unified_trash', { p_workspace_id, ...more }).throwOnError()
  return data.map(({ entity_type, name }) => `${entity_type} ${name}`).toSorted()
}

// The bins of all workspaces are emptied, also those that other tests fill meanwhile.
vi.setConfig({ testTimeout: 600_000 })

it('adds the tags of two approvals at once, and decides each suggestion once', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const folder = await add(owner, 'folders', { workspace_id, name: 'Fair' })
  const file = await add(owner, 'assets', { workspace_id, name: 'Wall.jpg', tags: ['fair'], folder_id: folder })
  const suggest = async (row: object) => {
    const made = { asset_id: file, workspace_id, suggestion_type: 'auto_tag', ...row }
    return (await owner.client.from('ai_suggestions').insert(made).select('id').single().throwOnError()).data.id
  }
  const approve = ({ client }: Person, p_suggestion_id: string, p_overrides = {}) =>
    client.rpc('approve_ai_suggestion', { p_suggestion_id, p_overrides })
  const [blue, wall] = [
    await suggest({ suggested_tags: ['Fair', 'blue'], details: { new_title: 'Blue', proposed_description: 'A wall' } }),
    await suggest({ suggested_tags: ['x'] }),
  ]
  expect((await approve(viewer, blue)).error).not.toBeNull()
  await Promise.all([approve(owner, blue), approve(editor, wall, { tags: ['wall'], title: 'Wall at the fair' })])
  const up = await suggest({ suggestion_type: 'folder_move', suggested_folder_id: folder })
  await approve(editor, up, { folderId: null }).throwOnError()
  const { data } = await owner.client
    .from('assets')
    .select('tags, title, description, folder_id')
    .eq('id', file)
    .single()
  expect(data?.tags?.toSorted()).toEqual(['blue', 'fair', 'wall'])
  expect(data).toMatchObject({ title: 'Wall at the fair', description: 'A wall', folder_id: null })
})

it('organizes a file at once without a provider, and says what it changed', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  await owner.client.from('workspace_tags').insert({ workspace_id: workspaceId, name: 'Cobalt' }).throwOnError()
  const assetId = await add(owner, 'assets', { workspace_id: workspaceId, name: 'Cobalt bottle.jpg' })
  const ask = (person: Person, action?: string) =>
    callFunction(person.client, 'ai-organize', { assetId, workspaceId, action })
  expect(await ask(viewer)).toEqual({ refused: 403 })
  // The second analysis takes the place of the first.
  expect([await ask(owner), await ask(owner)]).toEqual(Array(2).fill({ suggestionsCreated: 1, source: 'names' }))
  const { count } = await owner.client.from('ai_suggestions').select('*', { count: 'exact' }).eq('asset_id', assetId)
  expect(count).toBe(1)
  expect(await ask(owner, 'analyze_and_apply')).toEqual({
    applied: { tags: ['Cobalt'], title: null, folder: null },
    source: 'names',
  })
})

it('keeps what was deleted of all kinds, and brings back a file with its folder', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'viewer', 'billing_admin')
  const { owner, viewer } = people
  const deleted_at = new Date().toISOString()
  const folder = await add(owner, 'folders', { workspace_id, name: 'Fair' })
  const file = await add(owner, 'assets', { workspace_id, name: 'Wall.jpg', folder_id: folder })
  await owner.client.from('assets').update({ state: 'deleted' }).eq('id', file).throwOnError()
  const pageOfTrash = owner.client.from('workspace_nav_items').select('is_used').like('nav_item_id', '%/trash')
  expect((await pageOfTrash.throwOnError()).data).toEqual([{ is_used: true }])
  await owner.client.from('folders').update({ deleted_at }).eq('id', folder).throwOnError()
  const deal = { id: crypto.randomUUID(), workspace_id, name: 'Launch', deleted_at }
  await owner.client.from('hub_deals').insert(deal).throwOnError()
  const page = { id: crypto.randomUUID(), workspace_id, title: 'Cones', status: 'published' }
  await owner.client.from('pages').insert(page).throwOnError()
  await owner.client.rpc('delete_pages', { p_page_ids: [page.id] }).throwOnError()

  expect(await trashOf(owner, workspace_id)).toEqual(['asset Wall.jpg', 'deal Launch', 'folder Fair', 'page Cones'])
  expect(await trashOf(owner, workspace_id, { p_kind: 'deal' })).toEqual(['deal Launch'])
  expect((await restore(viewer, 'deal', deal.id)).error?.code).toBe('42501')
  for (const [kind, id] of [
    ['asset', file],
    ['deal', deal.id],
    ['page', page.id],
  ] as const)
    await restore(owner, kind, id).throwOnError()
  expect(await trashOf(owner, workspace_id)).toEqual([])
  expect((await restore(owner, 'asset', file)).error?.code).toBe('P0002')
})

it.each(['workspace_design_projects', 'workspace_document_projects'] as const)(
  'knows of one of the %s what its file was before it lay in the trash',
  async (table) => {
    const { workspaceId: workspace_id, people } = await newTeam('owner')
    const { client } = people.owner
    const project = { id: crypto.randomUUID(), workspace_id, name: 'Price list' }
    const folder_id = await add(people.owner, 'folders', { workspace_id, name: 'Prices' })
    await client
      .from(table)
      .insert({ ...project, folder_id })
      .throwOnError()
    const source_integration = table === 'workspace_design_projects' ? 'design_editor' : 'doc_editor'
    const mirror = { workspace_id, name: project.name, source_id: project.id, source_integration, folder_id }
    const once = { onConflict: 'workspace_id,source_integration,source_id', ignoreDuplicates: true }
    await client.from('assets').upsert(mirror, once).throwOnError()
    const file = () => client.from('assets')
    await file().update({ state: 'outdated' }).eq('source_id', project.id).throwOnError()
    const change = (action: string) =>
      callFunction(client, 'studio-project-lifecycle', { action, projectIds: [project.id] })
    const states = []
    for (const action of ['trash', 'restore']) {
      await change(action)
      states.push((await file().select('state').eq('source_id', project.id).single().throwOnError()).data.state)
    }
    expect(states).toEqual(['deleted', 'outdated'])
  },
)

it('erases after thirty days what no books need', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  const deleted_at = new Date(Date.now() - 31 * 24 * 3_600_000).toISOString()
  const [used, unused, late] = ['Havn', 'Nobody', 'Late'].map((name) => ({
    id: crypto.randomUUID(),
    workspace_id,
    name,
    deleted_at,
  }))
  const rows = [used!, unused!, { ...late!, deleted_at: new Date().toISOString() }]
  await backendItself().from('hub_companies').insert(rows).throwOnError()
  await owner.client.from('quotes').insert({ workspace_id, company_id: used!.id }).throwOnError()
  await runJobs('empty-trash', new Date(Date.now() + 24 * 3_600_000))
  expect(await trashOf(owner, workspace_id)).toEqual(['company Havn', 'company Late'])
  const erase = ({ id }: { id: string }) => owner.client.rpc('erase_trash_item', { p_kind: 'company', p_id: id })
  expect([(await erase(used!)).error?.code, (await erase(late!)).error]).toEqual(['23503', null])
})

it('keeps files that a design, a film or a website shows, and their folders', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  const deleted_at = new Date(Date.now() - 31 * 24 * 3_600_000).toISOString()
  const backend = backendItself()
  const folder = crypto.randomUUID()
  const file = (name: string, row: object) => ({
    workspace_id,
    name,
    state: 'active',
    deleted_at: null,
    folder_id: null,
    metadata: { storageKey: `${workspace_id}/${name}` },
    ...row,
  })
  await backend.from('folders').insert({ id: folder, workspace_id, name: 'Fair', deleted_at }).throwOnError()
  const gone = { state: 'deleted', deleted_at }
  const names = ['vase.jpg', 'jar.jpg', 'kiln.webm', 'our logo.png']
  const rows = [...names.map((name) => file(name, gone)), file('wall.jpg', { folder_id: folder })]
  await backend.from('assets').insert(rows).throwOnError()
  const elements = ['vase.jpg', 'wall.jpg'].map((name) => {
    return { id: name, type: 'image', imageStorageKey: `${workspace_id}/${name}` }
  })
  const page = { id: 'p1', name: 'Front', width: 800, height: 800, elements }
  await askProjects(owner, 'POST', { id: crypto.randomUUID(), name: 'Poster', workspace_id, pages: [page] })
  const clips = [{ id: 'c1', storageKey: `${workspace_id}/kiln.webm` }]
  const film = { id: crypto.randomUUID(), workspace_id, name: 'Kiln', project_data: { tracks: [{ clips }] } }
  await backend.from('video_projects').insert(film).throwOnError()
  const html = `<img src="https://zorvex.example/storage/v1/object/public/brand-assets/${workspace_id}/our%20logo.png?v=2">`
  await backend
    .from('workspace_website_projects')
    .insert({ workspace_id, name: 'Shop', content: { html } })
    .throwOnError()
  await runJobs('empty-trash', new Date(Date.now() + 24 * 3_600_000))
  const kept = ['asset kiln.webm', 'asset our logo.png', 'asset vase.jpg', 'folder Fair']
  expect(await trashOf(owner, workspace_id)).toEqual(kept)
})

it('neither shows nor erases what somebody else keeps from a person', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const group = { id: crypto.randomUUID(), workspace_id, name: 'Board' }
  await owner.client.from('user_groups').insert(group).throwOnError()
  const year = await add(editor, 'folders', { workspace_id, name: '2026' })
  const restrictions = { visible_to_groups: [group.id] }
  const board = await add(owner, 'folders', { workspace_id, name: 'Board', parent_id: year, restrictions })
  const minutes = await add(owner, 'assets', { workspace_id, name: 'Minutes.pdf', folder_id: board })
  const logo = await add(owner, 'assets', { workspace_id, name: 'Old logo.svg', state: 'obsolete' })
  await owner.client.from('assets').update({ state: 'deleted' }).eq('id', logo).throwOnError()
  await editor.client.from('folders').update({ deleted_at: new Date().toISOString() }).eq('id', year).throwOnError()
  expect(await trashOf(editor, workspace_id)).toEqual(['folder 2026'])
  const erase = ({ client }: Person, p_id: string) => client.rpc('erase_trash_item', { p_kind: 'folder', p_id })
  expect((await erase(editor, year)).error?.code).toBe('42501')
  expect((await owner.client.from('assets').select('id').eq('id', minutes)).data).toHaveLength(1)
  await erase(owner, year).throwOnError()

  await owner.client.from('hub_deals').insert({ workspace_id, name: 'Secret deal', stage: 'lead' }).throwOnError()
  await owner.client.from('hub_deals').update({ stage: 'proposal' }).match({ workspace_id }).throwOnError()
  const toldOf = async ({ client }: Person) =>
    (await client.from('activity_log').select('id').match({ workspace_id, action: 'deal_stage_changed' })).data?.length
  const rights = { module_permissions: { crm: 'none' } }
  expect([await toldOf(owner), await toldOf(editor)]).toEqual([1, 1])
  await backendItself()
    .from('memberships')
    .update(rights)
    .match({ workspace_id, user_id: editor.userId })
    .throwOnError()
  expect(await toldOf(editor)).toBe(0)
})
