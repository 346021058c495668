/** The page that an address names, whatever host it was written for. */
export function inAppPath(address: string, origin: string): string {
  const url = URL.parse(address, origin)
  // Two slashes would name another host again.
  return url ? url.pathname.replace(/^\/+/, '/') + url.search + url.hash : '/'
}
