import { primaryCompany } from '~/shared/companies/companies'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { usePlaceOfWork } from './usePlaceOfWork'

/** In what somebody is paid. Until their pay is known, as others of the company. */
export function useSalaryCurrency() {
  const placeOf = usePlaceOfWork()
  const { entities } = useWorkspaceEntities()
  return (employee: { salary_currency: string | null; entity_id?: string | null } | null | undefined): string =>
    employee?.salary_currency ??
    placeOf(entities.find(({ id }) => id === employee?.entity_id) ?? primaryCompany(entities)).currency
}
