import { useWorkspaceColor } from '~/modules/legal/services/signing/useBrandColorVariables'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import type { SigningSettings } from './signingSettings'

/** The name and colour that signers see: chosen for signing, else those of the workspace. The server asks in the same order. */
export function useSigningBrand(own: SigningSettings) {
  const { currentWorkspace } = useCurrentWorkspace()
  const usual = useWorkspaceColor()
  return {
    color: own.branding_primary_color || usual,
    workspace: {
      name: own.branding_company_name.trim() || currentWorkspace?.name || '',
      logo_url: currentWorkspace?.logo_url,
      brand_logo_url: currentWorkspace?.brand_logo_url,
      favicon_url: currentWorkspace?.favicon_url,
      brand_favicon_url: currentWorkspace?.brand_favicon_url,
    },
  }
}
