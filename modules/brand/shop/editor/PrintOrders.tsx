import { useQuery } from '@tanstack/react-query'
import { FileDown } from 'lucide-react'
import { printOrdersQuery, type PrintOrder } from '~/modules/brand/shop/shopData'
import { printStates, usePrintFile } from '~/modules/brand/services/printOrders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { writeMoney } from '~/shared/ui/money'
import { StatusBadge } from '~/shared/ui/StatusBadge'

/** What customers have ordered in print, and how far it is. */
export function PrintOrders({ portalId }: { portalId: string }) {
  const { t } = useTranslation('salesPortal')
  const { data: orders = [] } = useQuery(printOrdersQuery(portalId))
  if (orders.length === 0) return null
  return (
    <section aria-labelledby="print-orders" className="mt-10">
      <h2 id="print-orders" className="heading mb-3 text-lg">
        {t('print.title', 'Print orders')}
      </h2>
      <ul className="divide-y border-y">
        {orders.map((order) => (
          <OrderRow key={order.id} order={order} />
        ))}
      </ul>
    </section>
  )
}

function OrderRow({ order }: { order: PrintOrder }) {
  const { t, i18n } = useTranslation('salesPortal')
  const { id, status, fulfilment_error, created_at } = order
  const [customer, sums] = [jsonObject(order.customer_json), jsonObject(order.totals_json)]
  const state = printStates[status] ?? printStates.pending!
  const open = usePrintFile()
  const product = jsonText(sums.product)
  return (
    <li className="flex min-h-14 items-center gap-4 py-2 text-sm">
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{`${Number(sums.copies)} × ${product}`}</span>
        <span className="block truncate text-xs text-muted-foreground">
          {[jsonText(customer.company) || jsonText(customer.name), fulfilment_error].filter(Boolean).join(' · ')}
        </span>
      </span>
      <span className="text-muted-foreground max-md:hidden">
        <Moment value={created_at} />
      </span>
      {typeof sums.total === 'number' && (
        <span className="tnum w-24 text-end font-medium max-md:hidden">
          {writeMoney(sums.total, jsonText(sums.currency), i18n.language)}
        </span>
      )}
      <StatusBadge status={status} label={t(state.label.key, state.label.english)} variant={state.tone} />
      <IconButton
        icon={FileDown}
        label={t('print.file', 'Open the print file of {{name}}', { name: product })}
        loading={open.isPending}
        onClick={() => open.mutate(id)}
      />
    </li>
  )
}
