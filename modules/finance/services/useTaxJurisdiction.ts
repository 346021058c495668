import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { fallbackRegion, regionOfCompany, resolveTaxRegion, taxTemplates, type TaxTemplate } from './taxRegions'

/** The region whose taxes a company has: the chosen one, unless another is named. */
export function useTaxJurisdiction(companyId?: string | null) {
  const { currentWorkspace, loading } = useCurrentWorkspace()
  const { entities, selectedEntity, isLoading } = useSelectedEntity()
  const settings = currentWorkspace?.settings
  const company = companyId ? entities.find(({ id }) => id === companyId) : selectedEntity
  const region = loading || isLoading ? null : regionOfCompany(company, settings)
  const template: TaxTemplate = taxTemplates[region ?? fallbackRegion]
  return {
    company,
    region,
    template,
    isLoading: loading,
    /** What fits a workspace that has not chosen yet. */
    resolveSuggested: () =>
      resolveTaxRegion(settings, currentWorkspace?.country_code ?? undefined, globalThis.navigator?.language),
  }
}
