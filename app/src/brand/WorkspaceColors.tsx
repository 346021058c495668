import { useEffect } from 'react'
import { showBrandStyles } from '~/packages/core/theme/brandStyles'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { brandRules } from '~/shared/brand/brandRules'

/** Paints the main action, the current place and the like in the colour that the workspace has chosen. */
export function WorkspaceColors() {
  const { branding, loading } = useWorkspaceBranding()
  const { primary_color: primary = '' } = branding
  useEffect(() => {
    if (loading) return
    showBrandStyles(brandRules(primary))
  }, [loading, primary])
  return null
}
