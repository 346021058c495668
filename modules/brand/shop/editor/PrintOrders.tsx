/*
 * Shows the print orders of one shop as a compact list with goods, buyer, date, sum and state.
 * PrintOrders loads them and renders one OrderRow each, which derives its texts through the shared
 * print order helpers and can open the order's print file.
 */
import { useQuery } from '@tanstack/react-query'
import { FileDown } from 'lucide-react'
import { printOrdersQuery, type PrintOrder } from '~/modules/brand/shop/shopData'
import { buyerOf, goodsOf, sumOf, usePrintFile } from '~/modules/brand/services/printOrders'
import { PrintState } from '~/modules/brand/services/PrintState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { WayTo } from '~/shared/nav/WayTo'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'

/** What customers have ordered in print, and how far it is. */
export function PrintOrders({ portalId }: { portalId: string }) {
  const { t } = useTranslation('salesPortal')
  const { data: orders = [] } = useQuery(printOrdersQuery(portalId))
  // The default is an empty list, so the whole section, heading included, is absent not only
  // without orders but also while they load or when loading fails.
  if (orders.length === 0) return null
  const all = t('print.all', 'All print orders')
  return (
    <section aria-labelledby="print-orders" className="mt-10">
      <div className="mb-3 flex items-baseline justify-between gap-4">
        <h2 id="print-orders" className="heading text-lg">
          {t('print.title', 'Print orders')}
        </h2>
        <WayTo href="/create/print-orders" otherwise={<WayTo href="/customers/sales/print-orders">{all}</WayTo>}>
          {all}
        </WayTo>
      </div>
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
  // Each row has its own instance, so the loading state appears on the button that was clicked and
  // not on all of them.
  const open = usePrintFile()
  // The goods serve as the row's title and also name the print file button for screen readers. The
  // sum can be empty, so both places that show it check it first.
  const [goods, sum] = [goodsOf(order), sumOf(order, i18n.language)]
  // Date and sum are rendered twice: in the second line for narrow screens, and in columns of
  // their own from the md width on. A change to one has to be made to the other as well. Buyer and
  // error are filtered before they are joined, so a missing one leaves no stray dot behind.
  return (
    <li className="flex min-h-14 items-center gap-4 py-2 text-sm">
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{goods}</span>
        <span className="block truncate text-xs text-muted-foreground">
          <span className="md:hidden">
            <Moment value={created_at} /> · {sum && `${sum} · `}
          </span>
          {[buyerOf(order), fulfilment_error].filter(Boolean).join(' · ')}
        </span>
      </span>
      <span className="text-muted-foreground max-md:hidden">
        <Moment value={created_at} />
      </span>
      {sum && <span className="tnum w-24 text-end font-medium max-md:hidden">{sum}</span>}
      <PrintState status={status} />
      {order.print_file_url && (
        <IconButton
          icon={FileDown}
          label={t('print.file', 'Open the print file of {{name}}', { name: goods })}
          loading={open.isPending}
          onClick={() => open.mutate(id)}
        />
      )}
    </li>
  )
}
