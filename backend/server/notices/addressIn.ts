import { backendPaths, visitorPaths } from '~/packages/core/hosts/servedPaths'

/** Where news lead, in the workspace that they are about: their reader may have another one open. */
export function addressIn(workspace: string | null, link: string | null, otherwise: string): string {
  const { pathname, searchParams, hash } = new URL(link?.startsWith('/') ? link : otherwise, 'https://page')
  if (workspace && !searchParams.has('workspace')) searchParams.set('workspace', workspace)
  return pathname + (searchParams.size > 0 ? `?${searchParams}` : '') + hash
}

/** Pages that belong to no company, and those for people outside. */
const elsewhere = [...visitorPaths, ...backendPaths, '/auth/', '/end-workspace']

/** A link of a message as a whole address. One into the application names the company that it is about. */
export function wholeLink(href: string, address: string, workspaceId: string | undefined): string {
  const url = new URL(href, address)
  const isInside = url.origin === new URL(address).origin && !elsewhere.some((path) => url.pathname.startsWith(path))
  if (workspaceId && isInside && !url.searchParams.has('workspace')) url.searchParams.set('workspace', workspaceId)
  return url.href
}
