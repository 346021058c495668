import { expect, it } from 'vitest'
import { addToCart, readCart, setQuantity, writeCart } from './cart'
import { writeCents } from './storefrontProduct'

it.each([
  ['bowl.2_mug.1', 'bowl.2_mug.1'],
  ['bowl.2_bowl.3', 'bowl.5'],
  ['bowl.0_mug.-1_x y.2_<b>.1', ''],
  ['bowl.5000', 'bowl.99'],
  [null, ''],
])('reads the cart %s as %s', (text, cart) => expect(writeCart(readCart(text))).toBe(cart))

it('adds to a cart and takes out again', () => {
  const cart = addToCart(readCart('bowl.2'), 'bowl')
  expect(writeCart(addToCart(cart, 'mug'))).toBe('bowl.3_mug.1')
  expect(writeCart(setQuantity(cart, 'bowl', 0))).toBe('')
})

it.each([
  [129_000, 'HUF 1,290'],
  [129_050, 'HUF 1,290.50'],
])('writes a price of %i cents as it is charged', (cents, written) => {
  expect(writeCents(cents, 'HUF', 'en').replaceAll('\u00a0', ' ')).toBe(written)
})
