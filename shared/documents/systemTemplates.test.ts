import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'
import { applyTemplateBrandContext } from './systemTemplates'

it.each([
  [
    'leaves open what is not known',
    '<img src="{{brand.logo_url}}">{{company.phone}}',
    {},
    '<img src="{{brand.logo_url}}">{{company.phone}}',
  ],
  ['has a colour of its own', '<i style="color:{{brand.color}}">', {}, '<i style="color:#0ea5e9">'],
  ['cannot be filled twice', '{{company.name}}', { companyName: '{{x}}<b>' }, '&#123;&#123;x&#125;&#125;&lt;b&gt;'],
  [
    'shows the logo',
    '[LOGO]',
    { logoUrl: '/a.png' },
    '<img src="/a.png" alt="Logo" style="max-height:60px;width:auto">',
  ],
])('a stored template %s', (_, html, brand, expected) => {
  expect(applyTemplateBrandContext(html, brand)).toBe(expected)
})

it('adds a style block only to templates without brand colours', () => {
  const brand = { primaryColor: '#336699' }
  expect(applyTemplateBrandContext('<head></head>', brand)).toMatch(/^<head><style>:root\{--brand-primary:#336699;/)
  expect(applyTemplateBrandContext('var(--brand-primary)', brand)).toBe('var(--brand-primary)')
})

const template = (document_type: string, template_set_id: string) => ({
  id: crypto.randomUUID(),
  name: document_type,
  document_type,
  template_set_id,
  html_content: template_set_id,
})

it('adds templates once, and replaces them together with the defaults', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'viewer')
  const { owner, viewer } = people
  const scope = { p_workspace_id }
  const first = [template('invoice', 'modern'), template('letter', 'modern')]
  const add = () => owner.client.rpc('add_system_templates', { ...scope, p_templates: first }).throwOnError()
  const counts = (await Promise.all([add(), add()])).map(({ data }) => data)
  expect(counts.sort()).toEqual([0, 2])
  const own = { workspace_id: p_workspace_id, name: 'Own quote', template_type: 'quote' }
  const { data: quote } = await owner.client
    .from('hub_proposal_templates')
    .insert(own)
    .select('id')
    .single()
    .throwOnError()
  const p_patch = { default_quote_template_id: quote.id, crm_mode: 'b2b' }
  await owner.client.rpc('patch_workspace_settings', { ...scope, p_patch }).throwOnError()
  await owner.client.rpc('set_missing_default_templates', scope).throwOnError()

  const next = [template('invoice', 'slate'), template('quote', 'slate')]
  const wanted = { ...scope, p_template_set_id: 'slate', p_templates: next }
  expect((await viewer.client.rpc('replace_system_templates', wanted)).status).toBe(403)
  await owner.client.rpc('replace_system_templates', wanted).throwOnError()
  const { data: rows } = await owner.client
    .from('hub_proposal_templates')
    .select('id, name')
    .not('name', 'like', 'Plain %')
    .order('name')
    .throwOnError()
  expect(rows.map(({ name }) => name)).toEqual(['invoice', 'Own quote', 'quote'])
  const { data } = await owner.client
    .from('workspaces')
    .select('settings')
    .eq('id', p_workspace_id)
    .single()
    .throwOnError()
  expect(data.settings).toEqual({
    ...p_patch,
    default_invoice_template_id: next[0]!.id,
    default_template_set: 'slate',
  })
})

it('draws papers by the default of their type, and finds another one once that is deleted', async () => {
  const { workspaceId: p_workspace_id, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  const scope = { p_workspace_id }
  const p_templates = [template('invoice', 'modern')]
  await client.rpc('add_system_templates', { ...scope, p_templates }).throwOnError()
  const own = { workspace_id: p_workspace_id, name: 'Own', template_type: 'invoice', html_content: 'Own look' }
  const { data } = await client.from('hub_proposal_templates').insert(own).select('id').single().throwOnError()
  const p_patch = { default_invoice_template_id: data.id }
  await client.rpc('patch_workspace_settings', { ...scope, p_patch }).throwOnError()
  const papers = async (who = client) => (await who.rpc('paper_templates', scope).throwOnError()).data
  expect(await papers()).toMatchObject([{ document_type: 'invoice', html: 'Own look' }])
  expect(await papers((await newTeam('owner')).people.owner.client)).toEqual([])

  await client.rpc('change_template', { p_id: data.id, p_json: { status: 'draft' } }).throwOnError()
  expect(await papers()).toEqual([])
  expect((await client.rpc('next_default_template', { p_id: data.id }).throwOnError()).data).toMatchObject([
    { id: p_templates[0]!.id },
  ])
  await client.from('hub_proposal_templates').delete().eq('id', data.id).throwOnError()
  const { data: found } = await client
    .from('workspaces')
    .select('settings')
    .eq('id', p_workspace_id)
    .single()
    .throwOnError()
  expect(found.settings).toEqual({ default_invoice_template_id: p_templates[0]!.id })
})
