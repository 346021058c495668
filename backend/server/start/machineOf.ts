import type { Place } from '~/backend/server/backend'

const plain = (address: string) => address.trim().replace(/^::ffff:/, '')

/** The machine that a request came from. Anybody can claim to pass it on for others: only the word of known proxies counts. */
export function machineOf(address: string, forwardedFor: string | null, proxies: string[]): string {
  const way = [...(forwardedFor?.split(',') ?? []), address].map(plain)
  return way.findLast((machine) => !proxies.includes(machine)) ?? plain(address)
}

/** City and country of a visitor, which only a known proxy can tell. */
export function placeOf(address: string, headers: Headers, proxies: string[]): Place | undefined {
  if (!proxies.includes(plain(address))) return undefined
  const read = (name: string) => headers.get(name)?.slice(0, 100) || null
  return { city: read('x-client-city'), country: read('x-client-country') }
}
