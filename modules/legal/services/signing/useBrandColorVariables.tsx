import { useEffect } from 'react'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { jsonObject } from '~/packages/db/jsonObject'
import { partRules } from '~/shared/brand/brandRules'
import { strictHslTriplet } from '~/packages/core/brand/brandTheme'

/** The colour that signers see, unless one was chosen for signing alone: that of the workspace. */
export function useWorkspaceColor(): string | null {
  const { currentWorkspace } = useCurrentWorkspace()
  const { primary_color: branded } = jsonObject(currentWorkspace?.settings.branding)
  return (typeof branded === 'string' && branded) || currentWorkspace?.brand_primary_color || null
}

/** While a page of signing is open, the colour of its workspace can be read from the document. Answers it. */
function useBrandColorVariables(): string | null {
  const { currentWorkspace } = useCurrentWorkspace()
  const usual = useWorkspaceColor()
  const { branding_primary_color: own } = currentWorkspace?.settings ?? {}
  const color = (typeof own === 'string' && own) || usual
  const triplet = strictHslTriplet(color)
  useEffect(() => {
    if (!color || !triplet) return
    const { style } = document.documentElement
    style.setProperty('--brand-primary', triplet)
    style.setProperty('--brand-primary-hex', color)
    return () => {
      style.removeProperty('--brand-primary')
      style.removeProperty('--brand-primary-hex')
    }
  }, [color, triplet])
  return triplet && color
}

/** Paints the page in the colour of the workspace, as its signers see it. The frame around it keeps its own. */
export function SigningColors() {
  const color = useBrandColorVariables()
  return color && <style>{partRules('main', color)}</style>
}
