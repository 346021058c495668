import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'

/** Nothing stands at the address. The website says so to people without an account, and has a search. */
function isMiss(): boolean {
  const [page] = performance.getEntriesByType('navigation')
  return page instanceof PerformanceNavigationTiming && page.responseStatus === 404
}

/** People without an account meet on the page for visitors, which is small. Nothing of the application is fetched for them. */
export function leadGuests(): void {
  if (isMiss() && !hasLikelySession()) return location.replace(`/en${location.pathname}`)
  const [, code] = /^\/chat\/meet\/([^/]+)$/.exec(location.pathname) ?? []
  if (code && !hasLikelySession() && !location.hash.includes('access_token')) location.replace(`/p/meet/${code}`)
}
