import { expect, it } from 'vitest'
import { installSteps } from './installSteps'

const mac = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)'
const phone = 'Mozilla/5.0 (Linux; Android 15; K)'

it.each([
  ['a tablet that calls itself a computer', `${mac} AppleWebKit/605.1.15 Version/18.0 Safari/605.1.15`, 5, 'iosShare'],
  ['a Mac', `${mac} AppleWebKit/605.1.15 Version/18.0 Safari/605.1.15`, 0, 'safariFile'],
  ['a phone', `${phone} AppleWebKit/537.36 Chrome/140.0 Mobile Safari/537.36`, 5, 'menuLine'],
  ['a computer', `${mac} AppleWebKit/537.36 Chrome/140.0 Safari/537.36`, 0, 'chromeSign'],
  ['a browser that cannot', `${mac} Gecko/20100101 Firefox/142.0`, 0, undefined],
])('explains %s by its own steps', (_, userAgent, maxTouchPoints, first) => {
  expect(installSteps({ userAgent, maxTouchPoints })[0]?.key).toBe(first && `help:install.${first}`)
})
