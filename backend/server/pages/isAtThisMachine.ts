import type { Backend, Visit } from '~/backend/server/backend'

const ownNames = new Set(['127.0.0.1', 'localhost', '[::1]'])
const ownMachine = /^(::ffff:)?127\.|^::1$/

/**
 * Some pages give away what only the person at this machine may know. The name in the address counts too: another site
 * can point a name of its own here, and a proxy on this machine passes on requests from everywhere.
 */
export function isAtThisMachine({ from, url }: Pick<Visit, 'from' | 'url'>, backend: Pick<Backend, 'trustsNetwork'>) {
  return backend.trustsNetwork || (ownMachine.test(from) && ownNames.has(url.hostname))
}
