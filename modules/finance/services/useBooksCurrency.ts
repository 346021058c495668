import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useBaseCurrency } from './useBaseCurrency'

/** In which currency a company keeps its books: the chosen one, unless another is named. `internal.books_currency` says the same. */
export function useBooksCurrency(companyId?: string | null): string {
  const { entities, selectedEntity } = useSelectedEntity()
  const base = useBaseCurrency()
  const company = companyId ? entities.find(({ id }) => id === companyId) : selectedEntity
  const own = company?.is_primary === false && /^[A-Z]{3}$/.test(company.currency ?? '') ? company.currency : null
  return company?.books_currency ?? own ?? base
}
