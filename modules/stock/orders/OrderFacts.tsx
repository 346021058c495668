import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import type { OrderKind } from '~/shared/stock/erpStates'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { companyAddress } from '~/shared/customers/company'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { RecordLink } from '~/shared/ui/RecordLink'
import type { PurchaseOrder, SalesOrder } from './ordersData'

type Props = { kind: OrderKind; order: SalesOrder | PurchaseOrder; children: ReactNode }

/** What an order comes to, how far it is, and with whom it was made. */
export function OrderFacts({ kind, order, children }: Props) {
  const { t } = useTranslation('erp')
  // As the list says it that leads here.
  const isAmongCustomers = useLocation().pathname.startsWith('/customers')
  const contact = 'contact' in order ? order.contact : null
  return (
    <PropertyList>
      <div data-key className="mb-3">
        <dt className="text-xs text-muted-foreground">{t('total', 'Total')}</dt>
        <dd className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <span className="heading text-2xl">
            <Amount value={order.total} currency={order.currency} />
          </span>
          <ErpStatusBadge domain={isAmongCustomers ? 'orders' : kind} status={order.status} />
        </dd>
      </div>
      <Property
        label={kind === 'sales' ? t('customer', 'Customer') : t('supplier', 'Supplier')}
        value={order.company}
        isLink
        isKey
        show={(company) =>
          company ? (
            <RecordLink name={company.name} url={company.logo_url} href={companyAddress(company.id)} shape="square" />
          ) : contact ? (
            <RecordLink name={contact.full_name ?? ''} href={`/customers/contacts/${contact.id}`} />
          ) : (
            order.party
          )
        }
      />
      <Property label={t('ordered', 'Ordered')} value={order.order_date} show={(day) => <ShortDay day={day} />} />
      <Property
        isKey
        label={kind === 'sales' ? t('shipBy', 'Ship by') : t('expected', 'Expected')}
        value={order.expected}
        show={(day) => <ShortDay day={day} />}
      />
      {children}
      <Property label={t('paymentTerms', 'Payment terms')} value={order.payment_terms} show={(terms) => terms} />
    </PropertyList>
  )
}
