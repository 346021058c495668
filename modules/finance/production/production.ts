import { text, type Text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'

export const workList: RecordList = {
  id: 'work-orders',
  name: text('erp:tabs.workOrders', 'Work orders'),
  href: '/erp/production',
  sort: '-created_at',
  filters: [
    { id: 'status', kind: 'choice', label: text('erp:status', 'Status') },
    { id: 'due', kind: 'days', column: 'due_date', label: text('erp:due', 'Due') },
  ],
}

export const costTypes: Record<'material' | 'labour' | 'machine' | 'energy' | 'other', Text> = {
  material: text('erp:costType.material', 'Material'),
  labour: text('erp:costType.labour', 'Work'),
  machine: text('erp:costType.machine', 'Machines'),
  energy: text('erp:costType.energy', 'Energy'),
  other: text('erp:costType.other', 'Other'),
}

type Component = {
  id: string
  quantity: number
  item: { id: string; name: string; uom: string; qty_on_hand: number } | null
}

/** What so many pieces take, and whether there is enough of it. */
export const needsOf = (components: Component[], made: number, batch: number) =>
  components.flatMap(({ id, quantity, item }) => {
    if (!item) return []
    const needed = Number(((quantity * made) / batch).toFixed(4))
    return [{ id, item, needed, isShort: item.qty_on_hand < needed }]
  })
