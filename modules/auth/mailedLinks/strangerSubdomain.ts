import { parseWorkspaceSubdomain } from '~/packages/core/hosts/workspaceHost'
import { buildPlatformUrl } from '~/packages/core/hosts/platformAddress'
import { backendClient } from '~/packages/db/backendClient'

/** The same page on the platform's own host, for a person who came back on the host of a workspace that is not theirs. */
export async function strangerSubdomainRedirect(userId: string, path: string): Promise<string | undefined> {
  const { slug } = parseWorkspaceSubdomain()
  if (!slug) return undefined
  const memberships = backendClient.from('memberships').select('workspace:workspaces(slug)')
  const { data } = await memberships.eq('user_id', userId).eq('status', 'active')
  if (!data || data.some(({ workspace }) => workspace?.slug === slug)) return undefined
  console.log('[AuthCallback] OAuth landed on stranger subdomain', slug, '— redirecting to apex')
  return buildPlatformUrl(path)
}
