import { isIP } from 'node:net'

/** "localhost" or a plain number, at which nothing else can stand. */
export const isNameless = (hostname: string): boolean =>
  hostname === 'localhost' || isIP(hostname.replace(/^\[|\]$/g, '')) !== 0

/** Whether pages at this host may be those of a website rather than the application: it is neither our own address nor this machine. */
export function isOtherHost(url: URL, home: string): boolean {
  const { hostname } = url
  return hostname !== new URL(home).hostname && !isNameless(hostname)
}
