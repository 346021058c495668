import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { InvoiceLine } from '~/modules/finance/invoices/InvoiceLine'
import { salesOrderAddress } from '~/shared/stock/erpStates'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { offerOutcomeQuery } from './offerData'

/** Beside an offer: the order and the invoices that were made from it. */
export function OfferOutcome({ recordId }: PartProps) {
  const { t } = useTranslation('sales')
  const { data: outcome } = useQuery(offerOutcomeQuery(useWorkspaceId(), recordId))
  const { order, invoices = [] } = outcome ?? {}
  return (
    <>
      {order && (
        <SideCard title={t('nav:salesOrder', 'Sales order')}>
          <Link
            to={salesOrderAddress(order.id)}
            className="-mx-2 mt-1 flex items-center gap-2 rounded-sm px-2 py-1 pointer-coarse:min-h-11 text-sm hover:bg-hover"
          >
            <span className="min-w-0 flex-1 truncate font-medium">{order.order_number}</span>
            <ErpStatusBadge domain="sales" status={order.status} />
          </Link>
        </SideCard>
      )}
      {invoices.length > 0 && (
        <SideCard title={t('nav:invoice', 'Invoice')}>
          {invoices.map((invoice) => (
            <InvoiceLine key={invoice.id} invoice={invoice} />
          ))}
        </SideCard>
      )}
    </>
  )
}
