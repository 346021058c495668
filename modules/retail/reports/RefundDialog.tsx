import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTillOfDevice } from '~/modules/retail/services/useTillOfDevice'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { Payment } from './reportsData'

/** Gives a payment back, all of it. */
export function RefundDialog({ venue, payment, onClose }: { venue: Venue; payment: Payment; onClose: () => void }) {
  const { t, i18n } = useTranslation('shop')
  const refresh = useTableRefresh()
  const [reason, setReason] = useState('')
  const [tillId] = useTillOfDevice(venue.id)
  const sum = writeExactly(payment.amount, payment.order.currency, i18n.language)
  const refundPayment = useMutation({
    mutationFn: () => callFunction('refund-payment', { paymentId: payment.id, reason, tillId }),
    onSuccess: () => {
      showToast({ title: t('refund.done', '{{sum}} refunded', { sum }) })
      onClose()
    },
    onSettled: () =>
      refresh('epos_orders', 'epos_menu_items', 'epos_inventory_logs', 'epos_till_shifts', 'epos_customers'),
    meta: { tellsFailure: true },
  })
  const ways: Record<string, string> = {
    cash: t('refund.cash', 'Take the money out of the till. It is recorded there'),
    card: t('refund.card', 'Give the money back at the card terminal, too. Here it is only recorded'),
    online: t('refund.online', 'The card service gives the money back first'),
  }
  const way = payment.charge_id ? 'online' : payment.payment_method === 'cash' ? 'cash' : 'card'
  return (
    <Dialog
      title={t('refund.title', 'Refund {{sum}}', { sum })}
      text={payment.amount > 0 ? ways[way] : undefined}
      size="sm"
      onClose={onClose}
      action={{
        label: t('refund.action', 'Refund'),
        onClick: () => refundPayment.mutate(),
        loading: refundPayment.isPending,
      }}
    >
      <TextField
        label={t('refund.reason', 'Reason')}
        help={t(
          'refund.help',
          'Once its last payment is refunded, the order counts as refunded. Products whose stock is counted go back into stock',
        )}
        value={reason}
        onChange={setReason}
        maxLength={500}
      />
      {refundPayment.error && (
        <p role="alert" className="mt-4 text-sm text-red-text">
          {reasonOf(refundPayment.error)}
        </p>
      )}
    </Dialog>
  )
}
