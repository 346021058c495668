import { expect, it } from 'vitest'
import { backendItself, callFunction, newPerson, newVisitor } from '~/tools/testPeople'

it('makes one workspace of two presses, whole, with its owner', async () => {
  const { client, userId } = await newPerson('Hanna Vik')
  const name = `Vik Ceramics ${crypto.randomUUID()}`
  const wish = { name, country: 'NO', primary_color: '#33483f', template_style: 'fresh', email: 'hei@vik.example' }
  expect(await callFunction(newVisitor(), 'provision-workspace', wish)).toEqual({ refused: 401 })
  const twice = await Promise.all([1, 2].map(() => callFunction(client, 'provision-workspace', wish)))
  expect(twice[0].workspace_id).toBeTruthy()
  expect(twice[1]).toEqual(twice[0])

  const { data } = await client
    .from('workspaces')
    .select('slug, settings, memberships(user_id, role), workspace_apps(app_id, enabled), folders(name)')
    .throwOnError()
  expect(data).toHaveLength(1)
  const [made] = data
  expect(made?.slug).toMatch(/^vik-ceramics-[\w-]+$/)
  expect(made?.memberships).toEqual([{ user_id: userId, role: 'owner' }])
  expect(made?.workspace_apps.every((app) => app.enabled)).toBe(true)
  expect(made?.folders.map((folder) => folder.name)).toContain('Documents')
  expect(made?.settings).toEqual({
    branding: { brand_name: name, company_name: name, primary_color: '#33483f' },
    company_details: { legal_name: name, country: 'NO', email: 'hei@vik.example' },
    document_defaults: { default_currency: 'NOK', default_tax_rate: 25 },
    default_role: 'editor',
    default_template_set: 'fresh',
  })
  expect((await client.rpc('workspace_name_available', { p_name: name })).data).toBe(false)
})

it('gives the brand its logo and colours, and the settings where the company is registered', async () => {
  const { client } = await newPerson()
  const look = { logo_url: '/storage/v1/object/public/logos/x/fjord.png', primary_color: '#B4472E' }
  const wish = {
    name: `Fjord ${crypto.randomUUID()}`,
    country: 'NO',
    phone: '+47 22',
    ...look,
    address: 'Strandgata 9, 5013 Bergen',
  }
  const { workspace_id } = await callFunction(client, 'provision-workspace', { ...wish, secondary_color: '#f2c14e' })
  const colors = ['#b4472e', '#f2c14e'].map((hex) => ({ name: hex.toUpperCase(), hex }))
  const kit = await client.from('brand_kits').select('id, is_default, colors').single().throwOnError()
  expect(kit.data).toMatchObject({ is_default: true, colors })
  const logos = await client.from('brand_assets').select('asset_class, file_url, brand_kit_id').throwOnError()
  expect(logos.data).toEqual([{ asset_class: 'logo', file_url: look.logo_url, brand_kit_id: kit.data.id }])

  const company = { workspace_id, entity_name: 'Fjord', jurisdiction: 'Sweden', address: { country: 'NO' } }
  await client.from('equity_entities').insert(company).throwOnError()
  const { data } = await client.from('workspaces').select('settings').eq('id', workspace_id).single().throwOnError()
  const place = { address_line1: 'Strandgata 9', postal_code: '5013', city: 'Bergen' }
  const company_details = { country: 'NO', phone: '+47 22', jurisdiction: 'Sweden', ...place }
  expect(data.settings).toMatchObject({ legal_jurisdiction: 'Sweden', company_details })
})

it('keeps protected names, and the apps that a brand leaves out', async () => {
  const { client } = await newPerson()
  const provision = (wish: object) => callFunction(client, 'provision-workspace', wish)
  expect(await provision({ name: 'Zorvex', brand_ownership_claim: true })).toEqual({ refused: 400 })
  expect(await provision({ name: 'IKEA' })).toEqual({ refused: 400 })
  expect(await provision({ name: 'Kiln', logo_url: 'javascript:alert(1)' })).toEqual({ refused: 400 })

  const brand = `brand-${crypto.randomUUID()}`
  const preset = { preset_key: brand, brand, resolve_by_brand: true, app_ids: ['design'], landing_route: '/create' }
  // The last one that was chosen for a brand takes the place of the one before.
  const former = { ...preset, preset_key: `${brand}-former`, app_ids: ['crm'], display_order: 1 }
  await backendItself().from('app_presets').insert(former).throwOnError()
  await backendItself().from('app_presets').insert(preset).throwOnError()
  const { workspace_id } = await provision({ name: 'IKEA', brand, brand_ownership_claim: true })
  const { data: apps } = await client.from('workspace_apps').select('app_id').eq('enabled', true).throwOnError()
  expect(apps.map((app) => app.app_id).toSorted()).toEqual(['assets', 'chat', 'design', 'email'])
  const { data } = await client.from('workspaces').select('settings').eq('id', workspace_id).single().throwOnError()
  expect(data.settings).toMatchObject({ default_landing_route: '/create' })
})

it('draws marks into the folder of the person, and reads no address of this network', async () => {
  const { client, userId } = await newPerson()
  const { logos, logoUrl } = await callFunction(client, 'extract-brand', { generateLogo: true, businessName: '<Vik>' })
  expect(logos).toHaveLength(3)
  expect(logoUrl).toContain(`/logos/${userId}/`)
  const picture = await fetch(process.env.TEST_BACKEND + logoUrl)
  expect(await picture.text()).toMatch(/<path [^<]* d="M/)
  expect(await callFunction(client, 'extract-brand', { url: 'http://127.0.0.1/' })).toEqual({ refused: 400 })
})

it('resolves the flow of a preset and of a brand for visitors', async () => {
  const key = `flow-${crypto.randomUUID()}`
  const backend = backendItself()
  await backend
    .from('onboarding_flows')
    .insert({ flow_key: key, definition: { version: 2 } })
    .throwOnError()
  const preset = {
    preset_key: key,
    brand: key,
    onboarding_flow_key: key,
    onboarding_flow_mode: 'live',
    app_ids: ['crm'],
  }
  await backend.from('app_presets').insert(preset).throwOnError()
  const flow = { preset_key: key, mode: 'live', definition: { version: 2 }, app_categories: ['customers'] }
  const resolve = async (wish: object) => (await newVisitor().rpc('resolve_onboarding_flow', wish)).data
  expect(await resolve({ p_preset_key: key })).toMatchObject(flow)
  expect(await resolve({ p_brand: key.toUpperCase() })).toMatchObject(flow)
  expect(await resolve({ p_brand: 'nobody' })).toBeNull()
})

it('begins a workspace in the words of its owner', async () => {
  const { client } = await newPerson()
  const wish = { name: `Vik ${crypto.randomUUID()}`, language: 'no' }
  const { workspace_id } = await callFunction(client, 'provision-workspace', wish)
  const folders = await client.from('folders').select('name').eq('workspace_id', workspace_id).throwOnError()
  expect(folders.data.map(({ name }) => name)).toContain('Dokumenter')
  await client.rpc('flow_provision_workspace_defaults', { p_workspace_id: workspace_id }).throwOnError()
  const statuses = client.from('task_workflow_statuses').select('name').eq('workspace_id', workspace_id)
  const { data } = await statuses.order('sort_order').throwOnError()
  expect(data.map(({ name }) => name)).toEqual(['Å gjøre', 'I arbeid', 'Til gjennomsyn', 'Ferdig'])
})
