import { hostRegistry, isHostUnder, isLocalHost, type HostRegistry } from './hostRegistry'

/** Whether the page runs where customers use it, so that workspaces can be opened on hosts of their own. */
export function isLiveProductHost(
  host: string = globalThis.location?.hostname ?? '',
  registry: HostRegistry = hostRegistry,
): boolean {
  if (isHostUnder(host, registry.platformDomain)) return !/sandbox|staging|preview/.test(host)
  return [...registry.brandDomains.keys()].some((domain) => isHostUnder(host, domain))
}

/** Whether an address leads to the platform itself, so that people may be sent there with their sign-in. */
export function isTrustedUrl(address: string, registry: HostRegistry = hostRegistry): boolean {
  const url = URL.parse(address)
  if (!url || !['http:', 'https:'].includes(url.protocol)) return false
  const domains = [registry.platformDomain, ...registry.brandDomains.keys()]
  return isLocalHost(url.hostname) || domains.some((domain) => isHostUnder(url.hostname, domain))
}
