import { buildSettings } from '~/packages/core/buildSettings'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { tabText } from '~/packages/db/textStore'

const startedKey = 'zorvex:started'

/** The website begins there, in a document of its own. */
export const siteHome = '/en'

/** Where the bare address leads: a visitor to the start of this edition, once a tab, and everybody else home. */
export function startAddress(): string {
  const { startPath } = buildSettings
  if (hasLikelySession()) return '/home'
  if (startPath === '/') return siteHome
  if (tabText.get(startedKey) === '1') return '/home'
  tabText.set(startedKey, '1')
  return startPath
}

/** The route with the query that the person came with; undefined when it leads nowhere else within the application. */
export function landingAddress(route: unknown, here: { pathname: string; search: string }): string | undefined {
  if (typeof route !== 'string' || !/^\/(?![/\\])/.test(route)) return undefined
  if (route.split('?')[0] === here.pathname) return undefined
  const query = here.search.slice(1)
  return query ? `${route}${route.includes('?') ? '&' : '?'}${query}` : route
}

let entry: string | undefined

/** Remembers the first page that a signed-in person opens. */
export function noteArrival(pathname: string): void {
  entry ??= pathname
}

/** True once a page load, and only for who came in by this page: a later click on Home shows Home. */
export function takeArrival(pathname: string): boolean {
  const isArriving = entry === pathname
  entry = ''
  return isArriving
}
