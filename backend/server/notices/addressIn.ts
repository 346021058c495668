/** Where news lead, in the workspace that they are about: their reader may have another one open. */
export function addressIn(workspace: string | null, link: string | null, otherwise: string): string {
  const { pathname, searchParams, hash } = new URL(link?.startsWith('/') ? link : otherwise, 'https://page')
  if (workspace && !searchParams.has('workspace')) searchParams.set('workspace', workspace)
  return pathname + (searchParams.size > 0 ? `?${searchParams}` : '') + hash
}
