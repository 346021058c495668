import type { Venue } from '~/modules/retail/services/venue'
import type { MenuItem } from '~/modules/retail/services/venuesData'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow } from '~/shared/records/changeRow'
import { writtenValues } from '~/shared/records/useForm'
import type { ItemForm } from './menuItem'

/** Adds an item or changes it. What was counted goes its own way, so that sales meanwhile are not undone. */
export async function saveItem(id: string, venue: Venue, item: MenuItem | undefined, form: ItemForm): Promise<void> {
  const { name, price, stock_quantity, ...rest } = writtenValues(form)
  const values = { ...rest, name: name ?? '', price: price ?? 0 }
  if (!item) {
    const row = { ...values, id, venue_id: venue.id, workspace_id: venue.workspace_id }
    const stock = form.stock_tracking ? (stock_quantity ?? 0) : null
    // The same id adds one item, however often it is sent.
    const { error } = await backendClient
      .from('epos_menu_items')
      .upsert({ ...row, stock_quantity: stock }, { ignoreDuplicates: true })
    if (error) throw error
    return
  }
  await changeRow('epos_menu_items', item.id, values)
  if (!form.stock_tracking || stock_quantity === null || stock_quantity === item.stock_quantity) return
  const change = stock_quantity - (item.stock_quantity ?? 0)
  await backendClient.rpc('adjust_stock', { p_item_id: item.id, p_change: change }).throwOnError()
}
