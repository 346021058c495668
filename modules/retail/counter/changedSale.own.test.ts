import { expect, it } from 'vitest'
import { newVenue } from '~/backend/schema/retail/testVenue'
import { newSale } from '~/modules/retail/services/sale/sale'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself } from '~/tools/testPeople'
import { withoutOrder } from './changedSale'

it('lets a parked order go that another till has changed, and keeps what was added here', async () => {
  const venue = await newVenue()
  await backendClient.auth.signInWithPassword(venue.people.owner)
  const parked = venue.newSale({ mug: 1 })
  await venue.client.rpc('park_order', { p_sale: JSON.parse(JSON.stringify(parked)) }).throwOnError()
  await backendItself().from('epos_order_items').update({ quantity: 2 }).eq('order_id', parked.id).throwOnError()
  const line = { name: '', price: 1, taxRate: 0 }
  const [mugs, coffee] = [
    { ...line, itemId: venue.items.mug, quantity: 1 },
    { ...line, itemId: venue.items.coffee, quantity: 3 },
  ]
  const sale = { ...newSale(), orderId: parked.id, linesBefore: [mugs], lines: [mugs, coffee] }
  expect((await withoutOrder(sale))(sale)).toMatchObject({ orderId: undefined, lines: [coffee] })
})
