import { Minus, Plus, Trash2, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SoldItem } from '~/modules/retail/services/venuesData'
import { classes } from '~/shared/ui/classes'
import { writeCoins } from '~/packages/core/coins'
import { writeExactly } from '~/shared/ui/money'
import { putBack, setQuantity, type Sale, type SaleLine } from '~/modules/retail/services/sale/sale'

type Props = {
  sale: Sale
  items: SoldItem[]
  currency: string
  /** The line that was touched last. */
  opened: string | undefined
  onOpen: (itemId: string | undefined) => void
  /** Absent while the sale is being paid. */
  onChange?: (next: (sale: Sale) => Sale) => void
}

/** What is in a sale. The line touched last shows its stepper. */
export function SaleLines({ sale, items, currency, opened, onOpen, onChange }: Props) {
  const { t, i18n } = useTranslation('retail')
  const counts = new Map(
    items.flatMap(({ id, stock_tracking, stock_quantity }) =>
      stock_tracking ? [[id, Math.max(0, stock_quantity ?? 0)] as const] : [],
    ),
  )
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      {sale.orders.map((order) => (
        <section key={order.id} className="border-b bg-background">
          <div className="flex h-11 items-center ps-4">
            <h2 className="flex-1 text-sm font-medium text-muted-foreground">
              {order.tableNumber
                ? t('orderAtTable', 'Order {{number}}, table {{table}}', {
                    number: order.number,
                    table: order.tableNumber,
                  })
                : t('orderNumber', 'Order {{number}}', { number: order.number })}
            </h2>
            {onChange && (
              <button
                type="button"
                aria-label={t('putBack', 'Put order {{number}} back', { number: order.number })}
                onClick={() => onChange((now) => putBack(now, order.id))}
                className="touch-active flex size-11 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
              >
                <X size={18} aria-hidden />
              </button>
            )}
          </div>
          <ol>
            {order.lines.map((line) => (
              <li key={line.itemId} className="px-4 py-2 last:pb-3">
                <Line line={line} currency={currency} />
              </li>
            ))}
          </ol>
        </section>
      ))}
      <ol>
        {sale.lines.map((line) => {
          const isOpen = onChange !== undefined && line.itemId === opened
          const counted = counts.get(line.itemId) ?? line.quantity
          const set = (quantity: number) => onChange?.((now) => setQuantity(now, line.itemId, quantity))
          return (
            <li key={line.itemId} className={classes('border-b px-4 py-3', isOpen && 'bg-primary-soft')}>
              {onChange ? (
                <button
                  type="button"
                  aria-expanded={isOpen}
                  onClick={() => onOpen(isOpen ? undefined : line.itemId)}
                  className="-my-3 block w-full py-3"
                >
                  <Line line={line} currency={currency} />
                </button>
              ) : (
                <Line line={line} currency={currency} />
              )}
              {line.quantity > counted && (
                <output className="block ps-7 pt-1 text-sm text-amber-text">
                  {t('countSays', 'Only {{count}} are counted in stock. What is here can still be sold', {
                    count: counted,
                    defaultValue_one: 'Only {{count}} is counted in stock. What is here can still be sold',
                  })}
                </output>
              )}
              {isOpen && (
                <div className="mt-2.5 flex items-center gap-2 ps-7">
                  <span className="flex h-11 items-center rounded-md border border-input/70 bg-card shadow-xs">
                    <button
                      type="button"
                      aria-label={t('oneLess', 'One less')}
                      onClick={() => set(line.quantity - 1)}
                      className="touch-active flex size-11 items-center justify-center"
                    >
                      <Minus size={18} aria-hidden />
                    </button>
                    <span className="tnum w-8 text-center text-lg font-medium">{line.quantity}</span>
                    <button
                      type="button"
                      aria-label={t('oneMore', 'One more')}
                      onClick={() => set(line.quantity + 1)}
                      className="touch-active flex size-11 items-center justify-center"
                    >
                      <Plus size={18} aria-hidden />
                    </button>
                  </span>
                  <span className="tnum flex-1 text-sm text-muted-foreground">
                    {t('each', '{{price}} each', { price: writeExactly(line.price, currency, i18n.language) })}
                  </span>
                  <button
                    type="button"
                    aria-label={t('removeItem', 'Remove {{name}}', { name: line.name })}
                    onClick={() => set(0)}
                    className="touch-active flex size-11 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
                  >
                    <Trash2 size={18} aria-hidden />
                  </button>
                </div>
              )}
            </li>
          )
        })}
      </ol>
    </div>
  )
}

function Line({ line, currency }: { line: SaleLine; currency: string }) {
  const { i18n } = useTranslation('retail')
  return (
    <span className="flex items-baseline gap-3 text-start text-base">
      <span className="tnum min-w-4 text-muted-foreground">{line.quantity}</span>
      <span className="min-w-0 flex-1 truncate font-medium">{line.name}</span>
      <span className="tnum font-medium">{writeCoins(line.price * line.quantity, currency, i18n.language)}</span>
    </span>
  )
}
