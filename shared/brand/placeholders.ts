import type { Database } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'

type Row = Database['public']['Tables']['brand_hub_placeholders']['Row']

/** A named place in templates whose value comes from a profile, from the brand, or from each person. */
export type BrandPlaceholder = Omit<Row, 'binding' | 'metadata'> & { binding: JsonObject; metadata: JsonObject }

export const placeholderOf = (row: Row): BrandPlaceholder => ({
  ...row,
  binding: jsonObject(row.binding),
  metadata: jsonObject(row.metadata),
})

/** Everybody gives such a place a value of their own. */
export const isFreeInput = ({ source_type }: Pick<BrandPlaceholder, 'source_type'>): boolean =>
  !source_type || source_type === 'free_input'
