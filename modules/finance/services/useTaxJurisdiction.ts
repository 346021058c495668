import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { fallbackRegion, resolveTaxRegion, storedRegion, taxTemplates, type TaxTemplate } from './taxRegions'

/** The region whose taxes and accounts the workspace uses. */
export function useTaxJurisdiction() {
  const { currentWorkspace, loading } = useCurrentWorkspace()
  const settings = currentWorkspace?.settings
  const region = loading ? null : (storedRegion(settings) ?? fallbackRegion)
  const template: TaxTemplate = taxTemplates[region ?? fallbackRegion]
  return {
    region,
    template,
    isLoading: loading,
    /** What fits a workspace that has not chosen yet. */
    resolveSuggested: () =>
      resolveTaxRegion(settings, currentWorkspace?.country_code ?? undefined, globalThis.navigator?.language),
  }
}
