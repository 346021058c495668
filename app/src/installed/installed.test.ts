import { expect, it } from 'vitest'
import { manifestFiles } from '~/tools/hosting/manifests'
import { inSurface } from './inSurface'
import { standaloneAddress } from './standaloneWindow'
import { surfaceOf } from './surfaces'

const begin = { search: '', isStandaloneDisplay: true, windowAppMarker: null, legacyMailFlag: false }

it.each([
  ['the chat after a sign-in', { pathname: '/home', windowAppMarker: '1' }, '/chat?app=1'],
  ['the chat where it is', { pathname: '/chat/7', windowAppMarker: '1' }, undefined],
  ['the former mail application', { pathname: '/', legacyMailFlag: true }, '/intelligence/mail?app=mail'],
  ['the whole application', { pathname: '/home' }, undefined],
  ['a tab of the browser', { pathname: '/home', windowAppMarker: '1', isStandaloneDisplay: false }, undefined],
])('opens %s', (_, window, address) => {
  expect(standaloneAddress({ ...begin, ...window })).toBe(address)
})

it('offers to install only what is there', () => {
  const paths = ['/home', '/chat', '/chat/:id', '/intelligence/mail']
  const files = manifestFiles(paths)
  expect(Object.keys(files)).toEqual(['manifest.json', 'manifest-chat.webmanifest', 'manifest-mail.webmanifest'])
  const { start_url, shortcuts } = JSON.parse(files['manifest.json']!)
  expect([start_url, shortcuts.length]).toEqual(['/essentials/chat', 3])
  expect(JSON.parse(manifestFiles(['/home'])['manifest.json']!)).toMatchObject({ start_url: '/home', shortcuts: [] })

  const routes = paths.map((path) => ({ path }))
  expect(surfaceOf('/intelligence/calendar/week', routes).manifest).toBe('/manifest-mail.webmanifest')
  expect(surfaceOf('/centre', routes).manifest).toBe('/manifest.json')
})

const channel = '123e4567-e89b-12d3-a456-426614174000'
it.each([
  [`/chat/${channel}?messageId=m1&threadReply=m2`, '/centre', `/centre?channelId=${channel}&thread=m1`],
  [`/catch-up?notice=n1&channel=${channel}`, '/centre', `/centre?channelId=${channel}`],
  [`/chat/${channel}`, '/home', `/chat/${channel}`],
  ['/customers/deals', '/centre', '/customers/deals'],
])('opens %s from %s as %s', (path, here, shown) => expect(inSurface(path, here)).toBe(shown))
