import { expect, it } from 'vitest'
import { ownAddress } from './ownAddress'

const home = 'http://127.0.0.1:4400'

it.each([
  ['http://127.0.0.1:4400/home?tab=1', 'http://127.0.0.1:4400/home?tab=1'],
  ['http://localhost:4400/home', 'http://localhost:4400/home'],
  ['/home', 'http://127.0.0.1:4400/home'],
  ['http://127.0.0.1:4400.other.example/', `${home}/`],
  ['http://127.0.0.1:4400@other.example/', `${home}/`],
  ['http://127.0.0.1:9999/', `${home}/`],
  ['//other.example/home', `${home}/`],
  ['/\\other.example', `${home}/`],
  ['javascript:alert(1)', `${home}/`],
  [null, `${home}/`],
])('lets a sign-in that asks for %s lead to %s', (wanted, address) => {
  expect(ownAddress(wanted, home)).toBe(address)
})
