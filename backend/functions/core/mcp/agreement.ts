import type { Backend } from '~/backend/server/backend'
import { ownOrigins } from '~/backend/server/ownAddress'
import { endpointOf } from './assistants'

/** A refusal in the words of the protocol by which applications ask for access. */
export const refuseAssistant = (status: number, error: string, error_description: string): Response =>
  Response.json({ error, error_description }, { status, headers: { 'cache-control': 'no-store' } })

const ownMachine = ['localhost', '127.0.0.1', '[::1]']

/** Codes travel encrypted, or do not leave the machine of the person. */
export function isReturnAddress(address: string): boolean {
  const url = URL.parse(address)
  if (!url || url.hash || url.username || url.password) return false
  return url.protocol === 'https:' || (url.protocol === 'http:' && ownMachine.includes(url.hostname))
}

/** Tokens are made for this endpoint alone. Older applications do not say for which one they want theirs. */
export function isForUs(resource: string | null | undefined, backend: Pick<Backend, 'address'>): boolean {
  if (!resource) return true
  const url = URL.parse(resource)
  const own = new URL(endpointOf(backend))
  return (
    url !== null && ownOrigins(backend.address).includes(url.origin) && url.pathname.replace(/\/$/, '') === own.pathname
  )
}
