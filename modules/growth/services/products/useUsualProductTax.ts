import { useDocumentDefaults } from '~/modules/legal/services/useDocumentDefaults'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'

/** The tax with which a new product begins: that of the papers of its company. */
export function useUsualProductTax(): number | null {
  const { selectedEntity } = useSelectedEntity()
  return useDocumentDefaults().defaultsOf(selectedEntity).default_tax_rate ?? null
}
