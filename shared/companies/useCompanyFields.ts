import { useMemo } from 'react'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { primaryCompany } from './companies'
import { companyFieldLabels, resolveCompanyField } from '~/packages/core/workspace/companyFields'
import { useWorkspaceEntities } from './useWorkspaceEntities'

/** What the companies of the workspace say of themselves: by the field for the primary one, by `id:field` for each. */
export function useCompanyFields() {
  const { entities, isLoading, error } = useWorkspaceEntities()
  const { settings, loading } = useWorkspaceSettings('company_details')
  const isKnown = !isLoading && !error && !loading
  const values = useMemo(() => {
    // Half of it would be other words, which texts would take over.
    if (!isKnown) return new Map<string, string>()
    const primary = primaryCompany(entities)
    return new Map(
      Object.keys(companyFieldLabels).flatMap((field) => [
        [field, resolveCompanyField(field, primary, settings)],
        ...entities.map((entity) => [`${entity.id}:${field}`, resolveCompanyField(field, entity, settings)] as const),
      ]),
    )
  }, [isKnown, entities, settings])
  return { values, labels: companyFieldLabels }
}
