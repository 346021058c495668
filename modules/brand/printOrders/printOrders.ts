import { printStates } from '~/modules/brand/services/printOrders'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'

export const printOrderList: RecordList = {
  id: 'print-orders',
  name: text('nav:printOrders', 'Print Orders'),
  href: '/create/print-orders',
  sort: '-created_at',
  filters: [
    {
      id: 'status',
      kind: 'choice',
      label: text('common:statusLabel', 'Status'),
      choices: Object.entries(printStates).flatMap(([value, state]) => (state ? [{ value, ...state }] : [])),
    },
    { id: 'shop', kind: 'choice', column: 'sales_portal_id', label: text('salesPortal:print.shop', 'Shop') },
    {
      id: 'ordered',
      kind: 'days',
      column: 'created_at',
      isInstant: true,
      label: text('salesPortal:print.when', 'Ordered'),
    },
  ],
}
