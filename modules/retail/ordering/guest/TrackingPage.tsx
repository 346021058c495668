/*
 * Follows one order from payment to the table, the counter or the door. Two queries run side by
 * side: one for the order, whose state decides the words, the steps and the button in the foot,
 * and one for the venue, which GuestDoor waits for to draw the frame. OrderState turns the state
 * into a place along way, and useStateWords turns it into a title and a sentence.
 */
import { useQuery } from '@tanstack/react-query'
import { Check } from 'lucide-react'
import { useEffect } from 'react'
import { GuestDoor } from '~/modules/retail/services/guests/GuestDoor'
import { GuestFoot, mainButton, quietButton } from '~/modules/retail/services/guests/GuestFoot'
import { GuestFrame } from '~/modules/retail/services/guests/GuestFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { GuestOrderState, TrackedOrder } from '~/packages/core/ordering/guestVenue'
import { classes } from '~/shared/ui/classes'
import { writeExactly } from '~/shared/ui/money'
import { isShownInOwnPage, menuAddressOf } from './addresses'
import { boardQuery, trackedOrderQuery } from './orderingData'
import { TableMark } from './TableMark'
import { keepOrder } from './useCart'

/**
 * The order counts: the index of a state is its place among the steps drawn below. States that are
 * not listed have no place on the way.
 */
const way: GuestOrderState[] = ['received', 'preparing', 'ready']

/** How far an order is. Only who has its address sees it, and nobody's name stands there. */
export function TrackingPage({ slug, orderKey }: { slug: string; orderKey: string }) {
  const { t } = useTranslation('guests')
  const query = useQuery(trackedOrderQuery(orderKey))
  // The venue hardly matters for progress, so any repeated fetching that boardQuery sets up is
  // switched off here. The query for the order keeps its own settings.
  const place = useQuery({ ...boardQuery(slug, orderKey), refetchInterval: false })
  const order = query.data
  // False while the order is still loading, too. Every state other than unpaid counts as placed,
  // even cancelled.
  const isPlaced = order !== undefined && order.state !== 'unpaid'
  // Depends on the flag and not on the order itself, so a fetch that brings a new state does not
  // store the same key again. An order that is unpaid at first is kept as soon as a later fetch
  // shows it as placed.
  useEffect(() => {
    if (isPlaced) keepOrder(slug, orderKey)
  }, [isPlaced, slug, orderKey])
  // The message that an order cannot be shown needs both an error and no data. If a later fetch
  // fails, the query still holds the last order, and that stays on view. While the first fetch
  // runs, the main part is empty. The foot offers payment as long as the order has payAt, and
  // otherwise the way back to the menu, with the same table if there was one.
  return (
    <GuestDoor query={place}>
      {({ venue }) => (
        <GuestFrame
          venue={venue}
          title={t('track.title', 'Your order')}
          mark={order?.table && <TableMark name={order.table.name} />}
        >
          {query.isError && !order ? (
            <main className="px-5 py-10">
              <h1 className="heading text-2xl">{t('track.unknown', 'This order cannot be shown')}</h1>
              <p className="mt-2 text-muted-foreground">
                {t('track.unknownText', 'It opens on the phone that it was made with. Ask the staff if you need help.')}
              </p>
            </main>
          ) : (
            <main className="flex-1 px-5 py-10">{order && <OrderState order={order} />}</main>
          )}
          <GuestFoot>
            {order?.payAt ? (
              <a href={order.payAt} target={isShownInOwnPage() ? '_blank' : '_top'} className={mainButton}>
                {t('track.pay', 'Pay now')}
              </a>
            ) : (
              <a href={menuAddressOf({ slug, table: order?.table ?? null })} className={quietButton}>
                {t('track.more', 'Order something else')}
              </a>
            )}
          </GuestFoot>
        </GuestFrame>
      )}
    </GuestDoor>
  )
}

function useStateWords({ state, type, table }: TrackedOrder): [title: string, text: string] {
  const { t } = useTranslation('guests')
  // An order without a table gets an empty name. The sentences that use it are built at each draw
  // but chosen only for the type "table".
  const at = { table: table?.name ?? '' }
  const bring = {
    table: t('track.toTable', 'The kitchen is on it. We bring it to {{table}}.', at),
    collection: t('track.toCollect', 'The kitchen is on it. This page says when you can collect it.'),
    delivery: t('track.toDeliver', 'The kitchen is on it. Then it is on its way to you.'),
  }
  const done = {
    table: t('track.readyTable', 'We bring it to {{table}} now.', at),
    collection: t('track.readyCollect', 'Come and get it.'),
    delivery: t('track.readyDeliver', 'It is on its way to you.'),
  }
  // Typed as a Record over all states, so a state added to GuestOrderState does not compile until
  // it has words here. Only preparing and ready depend on how the order reaches the guest, through
  // bring and done.
  const words: Record<GuestOrderState, [string, string]> = {
    unpaid: [t('track.unpaid', 'Not paid yet'), t('track.unpaidText', 'The kitchen begins once it is paid.')],
    received: [t('track.received', 'Received'), t('track.receivedText', 'The kitchen begins in a moment.')],
    preparing: [t('track.preparing', 'Preparing'), bring[type]],
    ready: [t('track.ready', 'Ready'), done[type]],
    served: [t('track.served', 'Enjoy it'), t('track.servedText', 'Thank you for your order.')],
    cancelled: [
      t('track.cancelled', 'Cancelled'),
      t('track.cancelledText', 'This order is not being made. Ask the staff if this surprises you.'),
    ],
    refunded: [t('track.refunded', 'Refunded'), t('track.refundedText', 'You get your money back.')],
  }
  return words[state]
}

function OrderState({ order }: { order: TrackedOrder }) {
  const { t, i18n } = useTranslation('guests')
  const [title, text] = useStateWords(order)
  // Served lies one past the last step, so reached is 3 and all three steps get a check. For
  // preparing it is 1: the first is checked, the second has the dot and the third is muted.
  // Unpaid, cancelled and refunded give -1, which hides the steps altogether.
  const reached = order.state === 'served' ? way.length : way.indexOf(order.state)
  // Must stand in the same order as way and be as long, because the index of a name is compared
  // with reached.
  const names = [t('track.received', 'Received'), t('track.preparing', 'Preparing'), t('track.ready', 'Ready')]
  // The title and text sit in a live region that stays mounted, so a screen reader announces a
  // change of state without a reload. The line under a step is coloured once that step is passed,
  // and the last step has none. Items use their place in the key because the same name may occur
  // twice in an order.
  return (
    <>
      {order.number !== null && (
        <p className="tnum text-muted-foreground">{t('track.number', 'Order {{number}}', { number: order.number })}</p>
      )}
      <div aria-live="polite">
        <h1 className="heading mt-1 text-3xl">{title}</h1>
        <p className="mt-1 text-lg text-muted-foreground">{text}</p>
      </div>
      {reached >= 0 && (
        <ol className="mt-8">
          {names.map((name, place) => (
            <li
              key={name}
              aria-current={place === reached ? 'step' : undefined}
              className={classes(
                'relative flex items-start gap-4 text-lg',
                place < names.length - 1 && 'min-h-14',
                place > reached && 'text-muted-foreground',
                place === reached && 'font-semibold',
              )}
            >
              {place < names.length - 1 && (
                <span
                  aria-hidden
                  className={classes(
                    'absolute start-3.25 top-7 bottom-0 w-0.5',
                    place < reached ? 'bg-primary' : 'bg-border',
                  )}
                />
              )}
              <span
                aria-hidden
                className={classes(
                  'flex size-7 shrink-0 items-center justify-center rounded-full border-2',
                  place < reached && 'border-primary bg-primary text-primary-foreground',
                  place === reached && 'border-primary',
                  place > reached && 'border-border',
                )}
              >
                {place < reached && <Check size={16} strokeWidth={2} />}
                {place === reached && <span className="size-2.5 rounded-full bg-primary" />}
              </span>
              {name}
            </li>
          ))}
        </ol>
      )}
      <ul className="mt-8 border-t pt-4">
        {order.items.map(({ name, quantity }, place) => (
          <li key={`${place} ${name}`} className="flex min-h-9 items-center gap-3">
            <span className="tnum min-w-4 text-muted-foreground">{quantity}</span>
            <span className="min-w-0 wrap-anywhere">{name}</span>
          </li>
        ))}
      </ul>
      <p className="mt-2 flex items-center justify-between border-t pt-3 font-semibold">
        {t('checkout.total', 'Total')}
        <span className="heading tnum text-xl">{writeExactly(order.total, order.currency, i18n.language)}</span>
      </p>
    </>
  )
}
