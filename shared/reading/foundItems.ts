import { withoutFence } from '~/packages/core/ai/withoutFence'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** By the name of each field: what a document says, and the words that say it. */
export type FoundItem = { [field: string]: { value: string; source: string } }

const written = (value: Json | undefined): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''

/** The reply of the model: only what was asked for, and only what has a value. A reply of another form is an error. */
export function parseFoundItems(reply: string, fields: string[]): FoundItem[] {
  const { items }: { items?: Json } = jsonObject(JSON.parse(withoutFence(reply)) as Json)
  if (!Array.isArray(items)) throw new SyntaxError('The answer names no items')
  return items.flatMap((item) => {
    const record = jsonObject(item)
    const found = fields.flatMap((field) => {
      const { value, source } = jsonObject(record[field])
      return written(value) ? [[field, { value: written(value), source: written(source) }] as const] : []
    })
    return found.length > 0 ? [Object.fromEntries(found)] : []
  })
}
