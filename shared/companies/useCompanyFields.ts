import { useMemo } from 'react'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { primaryCompany } from './companies'
import { companyFieldLabels, resolveCompanyField } from './companyFields'
import { useWorkspaceEntities } from './useWorkspaceEntities'

/** What the companies of the workspace say of themselves: by the field for the primary one, by `id:field` for each. */
export function useCompanyFields() {
  const { entities } = useWorkspaceEntities()
  const { settings } = useWorkspaceSettings('company_details')
  const values = useMemo(() => {
    const primary = primaryCompany(entities)
    return new Map(
      Object.keys(companyFieldLabels).flatMap((field) => [
        [field, resolveCompanyField(field, primary, settings)],
        ...entities.map((entity) => [`${entity.id}:${field}`, resolveCompanyField(field, entity, settings)] as const),
      ]),
    )
  }, [entities, settings])
  return { values, labels: companyFieldLabels }
}
