import { beforeAll, expect, it } from 'vitest'
import { detectSiteHost } from './detectSiteHost'
import { followableLink } from './followableLink'
import { guardRoute } from './guardRoute'
import { hostRegistry } from './hostRegistry'
import { buildHubLink } from './hubLink'
import { checkProtectedWorkspaceName } from './protectedNames'
import { returnAddress } from './returnAddress'
import { buildStoreEmbedSnippet, readStoreEmbed } from './storeEmbed'
import { isLiveProductHost, isTrustedUrl } from './trustedHosts'
import {
  buildViewAsUrl,
  buildWorkspaceHost,
  keptHostMiddleLabels,
  parseWorkspaceSubdomain,
  validateWorkspaceSlug,
} from './workspaceHost'

const platformDomain = 'zorvex.example'
const registry = { platformDomain, brandDomains: new Map([['kiln.example', 'kiln']]) }
beforeAll(() => {
  hostRegistry.platformDomain = platformDomain
})

it.each([
  ['halden.zorvex.example', 'halden'],
  ['halden.me.zorvex.example', 'halden'],
  ['halden.kiln.example', 'halden'],
  ['zorvex.example', null],
  ['www.zorvex.example', null],
  ['ab.zorvex.example', null],
  ['a_b_c.zorvex.example', null],
  ['haldenzorvex.example', null],
  ['127.0.0.1', null],
])('finds the workspace of %s', (host, slug) => {
  expect(parseWorkspaceSubdomain(host, registry).slug).toBe(slug)
})

it.each([
  ['Halden-2', null],
  [' ab ', 'Must be at least 3 characters'],
  ['-halden', 'Must start with a letter or number'],
  ['halden-', 'Must end with a letter or number'],
  ['hal den', 'Only lowercase letters, numbers, and hyphens'],
  ['hal--den', 'No consecutive hyphens'],
])('checks the address "%s"', (slug, problem) => {
  expect(validateWorkspaceSlug(slug)).toBe(problem)
})

it.each([
  [{}, 'halden.me.zorvex.example'],
  [{ subdomainSuffix: ' eu ' }, 'halden.eu.zorvex.example'],
  [{ isEnterprise: true }, 'halden.zorvex.example'],
  [{ tieredEnabled: false, platformDomain: 'kiln.example' }, 'halden.kiln.example'],
  [{ preserveMiddleParts: ['staging', 'me'] }, 'halden.staging.zorvex.example'],
  [{ currentHost: 'Halden.any.zorvex.example' }, 'Halden.any.zorvex.example'],
])('builds a host with %o', (options, host) => {
  expect(buildWorkspaceHost({ slug: 'halden', tieredEnabled: true, ...options })).toBe(host)
})

it('keeps the stage of the present host, not its workspace', () => {
  expect(keptHostMiddleLabels('staging.preview.me.zorvex.example', 'staging', platformDomain)).toEqual(['preview'])
})

it('leads to a view as a member, without a name where there is no person', () => {
  const view = { slug: 'halden', tieredEnabled: false, workspaceId: 'w1', workspaceName: 'Halden Ceramics' }
  const extraParams = { token: 'a b', region: null }
  expect(buildViewAsUrl({ ...view, userName: 'Maya', path: 'settings', extraParams })).toBe(
    'https://halden.zorvex.example/settings?viewAs=w1&viewAsName=Halden+Ceramics&token=a+b',
  )
})

it.each([
  [{ reason: 'app_not_enabled', targetApp: 'mail', lang: 'no' }, '?reason=app_not_enabled&app=mail&lang=no'],
  [
    { token: 'secret', tenantId: '', userId: 'maya', brandName: 'My Glimmora' },
    '?token=secret&user_id=maya&brand=glimmora',
  ],
])('leads to the hub with %o, and nowhere else', (link, query) => {
  expect(buildHubLink('https://hub.zorvex.example/start', link)).toBe(`https://hub.zorvex.example/start${query}`)
  expect([buildHubLink('https://hub.other.example', link), buildHubLink('', link)]).toEqual([undefined, undefined])
})

it.each([
  ['/files?folder=a%20b#top', '/files?folder=a%20b#top'],
  ['/files?from=https://other.example', '/files?from=https://other.example'],
  ['https://halden.example/files', '/files'],
  ['halden.example/files?view=table', '/files?view=table'],
  ['https://shop.zorvex.example/orders', 'https://shop.zorvex.example/orders'],
  ['zorvex.example/orders', 'https://zorvex.example/orders'],
  ['//halden.example//other.example', '/other.example'],
  ['//other.example', undefined],
  ['/\\other.example', undefined],
  ['/\t/other.example', undefined],
  ['/.//other.example', '/other.example'],
  ['https://other.example/zorvex.example', undefined],
  ['javascript://zorvex.example/%0aalert(1)', undefined],
  ['%2Ffiles', undefined],
  ['', undefined],
])('leads back to %s as %s', (value, address) => {
  expect(returnAddress(value, 'https://halden.example')).toBe(address)
})

it.each([
  ['https://halden.zorvex.example/home', true],
  ['https://kiln.example', true],
  ['http://127.0.0.1:4400/home', true],
  ['https://zorvex.example.other.example', false],
  ['https://notzorvex.example', false],
  ['javascript:alert(1)', false],
  ['/home', false],
])('trusts %s: %s', (address, isTrusted) => {
  expect(isTrustedUrl(address, registry)).toBe(isTrusted)
})

it('takes trial hosts for no place of customers', () => {
  const hosts = ['halden.zorvex.example', 'a.kiln.example', 'staging.zorvex.example', 'localhost']
  expect(hosts.map((host) => isLiveProductHost(host, registry))).toEqual([true, true, false, false])
})

it.each([
  [' Zor-vex ', 'platform'],
  ['A-b', 'brand'],
  ['Halden Ceramics', null],
  ['  ', null],
])('protects the name "%s"', (name, reason) => {
  expect(checkProtectedWorkspaceName(name).reason).toBe(reason)
})

const landing = { enabledAppIds: new Set(['epos']), isAllAppsIncluded: false, isOmnarAdmin: false }
const rules: Record<string, object> = {
  '/ops/payroll': { anyApp: ['Payroll'] },
  '/settings/team': { requiredRole: 'admin' },
}

it.each([
  ['a page for all', { pathname: '/customers', search: '?view=a', hash: '#b' }, '/customers?view=a#b'],
  ['an app that is off', { pathname: '/ops/payroll' }, '/home'],
  ['an app where all are on', { pathname: '/ops/payroll', isAllAppsIncluded: true }, '/ops/payroll'],
  ['a page above their role', { pathname: '/settings/team', role: 'editor' }, '/home'],
  ['a page of their role', { pathname: '/settings/team', role: 'owner' }, '/settings/team'],
  ['any page as an operator', { pathname: '/settings/team', isOmnarAdmin: true }, '/settings/team'],
  ['a single record, even as an operator', { pathname: '/create/editor/1', isOmnarAdmin: true }, '/home'],
])('lands on %s', (_, page, path) => {
  expect(guardRoute({ ...landing, ...page }, (pathname) => rules[pathname])).toBe(path)
})

it.each([
  ['/customers?tab=a#b', { path: '/customers?tab=a#b' }],
  ['https://halden.me.zorvex.example/wiki', { path: '/wiki' }],
  ['https://app.example//other.example', { path: '/other.example' }],
  ['//other.example/x', { address: 'https://other.example/x' }],
  ['/\\other.example', { address: 'https://other.example/' }],
  ['mailto:maya@halden.example', { address: 'mailto:maya@halden.example' }],
  [' JavaScript:alert(1)', undefined],
  ['java\nscript:alert(1)', undefined],
  ['data:text/html,x', undefined],
  ['https://', undefined],
])('follows the link %o to %o', (link, target) => {
  expect(followableLink(link, 'https://app.example', registry)).toEqual(target)
})

it.each([
  ['zorvex.example', 'https://zorvex.example', false],
  ['www.zorvex.example', 'https://zorvex.example', false],
  ['halden.zorvex.example', 'https://halden.zorvex.example', true],
  ['kiln.example', 'https://kiln.example', false],
  ['www.kiln.example', 'https://www.kiln.example', false],
  ['halden.kiln.example', 'https://halden.kiln.example', true],
  ['127.0.0.1', 'https://zorvex.example', false],
])('tells crawlers at %s of pages below %s', (hostname, base, forceNoIndex) => {
  const page = { hostname, origin: `https://${hostname}` }
  expect(detectSiteHost(page, registry, platformDomain)).toEqual({ base, forceNoIndex })
})

it.each([
  [{}, ''],
  [{ showCart: false }, '?cart=false'],
  [
    { theme: 'dark', layout: 'list', showCart: false, category: 'a"b' },
    '?theme=dark&layout=list&cart=false&category=a%22b',
  ],
] as const)('writes a store with %o into the page of another website, which reads the same', (wanted, query) => {
  const [, address = ''] =
    /src="([^"]*)"/.exec(buildStoreEmbedSnippet(wanted, 'https://zorvex.example/order/havn')) ?? []
  expect(address).toBe(`https://zorvex.example/order/havn/embed${query}`)
  expect(readStoreEmbed(new URL(address).search)).toEqual({ theme: 'auto', layout: 'grid', showCart: true, ...wanted })
})
