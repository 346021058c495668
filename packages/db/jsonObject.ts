import type { Json } from './database.types'

export type JsonObject = { [key: string]: Json | undefined }

/** A stored value as a record; whatever else stands there counts as an empty one. */
export function jsonObject(value: Json | undefined): JsonObject {
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : {}
}

/** A stored value as text; whatever else stands there counts as an empty one. */
export const jsonText = (value: unknown): string => (typeof value === 'string' ? value : '')
