import type { Database } from '~/packages/db/database.types'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'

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

/** How an answer is kept for the next template: words, a colour, or where a file lies, with its name. */
export const keptAnswer = (text: string, name?: string): { text: string; name?: string } => ({
  text,
  ...(name && { name }),
})

const kinds: Record<string, PlaceholderKind> = {
  image: 'image',
  logo: 'logo',
  video: 'video',
  color: 'color',
  qr: 'qr',
}

export const kindOfField = ({ kind, metadata }: Pick<BrandPlaceholder, 'kind' | 'metadata'>): PlaceholderKind =>
  metadata.field_kind === 'qr_code' ? 'qr' : (kinds[kind ?? ''] ?? 'text')

/** How a kind is stored. Codes are written like texts; the field says that a code shows it. */
export const storedKind = (kind: PlaceholderKind) =>
  kind === 'qr' ? { kind: 'text', metadata: { field_kind: 'qr_code' } } : { kind, metadata: {} }
