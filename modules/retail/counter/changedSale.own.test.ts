import { expect, it } from 'vitest'
import { newSale } from '~/modules/retail/services/sale/sale'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { withoutOrder } from './changedSale'

it('lets a parked order go that another till has changed, and keeps what was added here', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const [venue_id, mug, orderId] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()]
  await backendClient.auth.signInWithPassword(people.owner)
  const venue = { p_id: venue_id, p_workspace_id: workspace_id, p_name: 'Café', p_currency: 'EUR', p_pin: '4711' }
  await backendClient.rpc('begin_venue', venue).throwOnError()
  const item = { id: mug, workspace_id, venue_id, name: 'Mug', price: 19 }
  await backendClient.from('epos_menu_items').insert(item).throwOnError()
  const order = { id: orderId, workspace_id, venue_id, order_number: 1, currency: 'EUR' }
  await backendItself().from('epos_orders').insert(order).throwOnError()
  const stored = {
    workspace_id,
    order_id: orderId,
    menu_item_id: mug,
    name: 'Mug',
    quantity: 2,
    unit_price: 19,
    total: 38,
  }
  await backendItself().from('epos_order_items').insert(stored).throwOnError()

  const mugs = { itemId: mug, name: 'Mug', price: 19, taxRate: 0, quantity: 1 }
  const coffee = { ...mugs, itemId: crypto.randomUUID(), quantity: 3 }
  const sale = { ...newSale(), orderId, linesBefore: [mugs], lines: [mugs, coffee] }
  expect((await withoutOrder(sale))(sale)).toMatchObject({ orderId: undefined, lines: [coffee] })
})
