import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'

/** People without an account meet on the page for visitors, which is small. Nothing of the application is fetched for them. */
export function leadGuests(): void {
  const [, code] = /^\/chat\/meet\/([^/]+)$/.exec(location.pathname) ?? []
  if (code && !hasLikelySession() && !location.hash.includes('access_token')) location.replace(`/p/meet/${code}`)
}
