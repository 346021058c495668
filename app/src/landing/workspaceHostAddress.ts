import { buildWorkspaceHost, type HostedWorkspace } from '~/packages/core/hosts/workspaceHost'
import { sharedCookieDomain } from '~/packages/db/cookies'

type Place = Pick<Location, 'hostname' | 'pathname' | 'search'>

/**
 * The same page on the workspace's own host. Undefined when it is there already, also by a domain of its own, and where
 * hosts do not share the sign-in: the person would have to sign in again.
 */
export function workspaceHostAddress(
  workspace: HostedWorkspace & { customDomain?: string | null },
  { hostname, pathname, search }: Place,
  platformDomain: string,
): string | undefined {
  if (!sharedCookieDomain(hostname, platformDomain) || !workspace.slug) return undefined
  const host = buildWorkspaceHost({ ...workspace, tieredEnabled: true, currentHost: hostname })
  if ([host, workspace.customDomain].includes(hostname)) return undefined
  return `https://${host}${pathname}${search}`
}
