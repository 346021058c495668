import { expect, it } from 'vitest'
import { jsonObject } from '~/packages/db/jsonObject'
import { backendItself, newPerson, newTeam } from '~/tools/testPeople'

async function newOperator() {
  const person = await newPerson('Kim')
  await backendItself().from('platform_users').insert({ user_id: person.userId, role: 'super_admin' }).throwOnError()
  return person.client
}

it('switches on what a workspace chose, and off only what nobody uses there', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { client } = people.owner
  await client.from('hub_contact_forms').insert({ workspace_id, name: 'Ask for a quote' }).throwOnError()
  await client.from('equity_stakeholders').insert({ workspace_id, name: 'Nora Vik' }).throwOnError()
  const clock = { workspace_id, user_id: people.owner.userId, start_time: new Date().toISOString(), source: 'timer' }
  await client.from('time_entries').insert(clock).throwOnError()
  const used = (asker: typeof client) => asker.rpc('get_apps_in_use', { p_workspace_id: workspace_id })
  expect((await used(client)).data).toEqual(['equity', 'forms', 'time-attendance'])
  expect((await used(people.editor.client)).error?.code).toBe('42501')
  const wish = { p_workspace_id: workspace_id, p_app_ids: ['design', 'support'], p_preset_key: 'essential' }
  expect((await people.editor.client.rpc('choose_workspace_apps', wish)).error?.code).toBe('42501')
  await client.rpc('choose_workspace_apps', wish).throwOnError()
  const on = client.from('workspace_apps').select('app_id').eq('workspace_id', workspace_id).eq('enabled', true)
  const { data } = await on.order('app_id').throwOnError()
  // The core apps stay, as do customers, for whom all this is done.
  expect(data.map(({ app_id }) => app_id)).toEqual([
    'assets',
    'chat',
    'crm',
    'design',
    'email',
    'equity',
    'forms',
    'support',
    'time-attendance',
  ])
})

it('tells administrators anew when somebody asks for an app again', async () => {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const ask = (p_note: string) =>
    people.viewer.client
      .rpc('submit_app_waitlist_request', { p_workspace_id: workspaceId, p_app_id: 'events', p_note })
      .throwOnError()
  const notices = () => people.owner.client.from('notifications').select('message, is_read').eq('type', 'app_request')
  await ask('For the fair')
  await people.owner.client.from('notifications').update({ is_read: true }).eq('type', 'app_request').throwOnError()
  await ask('For the summer party')
  expect((await notices().throwOnError()).data).toEqual([{ message: 'For the summer party', is_read: false }])
  const app = { workspace_id: workspaceId, app_id: 'events', enabled: true }
  await people.owner.client.from('workspace_apps').upsert(app, { onConflict: 'workspace_id,app_id' }).throwOnError()
  expect((await notices().throwOnError()).data).toMatchObject([{ is_read: true }])
})

it('stores what a workspace says of itself later where its sign-up would have', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const p_branding = { company_name: 'Vik', brand_name: 'Vik', primary_color: '#33483f' }
  const wish = { p_workspace_id: workspaceId, p_branding, p_company: { phone: '+47 22' } }
  await client.rpc('save_workspace_basics', wish).throwOnError()
  await client.rpc('save_workspace_basics', { ...wish, p_branding: {}, p_company: { city: 'Bergen' } }).throwOnError()
  const { data } = await client
    .from('workspaces')
    .select('name, settings')
    .eq('id', workspaceId)
    .single()
    .throwOnError()
  expect(data).toEqual({
    name: 'Vik',
    settings: { branding: p_branding, company_details: { phone: '+47 22', city: 'Bergen' } },
  })
  const kits = await client.from('brand_kits').select('colors').eq('workspace_id', workspaceId).throwOnError()
  expect(kits.data).toEqual([{ colors: [{ name: '#33483F', hex: '#33483f' }] }])
})

it('keeps the words of a shipped flow, and notes who changed another one', async () => {
  const operator = await newOperator()
  const flow_key = `flow-${crypto.randomUUID()}`
  const shipped = { flow_key, display_name: flow_key, is_system: true }
  const { data: flow } = await backendItself()
    .from('onboarding_flows')
    .insert(shipped)
    .select('id')
    .single()
    .throwOnError()
  const change = (id: string, values: object) =>
    operator.from('onboarding_flows').update(values).eq('id', id).select('id')
  expect((await change(flow.id, { definition: { version: 3 } })).error?.message).toContain('Duplicate it')
  expect((await change(flow.id, { is_active: false })).data).toHaveLength(1)
  expect((await operator.from('onboarding_flows').delete().eq('id', flow.id).select('id')).data).toEqual([])

  const copy = { flow_key: `${flow_key}_copy`, display_name: flow_key }
  const { data: own } = await operator.from('onboarding_flows').insert(copy).select('id').single().throwOnError()
  expect((await change(own.id, { definition: { version: 3 } })).data).toHaveLength(1)
  const log = operator.from('super_admin_log').select('action, details').eq('target_name', flow_key)
  expect((await log.order('created_at').throwOnError()).data).toMatchObject([
    { action: 'flow_changed', details: { columns: ['is_active'] } },
    { action: 'flow_created' },
    { action: 'flow_changed', details: { columns: ['definition'] } },
  ])
})

it('greets by a new name everywhere, but not where somebody has chosen other words', async () => {
  const operator = await newOperator()
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const read = async () => {
    const found = client.from('workspaces').select('name, brand_name, settings').eq('id', workspaceId).single()
    const { name, brand_name, settings } = (await found.throwOnError()).data
    return { name, brand_name, ...jsonObject(jsonObject(settings).branding) }
  }
  const p_branding = { company_name: 'Old kiln', brand_name: 'Old kiln' }
  await client.rpc('save_workspace_branding', { p_workspace_id: workspaceId, p_branding }).throwOnError()
  const rename = (name: string) => operator.from('workspaces').update({ name }).eq('id', workspaceId).throwOnError()
  const paying = { workspace_id: workspaceId, entity_name: 'Old kiln', legal_name: 'Old kiln' }
  await client.from('equity_entities').insert(paying).throwOnError()
  await rename('New kiln')
  expect(await read()).toEqual({ name: 'New kiln', brand_name: 'New kiln', company_name: 'New kiln' })
  await operator.from('workspaces').update({ brand_name: 'The kiln' }).eq('id', workspaceId).throwOnError()
  await rename('Third kiln')
  expect(await read()).toMatchObject({ company_name: 'Third kiln' })
  const { data } = await client.from('workspaces').select('brand_name').eq('id', workspaceId).single()
  expect(data?.brand_name).toBe('The kiln')
  const company = client.from('equity_entities').select('entity_name, legal_name').eq('workspace_id', workspaceId)
  expect((await company.throwOnError()).data).toEqual([{ entity_name: 'Third kiln', legal_name: 'Old kiln' }])
})

it.each([
  ['IN', 4],
  ['NO', 1],
])('begins the financial year of books in %s in month %i', async (country, month) => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const p_patch = { company_details: { country } }
  await client.rpc('patch_workspace_settings', { p_workspace_id, p_patch }).throwOnError()
  await client.rpc('ensure_default_chart_of_accounts', { p_workspace_id }).throwOnError()
  const { data } = await client.from('finance_settings').select('financial_year_start').single().throwOnError()
  expect(data.financial_year_start).toBe(month)
})

it.each([
  ['es-MX', 'IVA trasladado'],
  ['es', 'Impuesto repercutido'],
])('names the accounts of books as an owner who reads %s does', async (locale, name) => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner')
  const { client, userId } = people.owner
  await client.from('profiles').update({ locale }).eq('user_id', userId).throwOnError()
  await client.rpc('ensure_default_chart_of_accounts', { p_workspace_id }).throwOnError()
  const { data } = await client.from('chart_of_accounts').select('name').eq('code', '2100').single()
  expect(data).toEqual({ name })
})

it('goes by the clock that a company has chosen, else by that of an owner who is still here', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'admin')
  const { owner, admin } = people
  const live = (person: typeof owner, timezone: string) =>
    person.client.from('profiles').update({ timezone }).eq('user_id', person.userId).throwOnError()
  const zone = async () => (await admin.client.rpc('workspace_zone', { p_workspace_id }).throwOnError()).data
  await live(owner, 'Asia/Tokyo')
  await live(admin, 'Europe/Oslo')
  expect(await zone()).toBe('Asia/Tokyo')
  const members = () => owner.client.from('memberships')
  await members().update({ role: 'owner' }).eq('user_id', admin.userId).throwOnError()
  await members().update({ left_at: new Date().toISOString() }).eq('user_id', owner.userId).throwOnError()
  expect(await zone()).toBe('Europe/Oslo')
  const p_patch = { timezone: 'Europe/Lisbon' }
  await admin.client.rpc('patch_workspace_settings', { p_workspace_id, p_patch }).throwOnError()
  expect(await zone()).toBe('Europe/Lisbon')
})
