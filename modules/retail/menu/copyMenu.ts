import type { Venue } from '~/modules/retail/services/venue'
import type { Menu } from '~/modules/retail/services/venuesData'
import { backendClient } from '~/packages/db/backendClient'

/** Puts the menu of another venue onto one that has none. What is counted there alone is not counted here until somebody says so. */
export async function copyMenu(
  { categories, items }: Menu,
  { id: venue_id, workspace_id }: Pick<Venue, 'id' | 'workspace_id'>,
): Promise<void> {
  const own = new Map(categories.map(({ id }) => [id, crypto.randomUUID()]))
  if (categories.length > 0) {
    const rows = categories.map((category) => ({ ...anew(category), venue_id, workspace_id, id: own.get(category.id) }))
    await backendClient.from('epos_menu_categories').insert(rows).throwOnError()
  }
  const rows = items.map((item) => ({
    ...anewItem(item),
    venue_id,
    workspace_id,
    id: crypto.randomUUID(),
    category_id: own.get(item.category_id ?? '') ?? null,
    stock_tracking: item.stock_tracking && item.counted_with_product,
    stock_quantity: null,
  }))
  await backendClient.from('epos_menu_items').insert(rows).throwOnError()
}

/** Whether an item runs low is told by the list, not stored. */
function anewItem(item: Menu['items'][number]) {
  const { is_low: _, ...fresh } = anew(item)
  return fresh
}

type Stamps = { created_at: string; updated_at: string; created_by: string | null }

/** Without what the database writes: a column that is only named, be it as undefined, is stored as nothing or refused. */
function anew<Row extends Stamps>(row: Row): Omit<Row, keyof Stamps> {
  const { created_at: _, updated_at: __, created_by: ___, ...fresh } = row
  return fresh
}
