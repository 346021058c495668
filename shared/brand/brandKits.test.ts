import { expect, it } from 'vitest'
import { callFunction, newTeam } from '~/tools/testPeople'
import { defaultKitOf, logoOf, normalizeBrandColors, withBrandColor } from './brandKits'

it('has one default kit in a workspace, and gives its logo', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  const rows = ['Kiln', 'Shop', 'Fair'].map((name) => ({
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    name,
    is_default: name === 'Kiln',
  }))
  for (const row of rows) await client.from('brand_kits').insert(row).throwOnError()
  const [kiln, shop, fair] = rows as [(typeof rows)[0], (typeof rows)[0], (typeof rows)[0]]
  const ask = (action: string, more = {}, who: 'owner' | 'viewer' = 'owner') =>
    callFunction(people[who].client, 'brand-kits-api', { action, workspace_id: workspaceId, ...more })

  await Promise.all([shop, fair].map(({ id }) => ask('set_default', { id })))
  const { data: kits } = await ask('list')
  const chosen = kits.filter((kit: { is_default: boolean }) => kit.is_default)
  expect([kits.length, chosen.length]).toEqual([3, 1])
  expect(await ask('set_default', { id: kiln.id }, 'viewer')).toEqual({ refused: 403 })

  const asset = {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    name: 'Mark',
    asset_class: 'logo',
    file_url: '/m.svg',
  }
  await client.from('brand_hub_assets').insert(asset).throwOnError()
  const kit = defaultKitOf(kits)!
  await client
    .from('brand_kit_asset_refs')
    .insert({ workspace_id: workspaceId, brand_kit_id: kit.id, asset_id: asset.id })
    .throwOnError()
  const { data } = await ask('list_refs', { brand_kit_id: kit.id })
  expect(logoOf(data.assets)).toBe('/m.svg')
})

it('lets those who look after the brand begin a kit and change it', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const stranger = await newTeam('owner')
  const ask = (action: string, more = {}, client = people.owner.client) =>
    callFunction(client, 'brand-kits-api', {
      action,
      workspace_id: workspaceId,
      name: 'Kiln',
      colors: [],
      fonts: [],
      ...more,
    })
  const { data: kit } = await ask('create', { colors: withBrandColor([], 'Pine', '#33483f') })
  const colors = withBrandColor(
    { colors: ['#b9563a'], palettes: [{ colors: [{ hex: '#c8913a' }, {}] }] },
    'Sand',
    '#ecdcc6',
  )
  const { data: changed } = await ask('update', { id: kit.id, colors })
  expect(normalizeBrandColors(kit.colors)).toEqual([{ name: 'Pine', value: '#33483f', role: 'custom' }])
  expect(normalizeBrandColors(changed.colors).map(({ name, value }) => `${name} ${value}`)).toEqual([
    'Color 1 #b9563a',
    'Sand #ecdcc6',
    'Color 3 #c8913a',
  ])
  for (const { client } of [people.viewer, stranger.people.owner]) {
    expect(await ask('create', {}, client)).toEqual({ refused: 403 })
    expect(await ask('update', { id: kit.id }, client)).toEqual({ refused: 403 })
  }
})
