import { useQuery } from '@tanstack/react-query'
import { Contact, Plus, Truck } from 'lucide-react'
import { useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { NewOrderDialog } from './NewOrderDialog'
import { OrderSheet } from './OrderSheet'
import { OrderStatus } from './OrderStatus'
import { ordersAddress } from './stock'
import { purchaseOrdersQuery, type PurchaseOrder } from './stockData'
import { StockPage } from './StockPage'
import { SuppliersSheet } from './SuppliersSheet'
import { WideButton } from '~/modules/retail/services/WideButton'

type Opened = 'new' | 'suppliers'

/** What was ordered from suppliers, and whether it has come. */
export function OrdersScreen() {
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  return (
    <StockPage actions={(venue) => <OrderActions venue={venue} onOpen={setOpened} />}>
      {(venue) => (
        <>
          <Orders key={venue.id} venue={venue} onNew={() => setOpened('new')} />
          {opened === 'new' && <NewOrderDialog venue={venue} onClose={close} />}
          {opened === 'suppliers' && <SuppliersSheet venue={venue} onClose={close} />}
        </>
      )}
    </StockPage>
  )
}

function OrderActions({ venue, onOpen }: { venue: Venue; onOpen: (opened: Opened) => void }) {
  const { t } = useTranslation('shop')
  const mayBuy = useStaffRights(venue).may('purchase')
  return (
    <>
      <WideButton icon={Contact} label={t('suppliers.title', 'Suppliers')} onClick={() => onOpen('suppliers')} />
      {mayBuy && (
        <Button variant="primary" icon={Plus} onClick={() => onOpen('new')}>
          {t('orders.new', 'New order')}
        </Button>
      )}
    </>
  )
}

const addressOf = ({ id }: PurchaseOrder) => `${ordersAddress}?order=${id}`

function Orders({ venue, onNew }: { venue: Venue; onNew: () => void }) {
  const { t, i18n } = useTranslation('shop')
  const [params, setParams] = useSearchParams()
  const query = useQuery(purchaseOrdersQuery(venue))
  const mayBuy = useStaffRights(venue).may('purchase')
  const columns = useOrderColumns()
  const opened = query.data?.find(({ id }) => id === params.get('order'))
  return (
    <QueryView
      query={query}
      errorTitle={t('orders.failed', 'The orders could not be loaded')}
      empty={
        <EmptyState
          icon={Truck}
          title={t('orders.empty', 'No orders yet')}
          text={t(
            'orders.emptyText',
            'Write down what you order. When it arrives, one click adds all of it to your stock',
          )}
          actions={
            mayBuy && (
              <Button variant="primary" onClick={onNew}>
                {t('orders.new', 'New order')}
              </Button>
            )
          }
        />
      }
    >
      {(orders) => (
        <>
          <DataTable
            label={t('orders.title', 'Purchase orders')}
            rows={orders}
            columns={columns}
            nameOf={({ po_number }) => po_number}
            openId={opened?.id}
            listRow={(order) => ({
              href: addressOf(order),
              title: order.po_number,
              end: writeExactly(order.total, order.currency, i18n.language),
              detail: [
                order.supplier?.name,
                order.expected_date &&
                  `${t('orders.expected', 'Expected')} ${writeDay(order.expected_date, i18n.language)}`,
              ]
                .filter(Boolean)
                .join(' · '),
              badge: <OrderStatus status={order.status} />,
            })}
          />
          {opened && (
            <OrderSheet key={opened.id} venue={venue} order={opened} onClose={() => setParams({}, { replace: true })} />
          )}
        </>
      )}
    </QueryView>
  )
}

function useOrderColumns(): TableColumn<PurchaseOrder>[] {
  const { t, i18n } = useTranslation('shop')
  return [
    {
      id: 'number',
      label: t('orders.number', 'Number'),
      width: 120,
      stays: true,
      cell: (order) => (
        <Link to={addressOf(order)} className="tnum font-medium">
          {order.po_number}
        </Link>
      ),
    },
    {
      id: 'supplier',
      label: t('orders.supplier', 'Supplier'),
      width: 200,
      grow: 2,
      cell: ({ supplier }) => supplier?.name ?? '—',
    },
    {
      id: 'status',
      label: t('state', 'Status'),
      width: 130,
      stays: true,
      cell: ({ status }) => <OrderStatus status={status} />,
    },
    {
      id: 'lines',
      label: t('items', 'Items'),
      width: 80,
      isEnd: true,
      cell: ({ items }) => items.length.toLocaleString(i18n.language),
    },
    {
      id: 'expected',
      label: t('orders.expected', 'Expected'),
      width: 120,
      cell: ({ expected_date }) => (expected_date ? <Day value={expected_date} /> : '—'),
    },
    {
      id: 'total',
      label: t('total', 'Total'),
      width: 120,
      isEnd: true,
      cell: ({ total, currency }) => (
        <span className="font-medium">{writeExactly(total, currency, i18n.language)}</span>
      ),
    },
  ]
}
