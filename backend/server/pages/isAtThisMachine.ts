import type { Backend, Visit } from '~/backend/server/backend'

const ownNames = new Set(['127.0.0.1', 'localhost', '[::1]'])
const ownMachine = /^(::ffff:)?127\.|^::1$/
/** Only a proxy adds these. */
const forwarding = /^(forwarded|via|x-forwarded(-.+)?|x-original-.+|x-real-ip|(.+-)?client-ip|.+-connecting-ip)$/

/**
 * Some pages give away what only the person at this machine may know. The name in the address counts too: another site
 * can point a name of its own here. A proxy on this machine passes on requests from everywhere, and may call the server by
 * its local name: then its headers tell, or the address at which people open the application.
 */
export function isAtThisMachine(
  { from, url, request }: Visit,
  { trustsNetwork, address }: Pick<Backend, 'trustsNetwork' | 'address'>,
): boolean {
  if (trustsNetwork) return true
  const names = [url.hostname, new URL(address).hostname]
  const isForwarded = [...request.headers.keys()].some((name) => forwarding.test(name))
  return ownMachine.test(from) && names.every((name) => ownNames.has(name)) && !isForwarded
}
