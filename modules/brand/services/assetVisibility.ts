import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** A file for certain groups shows outside the library only to whoever brought it. */
export function canSeeAsset(asset: { user_id: string | null; restrictions: Json | null }, userId: string): boolean {
  const groups = jsonObject(asset.restrictions).visible_to_groups
  return !Array.isArray(groups) || groups.length === 0 || asset.user_id === userId
}
