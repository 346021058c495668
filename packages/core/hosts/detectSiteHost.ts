import { buildSettings } from '~/packages/core/buildSettings'
import { hostRegistry, isHostUnder } from './hostRegistry'

export type SiteHostInfo = {
  /** On which the addresses of the website are built that crawlers are told. */
  base: string
  /** Crawlers are to leave the page out: it stands elsewhere, too. */
  forceNoIndex: boolean
}

/** What the host of the page means for crawlers of the website. Pages that the build writes have none. */
export function detectSiteHost(
  page: Pick<Location, 'hostname' | 'origin'> | undefined = globalThis.location,
  { brandDomains } = hostRegistry,
  domain = buildSettings.publicSite,
): SiteHostInfo {
  const site = { base: `https://${domain}`, forceNoIndex: false }
  if (!page) return site
  const { hostname, origin } = page
  if (hostname === domain || hostname === `www.${domain}`) return site
  const brand = [...brandDomains.keys()].find((one) => isHostUnder(hostname, one))
  if (brand) return { base: origin, forceNoIndex: hostname !== brand && !hostname.startsWith('www.') }
  return isHostUnder(hostname, domain) ? { base: origin, forceNoIndex: true } : site
}
