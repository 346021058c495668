import { useDocumentDefaults } from '~/shared/companies/useDocumentDefaults'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'

/** The tax with which a new product begins: that of the papers of its company. */
export function useUsualProductTax(): number | null {
  const { selectedEntity } = useSelectedEntity()
  return useDocumentDefaults().defaultsOf(selectedEntity).default_tax_rate ?? null
}
