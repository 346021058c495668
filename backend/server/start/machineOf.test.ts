import { expect, it } from 'vitest'
import { machineOf } from './machineOf'

const proxies = ['10.0.0.1', '10.0.0.2']

it.each([
  ['192.0.2.7', null, '192.0.2.7'],
  ['::ffff:10.0.0.1', '192.0.2.7', '192.0.2.7'],
  ['10.0.0.1', '203.0.113.9, 192.0.2.7, 10.0.0.2', '192.0.2.7'],
  ['192.0.2.7', '203.0.113.9', '192.0.2.7'],
  ['10.0.0.1', null, '10.0.0.1'],
])('takes a request from %s, passed on for %s, as one of %s', (address, forwardedFor, machine) => {
  expect(machineOf(address, forwardedFor, proxies)).toBe(machine)
})
