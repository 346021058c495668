import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { logosOfSettings } from '~/shared/brand/brandKits'
import { useDefaultBrandLogo } from '~/shared/brand/useBrandKits'

/** The logo of the usual brand kit, else that of the settings. */
export function useBrandLogo(): string | null {
  const { currentWorkspace } = useCurrentWorkspace()
  const { logoUrl } = useDefaultBrandLogo()
  return logoUrl ?? logosOfSettings(currentWorkspace?.settings)[0] ?? null
}
