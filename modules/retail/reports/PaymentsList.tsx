import { useQuery } from '@tanstack/react-query'
import { CreditCard, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import { useVenueClock } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { methods } from './methods'
import { NewestOnly } from './NewestOnly'
import { PaymentStatus } from './PaymentStatus'
import { RefundDialog } from './RefundDialog'
import type { ReportProps } from './reportProps'
import { paymentsQuery, type Payment } from './reportsData'
import { useSaleAddress } from './useSaleAddress'

/** Every payment of a period. What was paid can be given back. */
export function PaymentsList({ venue, days }: ReportProps) {
  const { t, i18n } = useTranslation('shop')
  const at = useVenueClock(venue)
  const query = useQuery(paymentsQuery(venue, days))
  const mayRefund = useStaffRights(venue).may('void')
  const [refunded, setRefunded] = useState<Payment>()
  const addressOf = useSaleAddress()
  const money = ({ amount, order }: Payment) => writeExactly(amount, order.currency, i18n.language)
  const methodOf = ({ payment_method: method }: Payment) =>
    methods[method] ? t(methods[method].key, methods[method].english) : method
  const columns: TableColumn<Payment>[] = [
    {
      id: 'order',
      label: t('reports.order', 'Order'),
      width: 80,
      stays: true,
      cell: ({ order }) => (
        <Link to={addressOf(order.id)} className="tnum font-medium">
          #{order.order_number}
        </Link>
      ),
    },
    {
      id: 'at',
      label: t('reports.when', 'When'),
      width: 170,
      cell: ({ created_at }) => at(created_at),
    },
    { id: 'method', label: t('reports.paidBy', 'Paid by'), width: 90, stays: true, cell: methodOf },
    { id: 'status', label: t('state', 'Status'), width: 150, cell: ({ status }) => <PaymentStatus status={status} /> },
    {
      id: 'reason',
      label: t('refund.reason', 'Reason'),
      width: 160,
      grow: 2,
      cell: ({ refund_reason }) => refund_reason ?? '—',
    },
    {
      id: 'amount',
      label: t('reports.amount', 'Amount'),
      width: 110,
      isEnd: true,
      stays: true,
      cell: (payment) => <span className="font-medium">{money(payment)}</span>,
    },
  ]
  return (
    <QueryView
      query={query}
      errorTitle={t('reports.paymentsFailed', 'The payments could not be loaded')}
      empty={
        <EmptyState
          icon={CreditCard}
          title={t('reports.noPayments', 'No payments in this period')}
          text={t('reports.emptyText', 'Choose another one above')}
        />
      }
    >
      {(payments) => (
        <>
          <DataTable
            label={t('reports.payments', 'Payments')}
            rows={payments}
            columns={columns}
            nameOf={(payment) => `#${payment.order.order_number} ${money(payment)}`}
            menuOf={
              mayRefund
                ? (payment) => [
                    {
                      label: t('refund.open', 'Refund…'),
                      icon: Undo2,
                      disabled: payment.status !== 'completed',
                      onSelect: () => setRefunded(payment),
                    },
                  ]
                : undefined
            }
            listRow={(payment) => ({
              href: addressOf(payment.order.id),
              title: `#${payment.order.order_number}`,
              end: money(payment),
              detail: `${at(payment.created_at)} · ${methodOf(payment)}`,
              badge: payment.status === 'completed' ? undefined : <PaymentStatus status={payment.status} />,
            })}
          />
          <NewestOnly count={payments.length} />
          {refunded && <RefundDialog venue={venue} payment={refunded} onClose={() => setRefunded(undefined)} />}
        </>
      )}
    </QueryView>
  )
}
