import { useEffect } from 'react'
import { showBrandStyles } from '~/packages/core/theme/brandStyles'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { brandThemeVariables } from '~/shared/brand/brandTheme'

function rule(selector: string, primary: string, isDark: boolean): string {
  const variables = brandThemeVariables({ auto_accessibility: true, colors: { primary } }, isDark)
  const lines = Object.entries(variables).map(([name, value]) => `${name}:${value}`)
  return lines.length > 0 ? `${selector}{${lines.join(';')}}` : ''
}

/** Paints the main action, the current place and the like in the colour that the workspace has chosen. */
export function WorkspaceColors() {
  const { branding, loading } = useWorkspaceBranding()
  const { primary_color: primary = '' } = branding
  useEffect(() => {
    if (loading) return
    // The frame is dark in both themes.
    showBrandStyles(rule('html:root', primary, false) + rule('html.dark,html .on-ink', primary, true))
  }, [loading, primary])
  return null
}
