import { useQuery } from '@tanstack/react-query'
import { PackageOpen, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useNavigate } from 'react-router'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import {
  allOrders,
  purchaseStates,
  salesStates,
  sellerStates,
  sellerStatus,
  storedStates,
  type OrderKind,
} from '~/shared/stock/erpStates'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { OrderPage } from '~/modules/stock/services/erp/StockPage'
import { useStockRights } from '~/shared/stock/useStockRights'
import { SellHubCreateAction } from '~/shared/customers/SellHubCreateAction'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills, type States } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { orderColumns } from './orderColumns'
import { ordersPageQuery, ordersToShipQuery } from './ordersData'
import { useOrderList } from './useOrderList'

export const SalesOrdersScreen = () => <OrdersScreen kind="sales" />
export const PurchaseOrdersScreen = () => <OrdersScreen kind="purchase" />

function OrdersScreen({ kind }: { kind: OrderKind }) {
  const { t } = useTranslation('erp')
  const navigate = useNavigate()
  const isSales = kind === 'sales'
  // Whoever sells finds the same list among the customers.
  const isAmongCustomers = useLocation().pathname.startsWith('/customers')
  const list = useOrderList(kind)
  const { href } = list
  const control = useRecordList(list)
  const { state, setFilter } = control
  const { selectedEntityId } = useSelectedEntity()
  const workspaceId = useWorkspaceId()
  const page = useQuery(ordersPageQuery(kind, workspaceId, state, selectedEntityId))
  const { canEdit } = useStockRights()
  // Whoever packs carries a phone or tablet through the warehouse.
  const isCarried = useMatchMedia('(pointer: coarse)')
  useQuery(ordersToShipQuery(isSales && canEdit && isCarried ? workspaceId : ''))
  const domain = isAmongCustomers ? 'orders' : kind
  const states: States<string> = isAmongCustomers ? sellerStates : isSales ? salesStates : purchaseStates
  const [stored] = state.filters.state ?? []
  const chosen = (isAmongCustomers ? sellerStatus(stored) : stored) ?? 'all'
  const choose = (next: string) => {
    const own = isAmongCustomers ? Object.entries(storedStates).find(([name]) => name === next)?.[1] : [next]
    setFilter('state', next === 'all' ? [] : (own ?? []))
  }
  const title = isAmongCustomers
    ? t('nav:orders', 'Orders')
    : isSales
      ? t('nav:salesOrders', 'Sales Orders')
      : t('nav:purchasing', 'Purchasing')
  const columns = orderColumns[domain]
  const create = () => void navigate(`${href}/new`)
  const add = isAmongCustomers ? (
    <SellHubCreateAction tab="orders" onCreate={create} />
  ) : (
    canEdit && (
      <HeaderButton
        icon={Plus}
        label={
          isSales ? t('salesOrders.newTitle', 'New Sales Order') : t('purchaseOrders.newTitle', 'New Purchase Order')
        }
        onClick={create}
      />
    )
  )
  return (
    <OrderPage title={title} actions={add}>
      <StatePills counts={{}} states={states} all={allOrders} value={chosen} onChange={choose} />
      <ListBar
        control={control}
        searchLabel={t('searchOrders', 'Search orders')}
        columns={columns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={title}
        nameOf={({ number }) => number ?? ''}
        listRow={(order) => ({
          href: `${href}/${order.id}`,
          mark: <Avatar name={order.party ?? '—'} url={order.company?.logo_url} size={36} shape="square" />,
          title: order.party ?? order.number ?? '',
          end: <Amount value={order.total} currency={order.currency} />,
          detail: (
            <>
              {order.number} · <ShortDay day={order.order_date} />
            </>
          ),
          badge: <ErpStatusBadge domain={domain} status={order.status} />,
        })}
        empty={
          <EmptyState
            icon={PackageOpen}
            title={
              isSales
                ? t('salesOrders.empty', 'No sales orders yet')
                : t('purchaseOrders.empty', 'No purchase orders yet')
            }
            text={
              isSales
                ? t('salesOrders.use', 'Record what customers order. Confirmed orders reserve their goods')
                : t('purchaseOrders.use', 'Order from suppliers, receive the goods, and pay for what has arrived')
            }
            actions={add}
          />
        }
        noMatch={t('noOrders', 'No orders match')}
        failed={t('ordersFailed', 'Orders could not be loaded')}
      />
    </OrderPage>
  )
}
