import { Amount, ShortDay } from '~/modules/finance/services/cells'
import type { OrderKind } from '~/shared/stock/erpStates'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { companyAddress } from '~/shared/customers/company'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { orderListAt } from './orders'
import type { ListedOrder } from './ordersData'

const columnsOf = (kind: OrderKind, domain: string = kind): RecordColumn<ListedOrder>[] => [
  {
    id: 'number',
    label: text('erp:number', 'Number'),
    sort: kind === 'sales' ? 'order_number' : 'po_number',
    width: 116,
    grow: 0,
    cell: ({ id, number }) => (
      <RecordLink
        name={number ?? '—'}
        href={`${orderListAt(kind, domain === 'orders' ? '/customers' : '').href}/${id}`}
        hasMark={false}
      />
    ),
  },
  {
    id: 'party',
    label: kind === 'sales' ? text('erp:customer', 'Customer') : text('erp:supplier', 'Supplier'),
    sort: kind === 'sales' ? 'customer_name' : 'supplier_name',
    width: 200,
    grow: 2,
    stays: true,
    cell: ({ company, party }) => (
      <span className="font-medium">
        {company ? (
          <RecordLink name={company.name} url={company.logo_url} href={companyAddress(company.id)} shape="square" />
        ) : (
          party
        )}
      </span>
    ),
  },
  {
    id: 'status',
    label: text('erp:status', 'Status'),
    sort: 'status',
    width: 140,
    stays: true,
    cell: ({ status }) => <ErpStatusBadge domain={domain} status={status} />,
  },
  {
    id: 'ordered',
    label: text('erp:ordered', 'Ordered'),
    sort: 'order_date',
    width: 118,
    cell: ({ order_date }) => <ShortDay day={order_date} />,
  },
  {
    id: 'expected',
    label: kind === 'sales' ? text('erp:shipBy', 'Ship by') : text('erp:expected', 'Expected'),
    sort: kind === 'sales' ? 'expected_ship_date' : 'expected_date',
    width: 118,
    cell: ({ expected }) => <ShortDay day={expected} />,
  },
  {
    id: 'total',
    label: text('erp:total', 'Total'),
    sort: 'total',
    width: 132,
    isEnd: true,
    stays: true,
    cell: ({ total, currency }) => <Amount value={total} currency={currency} />,
  },
]

export const orderColumns: Record<OrderKind | 'orders', RecordColumn<ListedOrder>[]> = {
  orders: columnsOf('sales', 'orders'),
  sales: columnsOf('sales'),
  purchase: columnsOf('purchase'),
}
