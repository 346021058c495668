import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { unitName } from '~/shared/products/unitName'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { readyOf, shippedBy } from './orders'
import type { SalesOrder } from './ordersData'
import { useOrderSteps } from './useOrderSteps'

/** What has left the stock doesn't come back by a click, and not all of it may leave today. */
export function ShipOrder({ order, onClose }: { order: SalesOrder; onClose: () => void }) {
  const { t, i18n } = useTranslation('erp')
  const { move } = useOrderSteps('sales')
  const [lines] = useState(() => order.lines.filter((line) => readyOf(line) > 0))
  const [now, setNow] = useState<Record<string, number | null>>(() =>
    Object.fromEntries(lines.map((line) => [line.id, readyOf(line)])),
  )
  const goods = lines.filter(({ item_id }) => item_id)
  // What stands in no stock goes along with the goods, unless somebody says how much of it leaves.
  const chosen = lines.some((line) => now[line.id] !== readyOf(line)) ? lines : goods
  const isNothing = lines.length > 0 && lines.every(({ id }) => !now[id])
  const write = (quantity: number) => quantity.toLocaleString(i18n.language)
  return (
    <Dialog
      title={t('salesOrders.shipTitle', 'Ship {{number}}?', { number: order.number })}
      text={goods.length > 0 ? t('salesOrders.shipText', 'What you ship leaves the stock. The rest waits.') : undefined}
      action={{
        label: t('salesOrders.ship', 'Ship'),
        disabled: isNothing,
        loading: move.isPending,
        onClick: () =>
          move.mutate(
            {
              id: order.id,
              status: 'shipped',
              number: order.number ?? '',
              ...(chosen.length > 0 && { shipped: shippedBy(chosen, now) }),
            },
            { onSuccess: onClose },
          ),
      }}
      onClose={onClose}
    >
      {lines.length > 0 && (
        <ul className="divide-y border-y">
          {lines.map((line) => (
            <li key={line.id} className="grid items-end gap-3 py-3 sm:grid-cols-[1fr_120px]">
              <div className="min-w-0 self-center text-sm">
                <p className="font-medium">{line.description}</p>
                {line.item_id && (
                  <p className="text-xs text-muted-foreground">
                    {t('salesOrders.reservedOf', '{{reserved}} of {{ordered}} reserved', {
                      reserved: write(line.reserved_qty),
                      ordered: write(line.quantity - line.shipped_qty),
                    })}
                  </p>
                )}
              </div>
              <NumberField
                label={t('salesOrders.shipNow', 'Ships now')}
                unit={unitName(line.item?.uom)}
                min={0}
                max={readyOf(line)}
                decimals={4}
                value={now[line.id] ?? null}
                onChange={(quantityNow) => setNow((typed) => ({ ...typed, [line.id]: quantityNow }))}
              />
            </li>
          ))}
        </ul>
      )}
    </Dialog>
  )
}
