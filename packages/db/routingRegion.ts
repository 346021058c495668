import { platformDomain } from './backendSettings'
import { pageCookies, sharedCookieDomain, type Cookies } from './cookies'
import { localText, readJson, type TextStore } from './textStore'
import { readTokenClaims } from './tokenClaims'

/** The header and connection parameter that lead a request to the deployment holding a person's data. */
export const regionHeader = 'x-zorvex-region'

const storedKey = 'zorvex-region'
const cookieName = 'zorvex_region'
const year = 365 * 24 * 3600

/** The deployments that hold data; a build setting, the usual one first. */
export const dataRegions: { id: string }[] = (import.meta.env.VITE_DATA_REGIONS || 'us-east')
  .split(',')
  .map((id: string) => ({ id: id.trim() }))

function claimedRegion(token: string | null | undefined): string | undefined {
  const claims = readTokenClaims(token)
  const region = claims?.region ?? claims?.app_metadata?.region
  return typeof region === 'string' && region ? region : undefined
}

/** Access tokens kept in the browser: the shared one first, then those of the backend client. */
export function storedAccessTokens(local: TextStore, cookies: Cookies): string[] {
  const keys = local.keys().filter((key) => /^sb-.*-auth-token$/.test(key))
  const sessions = keys.map((key) => readJson<{ access_token?: string }>(local.get(key))?.access_token)
  return [cookies.get('omnar_access'), ...sessions].filter((token): token is string => Boolean(token))
}

/** The region chosen for this browser, else the one that its tokens name; empty when none is known. */
export function readRegion(local: TextStore, cookies: Cookies): string {
  const chosen = cookies.get(cookieName) || local.get(storedKey)
  return chosen || storedAccessTokens(local, cookies).map(claimedRegion).find(Boolean) || ''
}

export function getRoutingRegion(): string {
  if (typeof document === 'undefined') return ''
  const region = readRegion(localText, pageCookies)
  if (region && localText.get(storedKey) !== region) keepRegion(region)
  return region
}

/** Adds the given region to a request, else the browser's own. Without either the headers stay as they are. */
export function applyRegionHeader<T extends Record<string, string>>(headers: T, region?: string | null): T {
  const chosen = region || getRoutingRegion()
  return chosen ? Object.assign(headers, { [regionHeader]: chosen }) : headers
}

/** Remembers a region for this browser; an empty text forgets it. */
export function keepRegion(region: string): void {
  const domain = sharedCookieDomain(location.hostname, platformDomain)
  pageCookies.set(cookieName, region, region ? year : 0, domain)
  if (region) localText.set(storedKey, region)
  else localText.remove(storedKey)
}
