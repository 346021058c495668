import { inAppPath } from './inAppPath'
import { isTrustedUrl } from './trustedHosts'

/**
 * Where a link says that its page leads back to: a path of our own, or the whole address of another place of the platform.
 * Nothing for all others, whatever they are written like.
 */
export function returnAddress(value: string, origin: string): string | undefined {
  const isWhole = value.includes('://') && !value.startsWith('/')
  const url = URL.parse(isWhole || /^\/(?!\/)/.test(value) ? value : `https://${value}`, origin)
  if (url?.origin === origin) return inAppPath(url.href, origin)
  return url && isTrustedUrl(url.href) ? url.href : undefined
}
