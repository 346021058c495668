import { expect, it, vi } from 'vitest'
import { newTeam, newVisitor } from '~/tools/testPeople'
import { overlayCategoryTreeNames, overlayCollectionNames } from './translatedNames'

it('names collections and categories in the language of the reader, where somebody has translated them', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const [fair, menus] = ['Spring fair', 'Menus'].map((name) => ({ id: crypto.randomUUID(), name, workspace_id }))
  const print = { id: crypto.randomUUID(), name: 'Print', workspace_id }
  const labels = { id: crypto.randomUUID(), name: 'Labels', workspace_id, parent_id: print.id }
  await client.from('workspace_template_collections').insert([fair!, menus!]).throwOnError()
  for (const row of [print, labels]) await client.from('workspace_template_categories').insert(row).throwOnError()
  const inNorwegian = { workspace_id, lang: 'no' }
  await client
    .from('collection_translations')
    .insert({ ...inNorwegian, collection_id: fair!.id, name: 'Vårmesse' })
    .throwOnError()
  await client
    .from('template_category_translations')
    .insert({ ...inNorwegian, category_id: labels.id, name: 'Etiketter' })
    .throwOnError()

  const collections = [fair!, menus!]
  expect(await overlayCollectionNames(client, collections, 'no')).toEqual([
    { ...fair, name: 'Vårmesse', name_en: 'Spring fair' },
    menus,
  ])
  expect(await overlayCollectionNames(client, collections, 'en-GB')).toBe(collections)
  const tree = [{ ...print, children: [labels] }]
  expect(await overlayCategoryTreeNames(client, tree, 'no', { preserveOriginalIn: 'english' })).toMatchObject([
    { name: 'Print', english: 'Print', children: [{ name: 'Etiketter', english: 'Labels' }] },
  ])

  vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(await overlayCollectionNames(newVisitor(), collections, 'no')).toBe(collections)
})
