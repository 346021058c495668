import { expect, it } from 'vitest'
import { newPerson, newTeam } from '~/tools/testPeople'

it('shows the templates first that people add most, and counts only for those who see them', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const row = { workspace_id: workspaceId, scope: 'tenant', project_type: 'design' }
  const added = await client
    .from('design_templates')
    .insert([
      { ...row, name: 'Sign', sort_order: 1, category: 'Fairs' },
      { ...row, name: 'Badge', sort_order: 2, category: 'Fairs' },
    ])
    .select('id, name')
    .throwOnError()
  const badge = added.data.find(({ name }) => name === 'Badge')?.id ?? ''
  const namesOf = async (p_by_use: boolean) => {
    const wish = { p_workspace_id: workspaceId, p_category: 'Fairs', p_by_use }
    return (await client.rpc('browse_templates', wish).throwOnError()).data.map(({ name }) => name)
  }
  await (await newPerson()).client.rpc('count_template_use', { p_template_id: badge })
  expect(await namesOf(true)).toEqual(['Sign', 'Badge'])
  await client.rpc('count_template_use', { p_template_id: badge }).throwOnError()
  expect(await namesOf(true)).toEqual(['Badge', 'Sign'])
  expect(await namesOf(false)).toEqual(['Sign', 'Badge'])
})

it('counts a template from which a project begins, and finds the newest and those that hold most of some words', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client } = people.owner
  const row = { workspace_id: workspaceId, scope: 'tenant', project_type: 'design', status: 'published' }
  const names = ['Poster', 'Post for the autumn sale', 'Menu_card', 'Autumn poster']
  const rows = names.map((name, day) => ({
    ...row,
    id: crypto.randomUUID(),
    name,
    sort_order: 9 - day,
    created_at: `2026-01-0${day + 1}T10:00:00Z`,
  }))
  await client.from('design_templates').insert(rows).throwOnError()
  const found = async (wish: { p_by_use?: boolean; p_by_age?: boolean; p_words?: string[] }) => {
    const asked = { p_workspace_id: workspaceId, p_category: 'own', ...wish }
    return (await client.rpc('browse_templates', asked).throwOnError()).data.map(({ name }) => name)
  }
  expect(await found({ p_by_age: true })).toEqual(names.toReversed())
  expect(await found({ p_words: ['innlegg |post ', 'autu', 'sale '] })).toEqual([names[1], names[3]])
  expect(await found({ p_words: ['%'] })).toEqual([])
  const begun = { workspace_id: workspaceId, name: 'Fair', source_template_id: rows[0]?.id }
  await client.from('workspace_design_projects').insert(begun).throwOnError()
  expect((await found({ p_by_use: true }))[0]).toBe('Poster')
})

it('makes the key of a field of its name, once in a workspace', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const add = async (name: string) => {
    const fields = people.owner.client.from('brand_hub_placeholders')
    const { data } = await fields
      .insert({ workspace_id: workspaceId, name })
      .select('variable_key')
      .single()
      .throwOnError()
    return data.variable_key
  }
  expect([await add('Opening date!'), await add('Opening date'), await add('Åpent'), await add('?')]).toEqual([
    'opening_date',
    'opening_date_2',
    'åpent',
    'field',
  ])
})

it('leaves people the templates of their own workspace alone, once somebody who arranges them wants that', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const row = { workspace_id: workspaceId, scope: 'tenant', project_type: 'design', status: 'published' }
  await owner.client
    .from('design_templates')
    .insert({ ...row, name: 'Price list of ours' })
    .throwOnError()
  const found = async (wish = {}) => {
    const { data } = await editor.client
      .rpc('browse_templates', { p_workspace_id: workspaceId, ...wish })
      .throwOnError()
    return data.map(({ name }) => name)
  }
  expect((await found()).length).toBeGreaterThan(1)
  const offer = ({ client }: typeof owner, p_is_on: boolean) =>
    client.rpc('offer_shared_templates', { p_workspace_id: workspaceId, p_is_on })
  expect((await offer(editor, false)).error?.code).toBe('42501')
  await offer(owner, false).throwOnError()
  expect(await found()).toEqual(['Price list of ours'])
  expect(await found({ p_words: ['price'] })).toEqual(['Price list of ours'])
  const shelves = await editor.client.rpc('template_shelves', { p_workspace_id: workspaceId }).throwOnError()
  expect(shelves.data.every(({ is_own }) => is_own)).toBe(true)
  await offer(owner, true).throwOnError()
  expect((await found()).length).toBeGreaterThan(1)
})
