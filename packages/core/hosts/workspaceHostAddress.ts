import type { Workspace } from '~/packages/core/workspace/workspacesData'
import { platformDomain as ourDomain } from '~/packages/db/backendSettings'
import { sharedCookieDomain } from '~/packages/db/cookies'
import { buildWorkspaceHost, keptHostMiddleLabels, parseWorkspaceSubdomain } from './workspaceHost'

type Hosted = Pick<Workspace, 'slug' | 'platform_domain'> &
  Partial<Pick<Workspace, 'subdomain_suffix' | 'is_enterprise' | 'custom_domain'>>

/**
 * A path on the workspace's own host. Undefined when the page is there already, also by a domain of its own, and where
 * hosts do not share the sign-in: the person would have to sign in again.
 */
export function workspaceHostAddress(
  workspace: Hosted,
  hostname: string,
  path: string,
  /** Undefined while it is not known: the page then stays. */
  tieredEnabled: boolean | undefined,
  platformDomain = ourDomain,
): string | undefined {
  const { slug, platform_domain: domain, custom_domain } = workspace
  if (!sharedCookieDomain(hostname, platformDomain) || !slug || tieredEnabled === undefined) return undefined
  const host = buildWorkspaceHost({
    slug,
    platformDomain: domain,
    subdomainSuffix: workspace.subdomain_suffix,
    isEnterprise: workspace.is_enterprise,
    tieredEnabled,
    preserveMiddleParts: keptHostMiddleLabels(hostname, parseWorkspaceSubdomain(hostname).slug, platformDomain),
    currentHost: hostname,
  })
  if ([host, custom_domain].includes(hostname)) return undefined
  return `https://${host}${path}`
}
