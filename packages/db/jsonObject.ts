import type { Json } from './database.types'
import { isObject } from './isObject'

export type JsonObject = { [key: string]: Json | undefined }

/** The same as `isObject`, of stored values: all that is in one is stored, too. */
export const isJsonObject = (value: Json | undefined): value is JsonObject => isObject(value)

/** A stored value as a record; whatever else stands there counts as an empty one. */
export function jsonObject(value: Json | undefined): JsonObject {
  return isJsonObject(value) ? value : {}
}

/** A stored value as text; whatever else stands there counts as an empty one. */
export const jsonText = (value: unknown): string => (typeof value === 'string' ? value : '')
