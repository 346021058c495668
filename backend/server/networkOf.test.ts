import { expect, it } from 'vitest'
import { networkOf } from './networkOf'

it.each([
  ['192.0.2.7', '192.0.2.7'],
  ['2001:db8:1:2:3:4:5:6', '2001:db8:1:2::'],
  ['2001:0DB8:1:2::9', '2001:db8:1:2::'],
  ['2001:db8::9', '2001:db8:0:0::'],
  ['::1', '0:0:0:0::'],
])('counts %s as %s', (address, network) => {
  expect(networkOf(address)).toBe(network)
})
