import { buildSettings } from '~/packages/core/buildSettings'
import { detectSiteHost, type SiteHostInfo } from '~/packages/core/hosts/detectSiteHost'
import { isHostUnder, isLocalHost } from '~/packages/core/hosts/hostRegistry'

/** The same once the domains of brands are known. Only where the page stands on none of our own they are asked for. */
export async function readSiteHost(): Promise<SiteHostInfo> {
  const { hostname } = location
  if (!isLocalHost(hostname) && !isHostUnder(hostname, buildSettings.publicSite)) {
    const { bootstrapBrandRegistry } = await import('~/packages/core/brand/brandRegistry')
    await bootstrapBrandRegistry()
  }
  return detectSiteHost()
}
