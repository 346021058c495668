import { unitCostOf } from '~/modules/stock/services/erp/unitCost'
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

type Stocked = { id: string; qty_on_hand: number; stock_value: number; standard_cost: number }

/** What the components of one piece cost, and for how many whole pieces there is enough of each. */
export function recipeFigures(components: { quantity: number; item: Stocked | null }[], batch: number) {
  const needed = new Map<string, number>()
  let cost = 0
  for (const { quantity, item } of components) {
    if (!item) continue
    needed.set(item.id, (needed.get(item.id) ?? 0) + quantity / batch)
    cost += (quantity / batch) * unitCostOf(item)
  }
  const enoughFor = components.flatMap(({ item }) => (item ? item.qty_on_hand / (needed.get(item.id) ?? 1) : []))
  // A hair more, as 0.3 of something is enough for three times 0.1.
  const possible = enoughFor.length === 0 ? undefined : Math.max(0, Math.floor(Math.min(...enoughFor) + 1e-6))
  return { cost, possible }
}
