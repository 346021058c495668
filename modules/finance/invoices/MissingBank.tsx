import { useQuery } from '@tanstack/react-query'
import { Landmark } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { paperBanksQuery } from '~/modules/finance/services/invoiceDocument'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useInvoiceRights } from './useInvoiceRights'

/** Says, above an invoice that waits for money, that its company names no account to pay it to. */
export function MissingBank({ companyId, currency }: { companyId: string | null; currency: string | null }) {
  const { t } = useTranslation('finance')
  const { keepsBooks } = useInvoiceRights()
  const { entities, setSelectedEntityId } = useSelectedEntity()
  const { data: banks } = useQuery(paperBanksQuery(useWorkspaceId()))
  if (!banks || (companyId ? banks[companyId] : Object.values(banks).some(Boolean))) return null
  const company = entities.length > 1 && entities.find(({ id }) => id === companyId)
  return (
    <p className="mb-4 flex items-center gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
      <Landmark size={16} className="shrink-0" aria-hidden />
      <span>
        {company
          ? t('sales.noBankOf', 'Invoices of {{company}} do not say yet to which account they are paid.', {
              company: company.entity_name,
            })
          : t('sales.noBank', 'Your invoices do not say yet to which account they are paid.')}{' '}
        {keepsBooks ? (
          <Link
            to={`/finance/bank?number=${currency ?? ''}`}
            className="font-medium underline"
            onClick={() => companyId && setSelectedEntityId(companyId)}
          >
            {t('sales.addBank', 'Add your bank account')}
          </Link>
        ) : (
          t('sales.askForBank', 'Whoever keeps your books can add your bank account.')
        )}
      </span>
    </p>
  )
}
