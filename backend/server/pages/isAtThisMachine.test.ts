import { expect, it } from 'vitest'
import { isAtThisMachine } from './isAtThisMachine'

it.each([
  ['127.0.0.1', 'http://127.0.0.1:4400/outbox', true],
  ['::ffff:127.0.0.1', 'http://localhost:4400/outbox', true],
  ['::1', 'http://[::1]:4400/outbox', true],
  ['192.168.1.7', 'http://127.0.0.1:4400/outbox', false],
  ['127.0.0.1', 'http://zorvex.halden.example/outbox', false],
])('judges a request from %s to %s', (from, address, isHere) => {
  expect(isAtThisMachine({ from, url: new URL(address) }, { trustsNetwork: false })).toBe(isHere)
})
