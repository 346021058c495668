import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { ShoppingBag } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import {
  sendingOrders,
  sendOrder,
  type StorefrontOrder,
  storefrontKeys,
  storefrontOrdersQuery,
  unsendOrder,
} from './storefrontData'

type Item = { name: string; price_cents: number; quantity: number }
const itemsOf = ({ items }: StorefrontOrder) => items as unknown as Item[]

function OrderBadge({ status }: { status: string }) {
  const { t } = useTranslation('sites')
  if (status === 'pending') return <StatusBadge status="pending" label={t('orders.unpaid', 'Not paid yet')} />
  if (status === 'cancelled') return <StatusBadge status={status} />
  return <StatusBadge status={status} variant={status === 'sent' ? 'green' : 'blue'} />
}

function OrderSheet({ order, canEdit, onClose }: { order: StorefrontOrder; canEdit: boolean; onClose: () => void }) {
  const { t, i18n } = useTranslation('sites')
  const queryClient = useQueryClient()
  const { canAccess } = useModuleAccess()
  const {
    id,
    order_number: number,
    status,
    customer_name,
    customer_email,
    address,
    note,
    total_cents,
    currency,
  } = order
  const send = useMutation({
    mutationFn: () => (status === 'paid' ? sendOrder(order) : unsendOrder(id)),
    meta: { failureTitle: t('orders.notChanged', 'The order could not be changed') },
    onSuccess: async (now) => {
      if (now === undefined) return
      await queryClient.invalidateQueries({ queryKey: storefrontKeys.orders(order.storefront_id) })
      if (status === 'paid' && now === 'paid') {
        showToast({ title: t('orders.partSent', 'What is in stock is sent. The rest waits') })
      }
    },
  })
  const waits = useQueuedWrites(sendingOrders).some((write) => 'madeId' in write && write.madeId === id)
  const money = (cents: number) => writeExactly(cents / 100, currency, i18n.language)
  return (
    <Sheet title={number ?? t('orders.unpaid', 'Not paid yet')} onClose={onClose}>
      <div className="grid gap-6 p-4 text-sm">
        <ul className="divide-y border-y">
          {itemsOf(order).map(({ name, price_cents, quantity }, at) => (
            // oxlint-disable-next-line no-array-index-key -- an order never changes
            <li key={at} className="flex gap-3 py-2">
              <span className="tnum text-muted-foreground">{quantity} ×</span>
              <span className="min-w-0 flex-1">{name}</span>
              <span className="tnum">{money(price_cents * quantity)}</span>
            </li>
          ))}
          <li className="flex justify-between py-2 font-semibold">
            <span>{t('orders.total', 'Total')}</span>
            <span className="tnum">{money(total_cents)}</span>
          </li>
        </ul>
        <div className="grid gap-1">
          <span className="font-medium">{customer_name}</span>
          <a href={`mailto:${customer_email}`} className="touch-target relative text-primary-text hover:underline">
            {customer_email}
          </a>
          <span className="whitespace-pre-line">{address}</span>
          {note && <span className="mt-2 whitespace-pre-line text-muted-foreground">{note}</span>}
        </div>
        {order.is_ordered && canAccess('sales') && (
          <TextLink to={`/customers/orders/${id}`}>{t('orders.open', 'Open the order')}</TextLink>
        )}
        {waits && <p>{t('common:records.waits', 'Kept in this browser until you are back online')}</p>}
        {canEdit && !waits && (status === 'paid' || (status === 'sent' && !order.is_ordered)) && (
          <div>
            <Button
              variant={status === 'paid' ? 'primary' : 'secondary'}
              loading={send.isPending}
              onClick={() => send.mutate()}
            >
              {status === 'paid' ? t('orders.send', 'Mark as sent') : t('orders.notSent', 'Not sent yet')}
            </Button>
          </div>
        )}
      </div>
    </Sheet>
  )
}

/** What visitors of a site have ordered, the newest first. */
export function OrderList({ storefrontId, canEdit }: { storefrontId: string; canEdit: boolean }) {
  const { t, i18n } = useTranslation('sites')
  const orders = useQuery(storefrontOrdersQuery(storefrontId))
  const [params] = useSearchParams()
  const [openId, setOpen] = useState<string | undefined>(params.get('order') ?? undefined)
  const open = orders.data?.find(({ id }) => id === openId)
  return (
    <>
      <QueryView
        query={orders}
        errorTitle={t('orders.notRead', 'The orders could not be loaded')}
        empty={
          <EmptyState
            icon={ShoppingBag}
            title={t('orders.empty', 'No orders yet')}
            text={t('orders.emptyText', 'What visitors buy on the website appears here.')}
          />
        }
      >
        {(rows) => (
          <ul aria-describedby="orders-in-books" className="divide-y overflow-hidden rounded-lg border bg-card">
            {rows.map((order) => (
              <li
                key={order.id}
                className="relative flex min-h-14 flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2 text-sm [contain-intrinsic-size:56px] [content-visibility:auto] hover:bg-hover"
              >
                <span className="min-w-0 flex-1">
                  <button
                    type="button"
                    onClick={() => setOpen(order.id)}
                    className="block max-w-full truncate text-start font-medium after:absolute after:inset-0"
                  >
                    {order.order_number ? `${order.order_number} · ${order.customer_name}` : order.customer_name}
                  </button>
                  <span className="block truncate text-xs text-muted-foreground">
                    <span className="sm:hidden">
                      <Moment value={order.created_at} /> ·{' '}
                    </span>
                    {itemsOf(order)
                      .map(({ name, quantity }) => `${quantity} × ${name}`)
                      .join(comma())}
                  </span>
                </span>
                <span className="text-xs text-muted-foreground max-sm:hidden">
                  <Moment value={order.created_at} />
                </span>
                <OrderBadge status={order.status} />
                <span className="tnum text-end font-medium">
                  {writeExactly(order.total_cents / 100, order.currency, i18n.language)}
                </span>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {Boolean(orders.data?.length) && (
        <p id="orders-in-books" className="mt-3 text-sm text-muted-foreground">
          {t(
            'orders.inBooks',
            'What is paid here enters the books by itself. File what Stripe pays out as money on its way, not as sales.',
          )}
        </p>
      )}
      {open && <OrderSheet order={open} canEdit={canEdit} onClose={() => setOpen(undefined)} />}
    </>
  )
}
