import { useEffect } from 'react'
import { useBrandConfig } from '~/packages/core/brand/useBrandConfig'
import { showBrandStyles } from '~/packages/core/theme/brandStyles'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { brandRules } from '~/shared/brand/brandRules'

/** Paints the main action, the current place and the like in the workspace's colour, else in that of its brand. */
export function WorkspaceColors() {
  const { currentWorkspace, loading } = useCurrentWorkspace()
  const own = currentWorkspace?.brand_primary_color
  const { row, isLoading } = useBrandConfig(own ? undefined : currentWorkspace?.brand_slug)
  const primary = own || (!row?.is_system && row?.accent_color) || ''
  useEffect(() => {
    if (loading || isLoading) return
    showBrandStyles(brandRules(primary))
  }, [loading, isLoading, primary])
  return null
}
