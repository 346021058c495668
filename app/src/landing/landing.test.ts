import { expect, it } from 'vitest'
import { workspaceHostAddress } from '~/packages/core/hosts/workspaceHostAddress'
import { landingAddress } from './landing'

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
  ['zorvex.example', 'https://halden.zorvex.example/home?tab=x', false],
  ['fjord.me.zorvex.example', 'https://halden.me.zorvex.example/home?tab=x'],
  ['fjord.staging.zorvex.example', 'https://halden.staging.zorvex.example/home?tab=x'],
  ['halden.zorvex.example', undefined],
  ['127.0.0.1', undefined],
])('moves a workspace opened at %s to %s', (hostname, address, isTiered = true) => {
  const workspace = { slug: 'halden', platform_domain: 'zorvex.example' }
  expect(workspaceHostAddress(workspace, hostname, '/home?tab=x', isTiered, 'zorvex.example')).toBe(address)
})
