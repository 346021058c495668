/** The pages that an edition offers, by the beginnings of their addresses; one that is not named here offers all. */
const offers: Record<string, string[] | undefined> = {
  pdfeditor: ['/auth', '/create', '/settings', '/home', '/p', '/embed'],
}

export function isOffered(flavour: string, pathname: string): boolean {
  const prefixes = offers[flavour]
  return !prefixes || pathname === '/' || prefixes.some((prefix) => `${pathname}/`.startsWith(`${prefix}/`))
}
