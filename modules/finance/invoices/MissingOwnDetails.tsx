import { useQuery } from '@tanstack/react-query'
import { use } from 'react'
import { Building2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { jsonObject } from '~/packages/db/jsonObject'
import { addressOf, type LegalEntity } from '~/shared/companies/companies'
import { MayOpen } from '~/shared/ui/mayOpen'

const companies = '/ops/entity'
const accounts = '/finance/bank'

/** What an invoice would say nothing of, as its own company has not said it, each with the way to add it. */
export function MissingOwnDetails({ company }: { company: LegalEntity }) {
  const { t } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const mayOpen = use(MayOpen)
  const { data } = useQuery(
    backendQuery(['bank-accounts', workspaceId, 'on papers'], () =>
      backendClient.rpc('paper_bank_details', { p_workspace_id: workspaceId }, { get: true }),
    ),
  )
  if (!data) return null
  const { street, city } = addressOf(company)
  const missing = [
    !jsonObject(data)[company.id] && { href: accounts, query: '?new', name: t('sales.ownAccount', 'Bank account') },
    !street && !city && { href: companies, query: '', name: t('sales.ownAddress', 'Address') },
    !company.registration_number &&
      !company.tax_id && { href: companies, query: '', name: t('sales.ownNumber', 'Company number') },
  ].filter((one) => one !== false)
  if (missing.length === 0) return null
  return (
    <span className="flex flex-wrap items-center gap-x-2 text-start text-sm text-amber-text">
      <Building2 size={16} className="shrink-0" aria-hidden />
      {t('sales.ownMissing', 'Your own company lacks on the paper:')}
      {missing.map(({ href, query, name }) =>
        mayOpen(href) ? (
          // The mail stays open meanwhile.
          <a key={name} href={href + query} target="company-details" className="font-medium underline">
            {name}
          </a>
        ) : (
          <span key={name} className="font-medium">
            {name}
          </span>
        ),
      )}
    </span>
  )
}
