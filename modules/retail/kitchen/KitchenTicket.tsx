import { Check, CheckCheck, Play } from 'lucide-react'
import { memo } from 'react'
import { GuestContact } from '~/modules/retail/services/GuestContact'
import type { OpenOrder } from '~/modules/retail/services/ordersData'
import { SourceBadge } from '~/modules/retail/services/SourceBadge'
import { TouchButton } from '~/modules/retail/services/TouchButton'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { dishesOf, isLate, minutesSince, nextState, type KitchenState } from './tickets'

type Props = { order: OpenOrder; state: KitchenState; onMove: (order: OpenOrder, state: string) => void }

/** An order for the kitchen, to be read from two metres. Of many only the changed one is drawn anew. */
export const KitchenTicket = memo(function KitchenTicket({ order, state, onMove }: Props) {
  const { t } = useTranslation('retail')
  const minutes = minutesSince(order.created_at, useNow())
  const late = isLate(order, minutes)
  const dishes = dishesOf(order)
  const acts = {
    new: [Play, t('kitchen.start', 'Start')],
    preparing: [Check, t('kitchen.ready', 'Ready')],
    ready: [CheckCheck, t('kitchen.served', 'Served')],
  } as const
  const [icon, label] = acts[state]
  return (
    <article className="kds-ticket rounded-lg border bg-card p-4 shadow-xs">
      <div className="flex items-start gap-4">
        <div className="w-16 shrink-0">
          <span
            className={classes('heading tnum block text-[44px] leading-[44px] tracking-tight', late && 'text-red-text')}
          >
            {minutes > 999 ? '999+' : minutes}
          </span>
          <span className={classes('text-sm', late ? 'font-medium text-red-text' : 'text-muted-foreground')}>
            {t('kitchen.minutes', 'min')}
          </span>
          {late && (
            <span className="mt-2 flex">
              <Tag color="red">{t('kitchen.late', 'Late')}</Tag>
            </span>
          )}
        </div>
        <div className="min-w-0 flex-1">
          <div className="flex min-h-6 flex-wrap items-center justify-between gap-x-2">
            <h3 className="min-w-0 text-lg font-semibold wrap-anywhere">
              {order.table?.name ?? order.customer_name ?? t('kitchen.counter', 'Counter')}
            </h3>
            <span className="flex gap-2">
              {order.priority !== 'normal' && <Tag color="amber">{t('urgent', 'Urgent')}</Tag>}
              <SourceBadge source={order.source} />
            </span>
          </div>
          {order.order_type !== 'table' && <GuestContact order={order} />}
          <ul className="mt-2 text-lg">
            {dishes.map((dish, place) => (
              <li
                key={dish.id}
                className={classes(
                  'flex gap-3 py-0.5',
                  place > 0 && dish.course !== dishes[place - 1]?.course && 'mt-1.5 border-t pt-2',
                )}
              >
                <span className="tnum min-w-3 font-semibold">{dish.quantity}</span>
                <span className="min-w-0">{dish.name}</span>
              </li>
            ))}
          </ul>
        </div>
      </div>
      <div className="mt-3 flex items-center gap-3">
        <span className="tnum w-16 text-sm text-subtle-foreground">
          {t('kitchen.number', 'No. {{number}}', { number: order.order_number })}
        </span>
        <TouchButton isWide icon={icon} onClick={() => onMove(order, nextState[state])}>
          {label}
        </TouchButton>
      </div>
    </article>
  )
})
