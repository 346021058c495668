import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('shows colleagues the first view as it was published, without what is for others, and lets managers alone arrange it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const [manager, colleague] = [people.owner.client, people.editor.client]
  const [closed, open] = [crypto.randomUUID(), crypto.randomUUID()]
  const collections = [closed, open].map((id) => ({ id, workspace_id, name: id, is_published: true }))
  await manager.from('workspace_template_collections').insert(collections).throwOnError()
  const group = { workspace_id, collection_id: closed, group_id: crypto.randomUUID() }
  await manager.from('template_collection_visibility_groups').insert(group).throwOnError()

  const items = [closed, open].map((collection_id) => ({ collection_id, custom_title: `About ${collection_id}` }))
  const published_config = { featured_collections: { items } }
  const homes = (client: typeof manager) => client.from('studio_template_home_configs')
  const draft_config = { hero: { video_url: 'not yet' } }
  await homes(manager).upsert({ workspace_id, published_config }, { onConflict: 'workspace_id' }).throwOnError()
  await homes(manager).upsert({ workspace_id, draft_config }, { onConflict: 'workspace_id' }).throwOnError()
  const read = async (client: typeof manager) =>
    (await client.rpc('read_template_home', { p_workspace_id: workspace_id }).throwOnError()).data
  expect(await read(manager)).toEqual(published_config)
  expect(await read(colleague)).toEqual({ featured_collections: { items: items.slice(1) } })
  expect((await homes(colleague).select().throwOnError()).data).toEqual([])
  const refused = await homes(colleague).upsert({ workspace_id, published_config: {} }, { onConflict: 'workspace_id' })
  expect(refused.error?.code).toBe('42501')

  // Two who arrange it at once keep each other's parts, and publish them together.
  const arrange = (p_parts: Record<string, { enabled: boolean }>) =>
    manager.rpc('arrange_template_home', { p_workspace_id: workspace_id, p_parts, p_start: {} }).throwOnError()
  await Promise.all([arrange({ newest: { enabled: false } }), arrange({ most_used: { enabled: false } })])
  await manager.rpc('publish_template_home', { p_workspace_id: workspace_id, p_start: {} }).throwOnError()
  expect(await read(manager)).toEqual({ ...draft_config, newest: { enabled: false }, most_used: { enabled: false } })

  const files = (client: typeof manager) => client.storage.from('home-assets')
  const path = `${workspace_id}/templates/header-1.png`
  const picture = new Blob(['x'], { type: 'image/png' })
  expect((await files(colleague).upload(path, picture)).error).not.toBeNull()
  expect((await files(manager).upload(path, picture)).error).toBeNull()
  expect((await files(manager).upload(path, picture, { upsert: true })).error).not.toBeNull()
  expect((await files(colleague).upload(`${workspace_id}/chat-emojis/kiln.png`, picture)).error).toBeNull()
})

it('counts what a workspace has made of its templates', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const figures = async () =>
    (await client.rpc('template_home_figures', { p_workspace_id: workspace_id }).throwOnError()).data[0]
  const none = { projects_created: 0, templates_used: 0, total_templates: 0, draft_count: 0, most_used: null }
  expect(await figures()).toEqual(none)
  const id = crypto.randomUUID()
  const row = { workspace_id, scope: 'tenant', project_type: 'design' }
  const templates = [
    { ...row, id, name: 'Badge', status: 'published' },
    { ...row, id: crypto.randomUUID(), name: 'Sign', status: 'draft' },
  ]
  await client.from('design_templates').insert(templates).throwOnError()
  const designs = ['Fair', 'Shop'].map((name) => ({ workspace_id, name }))
  await client.from('workspace_design_projects').insert(designs).throwOnError()
  const events = [
    { workspace_id, action: 'project_created_from_template', template_id: id },
    { workspace_id, action: 'project_deleted', template_id: null },
  ]
  await client.from('studio_template_events').insert(events).throwOnError()
  expect(await figures()).toEqual({
    projects_created: 2,
    templates_used: 1,
    total_templates: 2,
    draft_count: 1,
    most_used: 'Badge',
  })
})
