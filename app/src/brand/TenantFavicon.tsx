import { useEffect } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { applyWorkspaceFavicon } from './applyWorkspaceFavicon'

/** Marks the browser's tab with the sign of the workspace, as long as it is open. */
export function TenantFavicon() {
  const { currentWorkspace: workspace } = useCurrentWorkspace()
  useEffect(() => {
    if (workspace) void applyWorkspaceFavicon(workspace)
  }, [workspace])
  useEffect(() => () => void applyWorkspaceFavicon(null), [])
  return null
}
