import type { Venue } from '~/modules/retail/services/venue'
import type { Menu } from '~/modules/retail/services/venuesData'
import { backendClient } from '~/packages/db/backendClient'

/** Puts the menu of another venue onto one that has none. What is counted there alone is not counted here until somebody says so. */
export async function copyMenu({ categories, items }: Menu, { id: venue_id, workspace_id }: Venue): Promise<void> {
  const own = new Map(categories.map(({ id }) => [id, crypto.randomUUID()]))
  const place = { venue_id, workspace_id, created_at: undefined, updated_at: undefined, created_by: undefined }
  if (categories.length > 0) {
    const rows = categories.map((category) => ({ ...category, ...place, id: own.get(category.id) }))
    await backendClient.from('epos_menu_categories').insert(rows).throwOnError()
  }
  const rows = items.map((item) => ({
    ...item,
    ...place,
    is_low: undefined,
    id: crypto.randomUUID(),
    category_id: own.get(item.category_id ?? '') ?? null,
    stock_tracking: item.stock_tracking && item.counted_with_product,
    stock_quantity: null,
  }))
  await backendClient.from('epos_menu_items').insert(rows).throwOnError()
}
