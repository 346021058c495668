/*
 * Sells one mug in a new venue and asks for its receipt twice: a stranger is refused, the seller
 * gets the address back and one mail arrives.
 */
import { expect, it } from 'vitest'
import { cash, newVenue, sell } from '~/backend/schema/retail/testVenue'
import { callFunction, newPerson, sentTo } from '~/tools/testPeople'

it('mails the receipt of a sale for those who sell there, and for nobody else', async () => {
  const { client, newSale } = await newVenue()
  const sale = newSale({ mug: 1 }, cash(19))
  await sell(client, sale)
  const to = `${crypto.randomUUID()}@people.example`
  // The eight characters of '%PDF-1.7' are enough, since their Base64 begins as the function
  // demands.
  const wish = { saleId: sale.id, to, paper: Buffer.from('%PDF-1.7').toString('base64') }
  expect(await callFunction((await newPerson()).client, 'send-receipt', wish)).toEqual({ refused: 403 })
  expect(await callFunction(client, 'send-receipt', wish)).toEqual({ to })
  expect(await sentTo(to)).toMatchObject([{ subject: 'Receipt 1 from Kiln café' }])
})
