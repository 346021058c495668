/*
 * Runs copyMenu against a real backend: an owner opens two shops, fills the first, copies its menu
 * and reads what the second then holds.
 */
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { copyMenu } from './copyMenu'

it('sells in a second shop what the first one sells, each in the category of its name', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  // Has to come before the calls below, which are then made as the owner.
  await backendClient.auth.signInWithPassword(people.owner)
  const [first, second, category_id] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  for (const p_id of [first, second]) {
    const venue = { p_id, p_workspace_id: workspace_id, p_name: 'Bakery', p_currency: 'EUR', p_pin: '4711' }
    await backendClient.rpc('begin_venue', venue).throwOnError()
  }
  const place = { workspace_id, venue_id: first }
  await backendClient
    .from('epos_menu_categories')
    .insert({ ...place, id: category_id, name: 'Bread' })
    .throwOnError()
  // Counted, but not marked as counted with a product, so the copy is expected to have
  // stock_tracking false.
  const loaf = { ...place, category_id, name: 'Rye loaf', price: 2.85, stock_tracking: true, stock_quantity: 2 }
  await backendClient.from('epos_menu_items').insert(loaf).throwOnError()
  const { data: categories } = await backendClient.from('epos_menu_categories').select().throwOnError()
  const { data: items } = await backendClient.from('epos_menu_items').select().throwOnError()

  await copyMenu({ categories, items }, { id: second, workspace_id })
  const copied = backendClient
    .from('epos_menu_items')
    .select('name, price, stock_tracking, category:epos_menu_categories(name, venue_id)')
    .eq('venue_id', second)
  // The venue of the category is compared too: a copied item still pointing at the category of the
  // first shop would have the right name and fail here.
  const category = { name: 'Bread', venue_id: second }
  expect((await copied).data).toEqual([{ name: 'Rye loaf', price: 2.85, stock_tracking: false, category }])
})
