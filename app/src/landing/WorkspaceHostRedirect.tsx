import { type ReactNode, useEffect } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { platformDomain } from '~/packages/db/backendSettings'
import { RootLoadingScreen } from '~/app/src/RootLoadingScreen'
import { workspaceHostAddress } from './workspaceHostAddress'

const pause = 500

/** Moves the page to the workspace's own host, where workspaces have hosts. */
export function WorkspaceHostRedirect({ children }: { children: ReactNode }) {
  const { currentWorkspace: workspace } = useCurrentWorkspace()
  const address =
    workspace?.slug &&
    workspaceHostAddress(
      {
        slug: workspace.slug,
        platformDomain: workspace.platform_domain,
        subdomainSuffix: workspace.subdomain_suffix,
        isEnterprise: workspace.is_enterprise,
        customDomain: workspace.custom_domain,
      },
      location,
      platformDomain,
    )
  useEffect(() => {
    if (!address) return
    const timer = setTimeout(() => location.replace(address), pause)
    return () => clearTimeout(timer)
  }, [address])
  return address ? <RootLoadingScreen /> : children
}
