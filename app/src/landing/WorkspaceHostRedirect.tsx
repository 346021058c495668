import { type ReactNode, useEffect } from 'react'
import { RootLoadingScreen } from '~/app/src/RootLoadingScreen'
import { useTieredHosts } from '~/packages/core/hosts/tieredHosts'
import { workspaceHostAddress } from '~/packages/core/hosts/workspaceHostAddress'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'

const pause = 500

/** Moves the page to the workspace's own host, where workspaces have hosts. */
export function WorkspaceHostRedirect({ children }: { children: ReactNode }) {
  const { currentWorkspace } = useCurrentWorkspace()
  const { hostname, pathname, search } = location
  const isTiered = useTieredHosts()
  const address = currentWorkspace && workspaceHostAddress(currentWorkspace, hostname, pathname + search, isTiered)
  useEffect(() => {
    if (!address) return
    const timer = setTimeout(() => location.replace(address), pause)
    return () => clearTimeout(timer)
  }, [address])
  return address ? <RootLoadingScreen /> : children
}
