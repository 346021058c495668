import { expect, it } from 'vitest'
import { callFunction, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

const { workspaceId, people } = await newTeam('owner', 'viewer')
const stranger = await newTeam('owner')
const { client, userId } = people.owner
const visitor = newVisitor()

async function newFile(name: string, more: object = {}) {
  const row = { workspace_id: workspaceId, user_id: userId, name, type: 'image', ...more }
  return (await client.from('assets').insert(row).select('id').single().throwOnError()).data.id
}

const block = (block_type: string, content: object) => ({ id: crypto.randomUUID(), block_type, content })
const zone = (zone_type: string, ...blocks: ReturnType<typeof block>[]) => ({
  id: crypto.randomUUID(),
  zone_type,
  sections: blocks.map((one) => ({ id: crypto.randomUUID(), title: 'Section', blocks: [one] })),
})

async function newPortal(slug: string, zones: object[], more: object = {}) {
  const id = crypto.randomUUID()
  const values = { name: 'Press kit', slug, portal_type: 'brand', audience_mode: 'public', ...more }
  const wish = { p_workspace_id: workspaceId, p_id: id, p_values: values, p_zones: zones as never }
  await client.rpc('create_portal', wish).throwOnError()
  return id
}

const publish = (id: string, by = client, isOn = true) =>
  callFunction(by, 'publish-portal', { portal_id: id, publish: isOn })
const view = (link: string, by = visitor, more: object = {}) =>
  callFunction(by, 'read-public-portal', { link, action: 'view', ...more })
const slugOf = (name: string) => `${name}-${crypto.randomUUID().slice(0, 8)}`

it('shows visitors the page that was published last, without what is for members', async () => {
  const slug = slugOf('press')
  const folder = (
    await client
      .from('folders')
      .insert({ workspace_id: workspaceId, name: 'Photos' })
      .select('id')
      .single()
      .throwOnError()
  ).data.id
  const shared = await newFile('Cobalt bottle', { folder_id: folder })
  const forbidden = await newFile('Contract', { folder_id: folder, restrictions: { share_rule: 'deny' } })
  await newFile('Prototype', { folder_id: folder, restrictions: { publish_rule: 'deny' } })
  await newFile('Draft of a poster', { folder_id: folder, restrictions: { publish_rule: 'require_approval' } })
  const gallery = block('asset_grid', { heading: 'Photos', items: [{ kind: 'folder', id: folder }] })
  const inner = block('rich_text', { heading: 'Prices' })
  const zones = [zone('public', gallery), zone('members', inner)]
  const id = await newPortal(slug, zones)

  expect(await view(slug)).toEqual({ refused: 404 })
  expect(await publish(id, people.viewer.client)).toEqual({ refused: 403 })
  await publish(id)
  const page = await view(slug)
  expect(page.zones).toHaveLength(1)
  expect(page.shown[gallery.id]).toMatchObject({ total: 1, things: [{ id: shared, name: 'Cobalt bottle' }] })
  expect((await view(slug, people.viewer.client)).zones).toHaveLength(2)

  const { data: stored } = await client.from('portals').select().eq('id', id).single().throwOnError()
  const save = (basis: string, heading: string) => {
    const changed = [zone('public', { ...gallery, content: { heading } }), zones[1]!]
    return client
      .rpc('save_portal', { p_id: id, p_basis: basis, p_values: { settings: { note: 1 } }, p_zones: changed as never })
      .throwOnError()
  }
  expect((await save(stored.updated_at, 'New headline')).data).toBeTruthy()
  expect((await save(stored.updated_at, 'Written over')).data).toBeNull()
  const headingOf = (shown: Awaited<ReturnType<typeof view>>) => shown.zones[0].sections[0].blocks[0].content.heading
  expect(headingOf(await view(slug))).toBe('Photos')
  expect(headingOf(await view(slug, client, { isPreview: true }))).toBe('New headline')
  expect(headingOf(await view(slug, stranger.people.owner.client, { isPreview: true }))).toBe('Photos')
  const { data: changed } = await client.from('portals').select('settings').eq('id', id).single().throwOnError()
  expect(changed.settings).toEqual({ note: 1, has_unpublished_changes: true })

  const file = (thing_id: string) =>
    callFunction(visitor, 'read-public-portal', { link: slug, action: 'file', thing_id })
  expect(await file(forbidden)).toEqual({ refused: 404 })
  await publish(id, client, false)
  expect(await view(slug)).toEqual({ refused: 404 })
})

it('publishes a folder of 2,000 files, and hands them out a page at a time', async () => {
  const { data: folder } = await client
    .from('folders')
    .insert({ workspace_id: workspaceId, name: 'Archive' })
    .select('id')
    .single()
    .throwOnError()
  const row = { workspace_id: workspaceId, user_id: userId, folder_id: folder.id, type: 'image' }
  const rows = Array.from({ length: 2000 }, (_, index) => ({ ...row, name: `Picture ${index}` }))
  await client.from('assets').insert(rows).throwOnError()
  const gallery = block('asset_grid', { items: [{ kind: 'folder', id: folder.id }] })
  const slug = slugOf('archive')
  expect(await publish(await newPortal(slug, [zone('public', gallery)]))).toMatchObject({ portal: { slug } })
  const shown = (await view(slug)).shown[gallery.id]
  expect([shown.total, shown.things.length]).toEqual([2000, 48])
})

it('never hands out what the publisher may not see', async () => {
  const theirs = stranger.people.owner
  const row = { workspace_id: stranger.workspaceId, user_id: theirs.userId, name: 'Secret', type: 'image' }
  const { data: secret } = await theirs.client.from('assets').insert(row).select('id').single().throwOnError()
  const gallery = block('asset_grid', { items: [{ kind: 'file', id: secret.id }] })
  const slug = slugOf('foreign')
  await publish(await newPortal(slug, [zone('public', gallery)]))
  expect((await view(slug)).shown).toEqual({})
})

it('hands out no file whose key somebody wrote into a file of their own', async () => {
  const theirs = stranger.people.owner.client
  const key = `${stranger.workspaceId}/brand_hub_assets/${crypto.randomUUID()}/secret.png`
  await theirs.storage.from('assets').upload(key, new Blob(['secret'], { type: 'image/png' }))
  const row = { workspace_id: workspaceId, name: 'Mine', asset_class: 'image', mime_type: 'image/png' }
  const values = { ...row, file_url: `/storage/v1/object/assets/${key}`, data: { storageKey: key, thumbKey: key } }
  const { data: mine } = await client.from('brand_hub_assets').insert(values).select('id').single().throwOnError()
  const gallery = block('brand_asset_grid', { items: [{ kind: 'brand', id: mine.id }] })
  const slug = slugOf('borrowed')
  await publish(await newPortal(slug, [zone('public', gallery)]))
  expect((await view(slug)).shown[gallery.id].things).toMatchObject([{ id: mine.id, picture: null }])
  const file = await callFunction(visitor, 'read-public-portal', { link: slug, action: 'file', thing_id: mine.id })
  expect(JSON.stringify(file)).not.toContain('token=')
})

it('opens a private portal by a personal link alone', async () => {
  const slug = slugOf('retailers')
  const text = block('rich_text', { heading: 'Prices' })
  const id = await newPortal(slug, [zone('public'), zone('partners', text)], { audience_mode: 'private' })
  const email = `${workspaceId}@nordhem.example`
  const invite = (address: string) => callFunction(client, 'portal-send-invitation', { portalId: id, email: address })
  expect(await invite('nobody')).toEqual({ refused: 422 })
  expect(await invite(email)).toMatchObject({ success: true })
  await publish(id)
  expect(await view(slug)).toEqual({ refused: 404 })
  const [mail] = await sentTo(email)
  const secret = mail!.link.href.split('/').at(-1)!
  expect((await view(secret)).zones).toHaveLength(2)

  const track = (event_type: string) =>
    callFunction(visitor, 'track-portal-event', { link: secret, event_type, session_id: 'one' })
  await track('visit')
  await track('visit')
  await track('search')
  const { data } = await client.rpc('portal_statistics', { p_portal_id: id }).single().throwOnError()
  expect(data).toMatchObject({ total_visits: 2, unique_visitors: 1, searches: 1, downloads: 0 })
  expect(data.visits_by_day).toHaveLength(90)
  expect(data.visits_by_day.at(-1)).toBe(2)
})

it('keeps the address and the audience of a published portal until its changes are published', async () => {
  const [slug, next] = [slugOf('old'), slugOf('new')]
  const id = await newPortal(slug, [zone('public')])
  await publish(id)
  const save = async (values: object) => {
    const { data } = await client.from('portals').select('updated_at').eq('id', id).single().throwOnError()
    return client.rpc('save_portal', { p_id: id, p_basis: data!.updated_at, p_values: values as never })
  }
  const taken = slugOf('taken')
  await newPortal(taken, [])
  expect((await save({ slug: taken })).error).toMatchObject({ hint: 'slug' })
  await save({ slug: next }).then(({ error }) => expect(error).toBeNull())
  await save({ audience_mode: 'private' })
  expect(await view(slug)).toMatchObject({ portal: { id } })
  expect(await view(next)).toEqual({ refused: 404 })
  expect(await publish(id)).toMatchObject({ portal: { slug: next } })
  expect([await view(slug), await view(next)]).toEqual([{ refused: 404 }, { refused: 404 }])
  expect(await view(next, people.viewer.client)).toMatchObject({ portal: { id } })
})

it('gives people outside a template as their own, with its pictures, and nothing that the portal does not show', async () => {
  const newTemplate = async (key: string) => {
    const element = { id: 'bottle', type: 'image', imageStorageKey: key }
    const pages = [{ id: 'one', width: 400, height: 300, elements: [element] }]
    const row = {
      workspace_id: workspaceId,
      scope: 'tenant',
      status: 'published',
      project_type: 'design',
      name: 'Card',
      pages,
    }
    return (await client.from('design_templates').insert(row).select('id').single().throwOnError()).data.id
  }
  const key = `${workspaceId}/designs/${crypto.randomUUID()}.png`
  await client.storage.from('assets').upload(key, new Blob(['bottle'], { type: 'image/png' }))
  const [shared, secret] = [await newTemplate(key), await newTemplate(key)]
  const slug = slugOf('templates')
  const items = [{ kind: 'template', id: shared }]
  await publish(await newPortal(slug, [zone('public', block('template_grid', { items }))]))

  const { client: outsider } = stranger.people.owner
  const use = (template_id: string, workspace_id = stranger.workspaceId) =>
    callFunction(outsider, 'use-portal-template', { link: slug, template_id, workspace_id })
  expect(await use(secret)).toEqual({ refused: 404 })
  expect(await use(shared, workspaceId)).toEqual({ refused: 403 })
  const { template_id } = await use(shared)
  expect(await use(shared)).toEqual({ template_id })
  const { data } = await outsider.from('design_templates').select().eq('id', template_id).single().throwOnError()
  expect(data).toMatchObject({ name: 'Card', workspace_id: stranger.workspaceId })
  const copied = /"imageStorageKey":"([^"]+)"/.exec(JSON.stringify(data.pages))?.[1] ?? ''
  expect(copied.startsWith(`${stranger.workspaceId}/`)).toBe(true)
  expect(await (await outsider.storage.from('assets').download(copied)).data?.text()).toBe('bottle')
  expect(
    await callFunction(client, 'use-portal-template', { link: slug, template_id: shared, workspace_id: workspaceId }),
  ).toEqual({
    template_id: shared,
  })
})

it('gives an address to one page', async () => {
  const slug = slugOf('taken')
  const id = await newPortal(slug, [])
  const isFree = async (exclude?: string) =>
    (await client.rpc('check_portal_slug_available', { p_slug: slug, p_exclude_id: exclude }).throwOnError()).data
  expect(await isFree()).toBe(false)
  expect(await isFree(id)).toBe(true)
  await expect(newPortal(slug, [])).rejects.toThrow('This address is taken')
  await client.from('portals').delete().eq('id', id).throwOnError()
  expect(await isFree()).toBe(true)
})
