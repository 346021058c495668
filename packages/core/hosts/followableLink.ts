import { hostRegistry, isHostUnder, type HostRegistry } from './hostRegistry'

const followed = ['http:', 'https:', 'mailto:', 'tel:']

export type FollowableLink = { path: string } | { address: string }

/**
 * Where a link that came from outside leads: to a page of this application or to another address. Whatever would run
 * in the page, or open something else, leads nowhere.
 */
export function followableLink(
  link: string,
  origin: string,
  registry: HostRegistry = hostRegistry,
): FollowableLink | undefined {
  const url = URL.parse(link, origin)
  if (!url || !followed.includes(url.protocol)) return undefined
  const domains = [registry.platformDomain, ...registry.brandDomains.keys()]
  const isOurs =
    url.origin === origin || (url.protocol === 'https:' && domains.some((one) => isHostUnder(url.hostname, one)))
  if (!isOurs) return { address: url.href }
  // Two slashes would name another host again.
  return { path: url.pathname.replace(/^\/+/, '/') + url.search + url.hash }
}
