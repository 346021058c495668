import { Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { writeExactly } from '~/shared/ui/money'
import { Sheet } from '~/shared/ui/Sheet'
import { OrderStatus } from './OrderStatus'
import type { PurchaseOrder } from './stockData'
import { usePurchasing } from './useStockActs'

type Props = { venue: Venue; order: PurchaseOrder; onClose: () => void }

/** What an order holds. Once it has come, all of it is taken into stock at once. */
export function OrderSheet({ venue, order, onClose }: Props) {
  const { t, i18n } = useTranslation('shop')
  const mayBuy = useStaffRights(venue).may('purchase')
  const { receivePurchaseOrder, deletePurchaseOrder } = usePurchasing(venue)
  const money = (sum: number) => writeExactly(sum, order.currency, i18n.language)
  const isOpen = order.status === 'ordered'
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('orders.deleteTitle', 'Delete {{number}}?', { number: order.po_number }),
      text: t('orders.deleteText', 'The supplier is not told. The stock stays as it is'),
      action: t('orders.delete', 'Delete order'),
    })
    if (isSure) await deletePurchaseOrder.mutateAsync(order.id).then(onClose, () => undefined)
  }
  const facts: [string, ReactNode][] = [
    [t('orders.supplier', 'Supplier'), order.supplier?.name ?? '—'],
    [t('orders.made', 'Ordered'), <Moment key="made" value={order.created_at} />],
    order.received_date
      ? [t('orders.isReceived', 'Received'), <Moment key="received" value={order.received_date} />]
      : [t('orders.expected', 'Expected'), order.expected_date ? <Day key="day" value={order.expected_date} /> : '—'],
  ]
  return (
    <Sheet
      title={order.po_number}
      onClose={onClose}
      actions={
        mayBuy &&
        isOpen && (
          <IconButton icon={Trash2} label={t('orders.delete', 'Delete order')} loading={false} onClick={remove} />
        )
      }
      footer={
        mayBuy &&
        isOpen && (
          <Button
            variant="primary"
            loading={receivePurchaseOrder.isPending}
            onClick={() => receivePurchaseOrder.mutate(order)}
          >
            {t('orders.receive', 'Receive into stock')}
          </Button>
        )
      }
    >
      <div className="p-4">
        <OrderStatus status={order.status} />
        <dl className="mt-3 text-sm">
          {facts.map(([label, value]) => (
            <div key={label} className="grid min-h-8 grid-cols-[112px_1fr] items-center">
              <dt className="text-muted-foreground">{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        {order.notes && <p className="mt-2 text-sm whitespace-pre-wrap">{order.notes}</p>}
      </div>
      <ul className="divide-y border-y text-sm">
        {order.items.map(({ item_id, name, quantity, unit_cost = 0 }, place) => (
          <li key={`${item_id} ${place}`} className="flex min-h-10 items-center gap-3 px-4 py-1.5">
            <span className="min-w-0 flex-1 truncate">{name ?? t('orders.goneItem', 'Item')}</span>
            <span className="tnum text-muted-foreground">{`${quantity.toLocaleString(i18n.language)} × ${money(unit_cost)}`}</span>
            <span className="tnum w-24 text-end font-medium">{money(quantity * unit_cost)}</span>
          </li>
        ))}
      </ul>
      <p className="flex justify-between px-4 py-3 text-sm font-semibold">
        <span>{t('total', 'Total')}</span>
        <span className="tnum">{money(order.total)}</span>
      </p>
    </Sheet>
  )
}
