/*
 * Describes the values an item has while it is edited, and fills them from a stored item or with
 * the starting values of a new one. Numbers that may be left out are null, while texts are empty
 * rather than null.
 */
import type { MenuItem } from '~/modules/retail/services/venuesData'

export type ItemForm = {
  name: string
  price: number | null
  tax_rate: number | null
  category_id: string | null
  description: string
  sku: string
  barcode: string
  image_url: string | null
  allergens: string[]
  dietary_info: string[]
  prep_time_minutes: number | null
  /** Empty for that of its category. */
  course_number: number | null
  is_available: boolean
  is_new: boolean
  is_popular: boolean
  display_on_pos: boolean
  display_on_web: boolean
  display_on_qr: boolean
  stock_tracking: boolean
  /** Its count is that of its product, wherever that is sold. */
  counted_with_product: boolean
  stock_quantity: number | null
  low_stock_alert: number | null
  sort_order: number
}

/** The form for an item, or for a new one in a category. */
export function itemForm(
  item: MenuItem | undefined,
  category: string,
  taxRate: number | null,
  place: number,
): ItemForm {
  // Tax and category ask whether there is an item instead of using ??, because null is a valid
  // answer for a stored one: an item without tax must not open with the usual rate. For a new
  // item, an empty category becomes null, and place becomes its sort_order.
  return {
    name: item?.name ?? '',
    price: item?.price ?? null,
    tax_rate: item ? item.tax_rate : taxRate,
    category_id: item ? item.category_id : category || null,
    description: item?.description ?? '',
    sku: item?.sku ?? '',
    barcode: item?.barcode ?? '',
    image_url: item?.image_url ?? null,
    allergens: item?.allergens ?? [],
    dietary_info: item?.dietary_info ?? [],
    prep_time_minutes: item?.prep_time_minutes ?? null,
    course_number: item?.course_number ?? null,
    is_available: item?.is_available ?? true,
    is_new: item?.is_new ?? false,
    is_popular: item?.is_popular ?? false,
    display_on_pos: item?.display_on_pos ?? true,
    display_on_web: item?.display_on_web ?? true,
    display_on_qr: item?.display_on_qr ?? true,
    stock_tracking: item?.stock_tracking ?? false,
    counted_with_product: item?.counted_with_product ?? false,
    stock_quantity: item?.stock_quantity ?? null,
    low_stock_alert: item?.low_stock_alert ?? null,
    sort_order: item?.sort_order ?? place,
  }
}
