import { expect, it } from 'vitest'
import { parseUserAgent } from './sharingAnalytics'

it.each([
  ['Mozilla/5.0 (iPad; CPU OS 19_2 like Mac OS X) Version/19.2 Mobile/15E148 Safari/604.1', 'tablet', 'Safari'],
  ['Mozilla/5.0 (Linux; Android 16; Pixel 9) Chrome/142.0 Mobile Safari/537.36', 'mobile', 'Chrome'],
  ['Mozilla/5.0 (Windows NT 10.0) Chrome/142.0 Safari/537.36 Edg/142.0', 'desktop', 'Edge'],
  ['Mozilla/5.0 (X11; Linux x86_64; rv:146.0) Gecko/20100101 Firefox/146.0', 'desktop', 'Firefox'],
  ['', 'desktop', 'Unknown'],
  [null, 'desktop', 'Unknown'],
])('knows %s', (agent, device, browser) => {
  expect(parseUserAgent(agent)).toEqual({ device, browser })
})
