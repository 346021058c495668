import { expect, it } from 'vitest'
import { landingAddress } from './landing'
import { workspaceHostAddress } from './workspaceHostAddress'

const home = { pathname: '/home', search: '' }
const withTab = { pathname: '/home', search: '?tab=x' }

it.each([
  ['/customers', withTab, '/customers?tab=x'],
  ['/customers?view=a', withTab, '/customers?view=a&tab=x'],
  ['/customers', home, '/customers'],
  ['/home', withTab, undefined],
  ['//other.example', home, undefined],
  ['https://other.example', home, undefined],
  [null, home, undefined],
])('lands by the route %s from %o at %s', (route, here, address) => {
  expect(landingAddress(route, here)).toBe(address)
})

it.each([
  ['zorvex.example', 'https://halden.me.zorvex.example/home?tab=x'],
  ['fjord.me.zorvex.example', 'https://halden.me.zorvex.example/home?tab=x'],
  ['halden.zorvex.example', undefined],
  ['127.0.0.1', undefined],
])('moves a workspace opened at %s to %s', (hostname, address) => {
  const workspace = { slug: 'halden', platformDomain: 'zorvex.example' }
  expect(workspaceHostAddress(workspace, { ...withTab, hostname }, 'zorvex.example')).toBe(address)
})
