import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { resolveBrandingSource } from '~/shared/documents/brandingSource'
import { logoAddress } from './companies'
import { chosenCompany } from './useSelectedEntity'
import { useWorkspaceEntities } from './useWorkspaceEntities'

/** How the papers of one of our companies look. Without an id, or with one that is gone, it is the primary company. */
export function useEntityBranding(entityId: string | null = null) {
  const { branding: workspace } = useWorkspaceBranding()
  const { entities, isLoading } = useWorkspaceEntities()
  const resolve = (id: string | null) => {
    const entity = chosenCompany(entities, id)
    return {
      entity,
      ...resolveBrandingSource(entity && { ...entity, logo_url: logoAddress(entity.logo_url) }, workspace),
    }
  }
  return {
    ...resolve(entityId),
    isLoading,
    /** The same, with the name under which the company signs. */
    resolveForEntity: (id: string | null = null) => {
      const found = resolve(id)
      const company_name = found.entity?.legal_name || found.entity?.entity_name || workspace.company_name
      return { ...found, branding: { ...found.branding, company_name } }
    },
  }
}
