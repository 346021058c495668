import { expect, it } from 'vitest'
import { isAtThisMachine } from './isAtThisMachine'

const here = 'http://127.0.0.1:4400'

it.each<[string, string, string, Record<string, string>, boolean]>([
  ['127.0.0.1', here, here, {}, true],
  ['::ffff:127.0.0.1', 'http://localhost:4400', here, {}, true],
  ['::1', 'http://[::1]:4400', here, {}, true],
  ['192.168.1.7', here, here, {}, false],
  ['127.0.0.1', 'http://zorvex.halden.example', here, {}, false],
  ['127.0.0.1', here, 'https://zorvex.halden.example', {}, false],
  ['127.0.0.1', here, here, { 'X-Forwarded-For': '192.168.1.7' }, false],
  ['127.0.0.1', here, here, { via: '1.1 proxy' }, false],
])('judges a request from %s to %s, opened at %s, with %j', (from, url, address, headers, isHere) => {
  const request = new Request(`${url}/outbox`, { headers })
  const visit = { from, request, url: new URL(request.url) }
  expect(isAtThisMachine(visit, { trustsNetwork: false, address })).toBe(isHere)
})
