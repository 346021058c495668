import { chosenCompany } from '~/shared/companies/useSelectedEntity'
import { useDocumentDefaults } from '~/shared/companies/useDocumentDefaults'
import type { Venue } from '~/modules/retail/services/venue'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'

/** The tax with which new things on the menu begin: that of the company whose place it is. By the same rules as `tax_at` in the database. */
export function useUsualTax({ entityId }: Venue): number | null {
  const { entities } = useWorkspaceEntities()
  const { defaultsOf } = useDocumentDefaults()
  return defaultsOf(chosenCompany(entities, entityId ?? null)).default_tax_rate ?? null
}
