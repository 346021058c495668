import { PrintState } from '~/modules/brand/services/PrintState'
import { buyerOf, goodsOf, sumOf } from '~/modules/brand/services/printOrders'
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Moment } from '~/shared/ui/Moment'
import { RecordLink } from '~/shared/ui/RecordLink'
import { RowButton } from '~/shared/ui/RowButton'
import type { ListedPrintOrder } from './printOrdersData'

/** `shops` is where their editors are. */
export const printOrderColumns = (
  language: string,
  shops: string,
  openFile: (id: string) => void,
): RecordColumn<ListedPrintOrder>[] => [
  {
    id: 'product',
    label: text('salesPortal:print.product', 'Product'),
    width: 220,
    grow: 2,
    cell: (order) =>
      order.print_file_url ? (
        <RowButton onClick={() => openFile(order.id)}>{goodsOf(order)}</RowButton>
      ) : (
        <span className="font-medium">{goodsOf(order)}</span>
      ),
  },
  {
    id: 'customer',
    label: text('salesPortal:print.customer', 'Customer'),
    width: 150,
    grow: 1,
    cell: (order) => buyerOf(order),
  },
  {
    id: 'status',
    label: text('common:statusLabel', 'Status'),
    sort: 'status',
    width: 160,
    stays: true,
    cell: ({ status }) => <PrintState status={status} />,
  },
  {
    id: 'problem',
    label: text('salesPortal:print.problem', 'What is wrong'),
    width: 150,
    grow: 2,
    cell: ({ fulfilment_error }) => fulfilment_error,
  },
  {
    id: 'shop',
    label: text('salesPortal:print.shop', 'Shop'),
    width: 160,
    cell: ({ shop }) => shop && <RecordLink name={shop.name} href={`${shops}/${shop.id}`} hasMark={false} />,
  },
  {
    id: 'when',
    label: text('salesPortal:print.when', 'Ordered'),
    sort: 'created_at',
    width: 110,
    stays: true,
    cell: ({ created_at }) => <Moment value={created_at} />,
  },
  {
    id: 'total',
    label: text('salesPortal:print.total', 'Total'),
    width: 100,
    stays: true,
    isEnd: true,
    cell: (order) => <span className="tnum font-medium">{sumOf(order, language)}</span>,
  },
]
