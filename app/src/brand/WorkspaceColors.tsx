import { useEffect } from 'react'
import { showBrandStyles } from '~/packages/core/theme/brandStyles'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { brandRules } from '~/shared/brand/brandRules'

/** Paints the main action, the current place and the like in the colour that the workspace has chosen. */
export function WorkspaceColors() {
  const { currentWorkspace, loading } = useCurrentWorkspace()
  const primary = currentWorkspace?.brand_primary_color ?? ''
  useEffect(() => {
    if (loading) return
    showBrandStyles(brandRules(primary))
  }, [loading, primary])
  return null
}
