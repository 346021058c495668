/** A path of this application out of an address that anyone may have written; undefined for every other address. */
export function ownPath(address: string | null): string | undefined {
  if (!address?.startsWith('/')) return undefined
  const here = 'https://here.invalid'
  const url = URL.parse(address, here)
  return url?.origin === here ? url.pathname + url.search + url.hash : undefined
}
