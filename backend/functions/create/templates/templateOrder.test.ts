import { beforeEach, expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'

let team: Awaited<ReturnType<typeof newTeam<'owner' | 'editor' | 'viewer'>>>
let labels: string

const day = 24 * 3600_000
const add = async (rows: object[]) => {
  const common = { workspace_id: team.workspaceId, scope: 'tenant', project_type: 'design', status: 'published' }
  const ids = rows.map(() => crypto.randomUUID())
  const all = rows.map((row, at) => ({ ...common, id: ids[at], name: `Template ${at}`, category: 'Labels', ...row }))
  await team.people.owner.client.from('design_templates').insert(all).throwOnError()
  return ids
}

beforeEach(async () => {
  team = await newTeam('owner', 'editor', 'viewer')
  labels = crypto.randomUUID()
  await team.people.owner.client
    .from('workspace_template_collections')
    .insert({ id: labels, workspace_id: team.workspaceId, name: 'Labels' })
    .throwOnError()
})

it('lets those keep the templates in order who were given that task, and nobody else', async () => {
  const { owner, editor } = team.people
  const addCategory = (name: string) =>
    editor.client.from('workspace_template_categories').insert({ workspace_id: team.workspaceId, name })
  expect((await addCategory('Print')).error?.code).toBe('42501')
  const [id] = await add([{}])
  const move = () => editor.client.rpc('arrange_templates', { p_changes: [{ id, category: null }] })
  expect((await move()).error?.code).toBe('42501')
  expect((await editor.client.from('design_templates').update({ status: 'draft' }).eq('id', id!)).error?.code).toBe(
    '42501',
  )
  const asOther = editor.client.from('design_templates').update({ project_type: 'website' }).eq('id', id!)
  expect((await asOther).error?.code).toBe('42501')
  const { data } = await owner.client
    .from('memberships')
    .select('id')
    .eq('workspace_id', team.workspaceId)
    .eq('user_id', editor.userId)
    .single()
    .throwOnError()
  const give = { p_membership_id: data.id, p_given: true }
  expect((await editor.client.rpc('set_template_manager', give)).error).not.toBeNull()
  await owner.client.rpc('set_template_manager', give).throwOnError()
  expect((await addCategory('Print')).error).toBeNull()
  expect((await move()).data).toEqual([{ id, category: 'Labels' }])
})
it('shows a collection to its groups alone, and only in its season, on every way to its templates', async () => {
  const { owner, editor } = team.people
  const [id = ''] = await add([{ name: 'Price list' }])
  const group = crypto.randomUUID()
  await owner.client
    .from('user_groups')
    .insert({ id: group, workspace_id: team.workspaceId, name: 'Sales' })
    .throwOnError()
  const save = (changes: object, groups?: string[]) =>
    owner.client
      .rpc('save_template_collection', {
        p_id: labels,
        p_workspace_id: team.workspaceId,
        p_changes: { ...changes },
        p_group_ids: groups,
      })
      .throwOnError()
  // It was opened in the editor once, so there is a design of this id as well.
  await backendItself()
    .from('workspace_design_projects')
    .insert({ id, workspace_id: team.workspaceId, name: 'Price list', book_type: 'template' })
    .throwOnError()
  const seenBy = async ({ client }: typeof owner, more = {}) => {
    const found = await Promise.all([
      client.rpc('browse_templates', { p_workspace_id: team.workspaceId, p_category: 'own', ...more }).throwOnError(),
      client.from('design_templates').select('id').eq('id', id).throwOnError(),
      client.from('workspace_design_projects').select('id').eq('id', id).throwOnError(),
      client.from('workspace_template_collections').select('id').eq('id', labels).throwOnError(),
    ])
    return found.map(({ data }) => data.length)
  }
  const shelvesOf = async ({ client }: typeof owner) => {
    const { data } = await client.rpc('template_shelves', { p_workspace_id: team.workspaceId }).throwOnError()
    return data.filter(({ is_own }) => is_own).map(({ name, path, templates }) => [name, path.join('/'), templates])
  }
  expect(await seenBy(editor)).toEqual([1, 1, 1, 1])
  expect(await shelvesOf(editor)).toEqual([['Labels', 'labels', 1]])
  await save({}, [group])
  expect(await seenBy(editor)).toEqual([0, 0, 0, 0])
  expect(await shelvesOf(editor)).toEqual([])
  expect((await editor.client.rpc('template_collections_away', { p_groups: [] }).throwOnError()).data).toEqual([])
  expect(await seenBy(owner)).toEqual([1, 1, 1, 1])
  expect((await seenBy(owner, { p_groups: [] }))[0]).toBe(0)
  expect((await seenBy(owner, { p_groups: [group] }))[0]).toBe(1)
  await owner.client
    .from('user_group_members')
    .insert({ workspace_id: team.workspaceId, group_id: group, user_id: editor.userId })
    .throwOnError()
  expect(await seenBy(editor)).toEqual([1, 1, 1, 1])
  // Closed it stays, also after the group is gone, and nothing comes free with the collection.
  await owner.client.from('user_groups').delete().eq('id', group).throwOnError()
  expect(await seenBy(editor)).toEqual([0, 0, 0, 0])
  expect((await owner.client.from('workspace_template_collections').delete().eq('id', labels)).error?.code).toBe(
    '23514',
  )
  await save({ visible_from: new Date(Date.now() + day).toISOString() }, [])
  expect(await seenBy(editor)).toEqual([0, 0, 0, 0])
  // Who keeps it in order works on it before, but sees in the gallery what all see.
  expect(await seenBy(owner)).toEqual([0, 1, 1, 1])
  expect((await seenBy(owner, { p_drafts: true }))[0]).toBe(1)
  await save({ visible_from: new Date(Date.now() - day).toISOString() })
  expect(await seenBy(editor)).toEqual([1, 1, 1, 1])
})

it('tags many templates at once, by which visitors narrow the collection', async () => {
  const { client } = team.people.owner
  const [first = '', second = '', third = ''] = await add([{ tags: ['autumn'] }, { tags: ['Old'] }, {}])
  const [season, language, autumn, winter, norsk] = Array.from({ length: 5 }, () => crypto.randomUUID())
  const p_facets = [
    { id: season, name: 'Season', values: [autumn, winter].map((id, at) => ({ id, label: ['Autumn', 'Winter'][at] })) },
    { id: language, name: 'Language', values: [{ id: norsk, label: 'Norsk' }] },
  ]
  await client.rpc('save_template_facets', { p_collection_id: labels, p_facets }).throwOnError()
  const found = async (...p_values: (string | undefined)[]) => {
    const wish = { p_workspace_id: team.workspaceId, p_category: 'Labels', p_values: p_values.map(String) }
    return (await client.rpc('browse_templates', wish).throwOnError()).data.map(({ id }) => id).toSorted()
  }
  const all = (...ids: string[]) => ids.toSorted()
  expect(await found(autumn)).toEqual([first])
  const tag = (p_ids: string[], p_tags: string[], p_mode?: string) =>
    client.rpc('set_template_facets', { p_ids, p_tags, p_mode, p_collection_id: labels })
  expect((await tag([first, second], ['Autumn', 'norsk'])).data).toHaveLength(2)
  expect(await found(autumn, norsk)).toEqual(all(first, second))
  await tag([second, third], ['Winter'], 'replace')
  expect(await found(norsk)).toEqual([first])
  expect(await found(autumn, winter)).toEqual(all(first, second, third))
  // A tag that is no value leaves the values as they are, and one template that is missing leaves everything.
  await tag([third], ['Plain'], 'replace')
  expect(await found(winter)).toEqual(all(second, third))
  expect((await tag([first, crypto.randomUUID()], ['Winter'])).error?.code).toBe('42501')
  expect(await found(winter)).toEqual(all(second, third))
  // Tagged by itself it is found, too; a tag that is taken back leaves nothing.
  await client
    .from('design_templates')
    .update({ tags: ['winter'] })
    .eq('id', first)
    .throwOnError()
  expect(await found(winter)).toEqual(all(first, second, third))
  const arrange = async (p_changes: Json) => (await client.rpc('arrange_templates', { p_changes }).throwOnError()).data
  const former = await arrange([{ id: first, tags: ['norsk', 'Autumn'] }])
  expect(await found(autumn)).toEqual([first])
  await arrange(former)
  expect(await found(autumn)).toEqual([])
  expect(await found(winter)).toEqual(all(first, second, third))
})

it('finds templates of chosen collections alone, and none where the workspace has none of its own', async () => {
  const { owner } = team.people
  const [label, loose] = await add([{}, { category: null }])
  const found = async (more: object) => {
    const wish = { p_workspace_id: team.workspaceId, p_category: 'own', ...more }
    return (await owner.client.rpc('browse_templates', wish).throwOnError()).data.map(({ id }) => id).toSorted()
  }
  const both = [label, loose].toSorted()
  expect(await found({ p_places: [labels] })).toEqual([label])
  // Collections that are not here narrow nothing.
  expect(await found({ p_places: [crypto.randomUUID()] })).toEqual(both)
  const override = { p_key: 'branded-templates', p_workspace_id: team.workspaceId, p_enabled: false }
  await backendItself().rpc('set_flag_override', override).throwOnError()
  expect(await found({})).toEqual([])
  expect(await found({ p_drafts: true })).toEqual(both)
})

it('refuses categories within each other and second names, and keeps the address of a page free', async () => {
  const { client } = team.people.owner
  const workspace_id = team.workspaceId
  const categories = client.from('workspace_template_categories')
  const make = async (name: string, parent_id?: string) =>
    (await categories.insert({ workspace_id, name, parent_id }).select('id, slug').single().throwOnError()).data
  const print = await make('Manage')
  expect(print.slug).toBe('manage-2')
  const below = await make('Små kort & mer', print.id)
  expect(below.slug).toBe('sma-kort-mer')
  expect((await categories.update({ parent_id: below.id }).eq('id', print.id)).error?.code).toBe('23514')
  const second = client.from('workspace_template_collections').insert({ workspace_id, name: 'labels ' })
  expect((await second).error?.code).toBe('23514')
  const addCards = () => client.from('workspace_template_collections').insert({ workspace_id, name: 'Cards' })
  const both = await Promise.all([addCards(), addCards()])
  expect(both.filter(({ error }) => error?.code === '23514')).toHaveLength(1)
})

it('answers other modules with what the caller may see, and finds nothing in the bin', async () => {
  const { owner, viewer } = team.people
  const [label = ''] = await add([{ name: 'Honey label', tags: ['jar'] }])
  const [loose = ''] = await add([{ name: 'Kiln sign', category: null }])
  const ask = async (person: typeof owner, name: string, query: string) => {
    const headers = { authorization: `Bearer ${person.session.access_token}` }
    const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}?${query}`, { headers })
    return answer.json()
  }
  const inWorkspace = `workspace_id=${team.workspaceId}`
  expect(await ask(owner, 'collections-api', `${inWorkspace}&search=lab`)).toMatchObject([
    { id: labels, slug: 'labels' },
  ])
  expect(await ask(viewer, 'collections-api', inWorkspace)).toEqual([])
  expect(await ask(owner, 'templates-api', `${inWorkspace}&category=${labels}`)).toMatchObject({
    results: [{ id: label }],
  })
  expect(await ask(owner, 'collection-items-api', `collection_id=${labels}`)).toMatchObject([{ template_id: label }])
  const item = { collection_id: labels, template_id: loose }
  expect(await callFunction(owner.client, 'collection-items-api', item)).toMatchObject(item)
  expect(await callFunction(owner.client, 'collection-items-api', item)).toEqual({ refused: 409 })

  const search = (type: string, query: string) =>
    callFunction(owner.client, 'search-api', { type, query, workspace_id: team.workspaceId })
  expect(await search('templates', ' JAR ')).toMatchObject({ total: 1, results: [{ id: label, name: 'Honey label' }] })
  const rows = ['Kiln plan', 'Kiln poster'].map((name) => ({
    id: crypto.randomUUID(),
    workspace_id: team.workspaceId,
    name,
  }))
  await owner.client.from('workspace_design_projects').insert(rows).throwOnError()
  await owner.client
    .from('workspace_design_projects')
    .update({ trashed_at: new Date().toISOString() })
    .eq('id', rows[1]!.id)
    .throwOnError()
  expect(await search('projects', 'kiln')).toMatchObject({ total: 1, results: [{ id: rows[0]!.id }] })
})

it('publishes several templates at once, and copies them into a collection of another workspace', async () => {
  const { owner } = team.people
  const pages = [{ id: 'p', name: 'Front', width: 600, height: 400, elements: [{ id: 'cup', type: 'circle' }] }]
  const ids = await add([1, 2].map(() => ({ status: 'draft', pages })))
  expect(await callFunction(owner.client, 'save-template', { ids, publish: true })).not.toHaveProperty('refused')
  const published = owner.client.from('design_templates').select('id').in('id', ids).eq('status', 'published')
  expect((await published.throwOnError()).data).toHaveLength(2)

  const [other, collection_id, copy] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  const backend = backendItself()
  await backend.from('workspaces').insert({ id: other, name: 'Other kiln' }).throwOnError()
  await backend
    .from('workspace_template_collections')
    .insert({ id: collection_id, workspace_id: other, name: 'Signs' })
    .throwOnError()
  const [draft] = await add([{ status: 'draft', pages }])
  const copies = [copy, crypto.randomUUID()].map((id, at) => ({ id, from: [ids[0], draft][at] }))
  const wish = { copies, workspace_id: other, collection_id }
  expect(await callFunction(owner.client, 'copy-templates', wish)).toEqual({ refused: 403 })
  await backend.from('memberships').insert({ workspace_id: other, user_id: owner.userId, role: 'owner' }).throwOnError()
  expect(await callFunction(owner.client, 'copy-templates', wish)).toEqual({ copied: 2 })
  // Sent again it leaves what was done with a copy meanwhile.
  await owner.client.from('design_templates').update({ name: 'Edited' }).eq('id', copies[1]!.id).throwOnError()
  expect(await callFunction(owner.client, 'copy-templates', wish)).toEqual({ copied: 2 })
  const made = owner.client.from('design_templates').select('id, name, category, status').eq('workspace_id', other)
  expect((await made.order('status').throwOnError()).data).toEqual([
    { id: copies[1]!.id, name: 'Edited', category: 'Signs', status: 'draft' },
    expect.objectContaining({ id: copy, category: 'Signs', status: 'published' }),
  ])
  // Nobody writes over a template of others under the name of a copy.
  const onto = { ...wish, copies: [{ id: ids[1], from: ids[0] }] }
  expect(await callFunction(owner.client, 'copy-templates', onto)).toEqual({ refused: 409 })
})
