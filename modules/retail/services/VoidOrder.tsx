import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import type { OpenOrder } from './ordersData'
import { overrideWords } from './overrides'
import { newSale, saleRequest } from './sale/sale'
import { waitingOrder } from './sale/waitingSale'
import { useAllowance } from './useAllowance'
import type { Venue } from './venue'

type Props = { venue: Venue; order: OpenOrder }

/** Takes back an order that nobody pays, wherever it is in view. */
export function VoidOrder(props: Props) {
  const { t } = useTranslation('retail')
  const [isOpen, setOpen] = useState(false)
  const { label } = overrideWords.void
  return (
    <>
      <Button variant="ghost" size="sm" onClick={() => setOpen(true)}>
        {t(label.key, label.english)}
      </Button>
      {isOpen && <Asking {...props} onClose={() => setOpen(false)} />}
    </>
  )
}

function Asking({ venue, order, onClose }: Props & { onClose: () => void }) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const { label, reasons } = overrideWords.void
  const [id] = useState(() => crypto.randomUUID())
  const [reason, setReason] = useState('customer_left')
  const { run, isBusy, isReady, question } = useAllowance(
    async (p_pin) => {
      const sale = saleRequest({ ...newSale(), orders: [waitingOrder(order)] }, venue.currency)
      const request = { p_id: id, p_sale: { ...sale, venue_id: venue.id }, p_action: 'void', p_reason: reason, p_pin }
      return (await backendClient.rpc('apply_override', request).single().throwOnError()).data
    },
    async () => {
      await refresh('epos_orders', 'epos_tables')
      showToast({ title: t('override.voided', 'Order Voided') })
      onClose()
    },
  )
  return (
    <Dialog
      title={t(label.key, label.english)}
      text={t('orderNumber', 'Order {{number}}', { number: order.order_number })}
      size="sm"
      onClose={onClose}
      action={{
        label: t(label.key, label.english),
        onClick: run,
        loading: isBusy,
        disabled: !isReady,
        danger: true,
      }}
    >
      <div className="grid gap-4">
        <Select
          label={t('override.reason', 'Reason')}
          options={Object.entries(reasons).map(([value, { key, english }]) => ({ value, label: t(key, english) }))}
          value={reason}
          onChange={setReason}
        />
        {question}
      </div>
    </Dialog>
  )
}
