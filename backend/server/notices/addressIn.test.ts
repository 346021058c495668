import { expect, it } from 'vitest'
import { wholeLink } from './addressIn'

it.each([
  ['/customers/orders/7', 'https://zorvex.example/customers/orders/7?workspace=w1'],
  ['https://zorvex.example/catch-up?notice=1#top', 'https://zorvex.example/catch-up?notice=1&workspace=w1#top'],
  ['/home?workspace=halden', 'https://zorvex.example/home?workspace=halden'],
  ['/p/i/secret', 'https://zorvex.example/p/i/secret'],
  ['/auth/accept-invite?token=1', 'https://zorvex.example/auth/accept-invite?token=1'],
  ['https://call.example/kiln', 'https://call.example/kiln'],
])('leads from a mail by %s to %s', (href, whole) => {
  expect(wholeLink(href, 'https://zorvex.example', 'w1')).toBe(whole)
})
