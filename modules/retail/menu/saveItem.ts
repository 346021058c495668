import type { Venue } from '~/modules/retail/services/venue'
import { backendClient } from '~/packages/db/backendClient'
import { changeRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { writtenValues } from '~/shared/records/useForm'
import type { ItemForm } from './menuItem'

type Edited = {
  id: string
  venue: Venue
  form: ItemForm
  /** With what the person began, which is what they have changed; absent for a new item. */
  before: ItemForm | undefined
  /** The same correction of the count, however often it is sent. */
  movement: string
}

const columnsOf = (form: ItemForm) => {
  const { name, price, stock_quantity: _, ...rest } = writtenValues(form)
  return { ...rest, name: name ?? '', price: price ?? 0 }
}

/** Adds an item or changes it. What was counted goes its own way, so that sales meanwhile are not undone. */
export async function saveItem({ id, venue, form, before, movement }: Edited): Promise<void> {
  const values = columnsOf(form)
  const { stock_quantity } = form
  if (!before) {
    const row = { ...values, id, venue_id: venue.id, workspace_id: venue.workspace_id }
    const stock = form.stock_tracking ? (stock_quantity ?? 0) : null
    // The same id adds one item, however often it is sent.
    const { error } = await backendClient
      .from('epos_menu_items')
      .upsert({ ...row, stock_quantity: stock }, { ignoreDuplicates: true })
    if (error) throw error
    return
  }
  await changeRow('epos_menu_items', id, changesOf(values, columnsOf(before)))
  // Whoever joins the count of the product takes that over.
  const joins = form.counted_with_product && !before.counted_with_product
  if (joins || !form.stock_tracking || stock_quantity === null || stock_quantity === before.stock_quantity) return
  const p_change = stock_quantity - (before.stock_quantity ?? 0)
  await backendClient.rpc('adjust_stock', { p_item_id: id, p_change, p_movement_id: movement }).throwOnError()
}
