import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import type { OrderKind } from '~/modules/finance/services/erp/erpStates'
import { ErpStatusBadge } from '~/modules/finance/services/erp/ErpStatusBadge'
import { companyAddress } from '~/modules/growth/services/company'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { RecordLink } from '~/shared/ui/RecordLink'

type Props = {
  kind: OrderKind
  order: {
    status: string
    total: number
    currency: string
    order_date: string
    payment_terms: string | null
    company: { id: string; name: string; logo_url: string | null } | null
  }
  /** Who it is where that is no company. */
  party: ReactNode
  children: ReactNode
}

/** What an order comes to, how far it is, and with whom it was made. */
export function OrderFacts({ kind, order, party, children }: Props) {
  const { t } = useTranslation('erp')
  return (
    <PropertyList>
      <div data-key className="mb-3">
        <dt className="text-xs text-muted-foreground">{t('total', 'Total')}</dt>
        <dd className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <span className="heading text-2xl">
            <Amount value={order.total} currency={order.currency} />
          </span>
          <ErpStatusBadge domain={kind} status={order.status} />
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
          ) : (
            party
          )
        }
      />
      <Property label={t('ordered', 'Ordered')} value={order.order_date} show={(day) => <ShortDay day={day} />} />
      {children}
      <Property label={t('paymentTerms', 'Payment terms')} value={order.payment_terms} show={(terms) => terms} />
    </PropertyList>
  )
}
