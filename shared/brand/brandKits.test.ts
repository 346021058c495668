import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'
import { defaultKitOf, fontRolesOf, logoOf, normalizeBrandColors } from './brandKits'

it('has one default kit in a workspace, and gives its logo', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  const rows = ['Kiln', 'Shop', 'Fair'].map((name) => ({
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    name,
    is_default: false,
  }))
  for (const row of rows) await client.from('brand_kits').insert(row).throwOnError()
  expect((await client.from('brand_kits').select('name').eq('is_default', true)).data).toEqual([{ name: 'Kiln' }])
  const [kiln, shop, fair] = rows as [(typeof rows)[0], (typeof rows)[0], (typeof rows)[0]]
  const ask = (action: string, more = {}, who: 'owner' | 'viewer' = 'owner') =>
    callFunction(people[who].client, 'brand-kits-api', { action, workspace_id: workspaceId, ...more })

  await Promise.all([shop, fair].map(({ id }) => ask('set_default', { id })))
  const { data: kits } = await ask('list')
  const chosen = kits.filter((kit: { is_default: boolean }) => kit.is_default)
  expect([kits.length, chosen.length]).toEqual([3, 1])
  expect(await ask('set_default', { id: kiln.id }, 'viewer')).toEqual({ refused: 403 })
  await client.from('brand_kits').delete().eq('id', chosen[0].id).throwOnError()
  expect((await client.from('brand_kits').select('id').eq('is_default', true)).data).toHaveLength(1)

  const asset = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    name: 'Mark',
    asset_class: 'logo',
    file_url: '/m.svg',
  }
  await client.from('brand_hub_assets').insert(asset).throwOnError()
  const kit = defaultKitOf((await ask('list')).data)!
  await client
    .from('brand_kit_asset_refs')
    .insert({ workspace_id: workspaceId, brand_kit_id: kit.id, asset_id: asset.id })
    .throwOnError()
  const { data } = await ask('list_refs', { brand_kit_id: kit.id })
  expect(logoOf(data.assets)).toBe('/m.svg')
})

it('keeps what two people change in a kit at once, also in one of the older form', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const stranger = await newTeam('owner')
  const ask = (action: string, more = {}, { client } = people.owner) =>
    callFunction(client, 'brand-kits-api', { action, workspace_id: workspaceId, ...more })
  const colors = { colors: ['#b9563a'], palettes: [{ colors: [{ name: 'Ochre', hex: '#c8913a' }, {}] }] }
  const { data: kit } = await ask('create', { name: 'Kiln', colors, fonts: [] })
  const change = (edit: object, who = people.owner) => ask('update', { id: kit.id, edits: [edit] }, who)
  await Promise.all([
    change({ action: 'add_color', colorName: 'Sand', hexValue: '#ecdcc6' }),
    change({ action: 'update_color', targetId: 'at-0', colorName: 'Terracotta' }, people.editor),
    change({ action: 'add_font', fontFamily: 'Golos Text' }, people.editor),
    ask('update', { id: kit.id, name: 'Kiln and shop' }),
  ])
  const { data: kits } = await ask('list')
  expect(kits).toMatchObject([{ name: 'Kiln and shop', fonts: [{ family: 'Golos Text' }] }])
  expect(normalizeBrandColors(kits[0].colors).map(({ name, value }) => `${name} ${value}`)).toEqual([
    'Terracotta #b9563a',
    'Ochre #c8913a',
    'Sand #ecdcc6',
  ])
  const { data: whole } = await ask('update', { id: kit.id, name: 'Kiln', colors: ['#31558c'], fonts: [] })
  expect(whole).toMatchObject({ name: 'Kiln', colors: ['#31558c'], fonts: [] })
  for (const who of [people.viewer, stranger.people.owner]) {
    expect(await ask('create', { name: 'Mine', colors: [], fonts: [] }, who)).toEqual({ refused: 403 })
    expect(await change({ action: 'remove_color', targetId: 'at-0' }, who)).toEqual({ refused: 403 })
  }
})

it('writes down which colours and typefaces of a kit were changed', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const [pine, sand] = ['Pine', 'Sand'].map((name) => ({ name, hex: '#33483F' }))
  const kit = { action: 'create', workspace_id, name: 'Kiln', colors: [pine, sand], fonts: [] }
  const { data } = await callFunction(client, 'brand-kits-api', kit)
  const edits = [
    { action: 'update_color', targetName: 'sand', hexValue: '#ecdcc6' },
    { action: 'add_font', fontFamily: 'Golos Text' },
  ]
  await callFunction(client, 'brand-kits-api', { action: 'update', workspace_id, id: data.id, edits })
  const { data: entries } = await client.from('brand_history').select('name, details').eq('action', 'updated')
  expect(entries).toMatchObject([{ name: 'Kiln', details: { parts: ['Golos Text', 'Sand'] } }])
})

it('names a typeface in its kits as it is called by now, and none that was deleted', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const id = crypto.randomUUID()
  await client.from('font_families').insert({ id, workspace_id, name: 'Kiln Serif' }).throwOnError()
  const fonts = [{ family: 'kiln serif', role: 'Headings' }, { family: 'Golos Text' }]
  await client.from('brand_kits').insert({ workspace_id, name: 'Kiln', fonts }).throwOnError()
  const change = async (values: object) => {
    await client.from('font_families').update(values).eq('id', id).throwOnError()
    return (await client.from('brand_kits').select('fonts').single().throwOnError()).data.fonts
  }
  expect(await change({ name: 'Lora' })).toEqual([{ family: 'Lora', role: 'Headings' }, { family: 'Golos Text' }])
  expect(await change({ is_archived: true })).toEqual([{ family: 'Golos Text' }])
})

it('hides a kit, a folder and all that lies below it from those who are in none of their groups', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [group, top, below, file] = [0, 1, 2, 3].map(() => crypto.randomUUID()) as [string, string, string, string]
  const own = { workspace_id: workspaceId }
  await owner.client
    .from('user_groups')
    .insert({ ...own, id: group, name: 'Sales' })
    .throwOnError()
  await owner.client
    .from('user_group_members')
    .insert({ ...own, group_id: group, user_id: viewer.userId })
    .throwOnError()
  const save = ({ client }: typeof owner, folder: object) =>
    client.rpc('save_brand_folder', { p_workspace_id: workspaceId, p_id: top, p_name: 'Press kit', ...folder })
  // Choosing who sees it takes more than adding files: then there is no folder either.
  expect((await save(editor, { p_group_ids: [group] })).error?.code).toBe('42501')
  expect((await owner.client.from('brand_hub_folders').select().eq('id', top)).data).toEqual([])
  await save(owner, { p_group_ids: [group] }).throwOnError()
  await save(owner, { p_id: below, p_name: 'Portraits', p_parent_id: top }).throwOnError()
  await owner.client
    .from('brand_hub_assets')
    .insert({ ...own, id: file, name: 'Maya', folder_id: below })
    .throwOnError()
  const kit = { action: 'create', ...own, name: 'Shop', colors: [], fonts: [], group_ids: [group] }
  await callFunction(owner.client, 'brand-kits-api', kit)
  const seen = async ({ client }: typeof owner) => {
    const tables = ['brand_hub_folders', 'brand_hub_assets', 'brand_kits', 'brand_folder_visibility_groups'] as const
    const answers = await Promise.all(
      tables.map((table) => client.from(table).select('id').eq('workspace_id', workspaceId)),
    )
    return answers.map(({ data }) => data?.length)
  }
  expect(await seen(viewer)).toEqual([2, 1, 1, 1])
  expect(await seen(editor)).toEqual([0, 0, 0, 0])
  const told = async ({ client }: typeof owner) => (await client.from('brand_history').select('name, action')).data
  expect(await told(editor)).toEqual([])
  expect(await told(owner)).toContainEqual({ name: 'Press kit', action: 'restricted' })
  // What somebody does not see is not deleted with a folder around it.
  const around = crypto.randomUUID()
  await save(editor, { p_id: around, p_name: 'Pictures' }).throwOnError()
  await owner.client.from('brand_hub_folders').update({ parent_id: around }).eq('id', top).throwOnError()
  const remove = ({ client }: typeof owner) => client.from('brand_hub_folders').delete().eq('id', around)
  expect((await remove(editor)).error?.code).toBe('42501')
  await owner.client.from('brand_hub_folders').update({ parent_id: null }).eq('id', top).throwOnError()
  expect((await remove(editor)).error).toBeNull()
  // A group that is gone opens nothing.
  await owner.client.from('user_groups').delete().eq('id', group).throwOnError()
  expect(await seen(viewer)).toEqual([0, 0, 0, 0])
})

it('never lets two folders lie in each other, whoever moves them', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const [one, other] = [crypto.randomUUID(), crypto.randomUUID()]
  const rows = [one, other].map((id) => ({ id, name: id, workspace_id: workspaceId }))
  await client.from('brand_hub_folders').insert(rows).throwOnError()
  const move = (id: string, parent_id: string) => client.from('brand_hub_folders').update({ parent_id }).eq('id', id)
  const answers = await Promise.all([move(one, other), move(other, one)])
  expect(answers.filter(({ error }) => error)).toHaveLength(1)
})

it.each([
  ['Text', 'Headings'],
  ['Texto', 'Títulos'],
  ['Brødtekst', 'Overskrifter'],
  ['本文', '見出し'],
])('knows which font is for headings by the words of those who use it: %s, %s', (text, headings) => {
  const fonts = [
    { family: 'Golos Text', label: text },
    { family: 'Decker', label: headings },
  ]
  expect(fontRolesOf(fonts)).toEqual({ heading_font: 'Decker', font_family: 'Golos Text' })
})
