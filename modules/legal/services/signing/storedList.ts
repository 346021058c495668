import type { Json } from '~/packages/db/database.types'

/** A list that the database holds as JSON, in the form in which it was stored. */
export const storedList = <Item>(stored: Json): Item[] => (Array.isArray(stored) ? (stored as unknown as Item[]) : [])
