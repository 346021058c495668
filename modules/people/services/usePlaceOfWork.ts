import { countryCode } from '~/packages/core/countries'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { addressOf, type LegalEntity } from '~/shared/companies/companies'

/** The country and the currency of whoever joins a company. Before there is one they follow from the workspace. */
export function usePlaceOfWork() {
  const { currentWorkspace } = useCurrentWorkspace()
  const currency = useWorkspaceCurrency() ?? 'USD'
  return (company: LegalEntity | undefined) =>
    company
      ? {
          country: countryCode(addressOf(company).country || (company.jurisdiction ?? '')) ?? null,
          currency: company.currency ?? 'USD',
        }
      : { country: countryOfWorkspace(currentWorkspace) ?? 'SG', currency }
}
