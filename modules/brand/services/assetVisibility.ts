import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

type Folder = { id: string; user_id: string | null; is_personal: boolean | null; is_restricted: boolean | null }

/** Folders whose files are nobody's but their owner's. */
export function hiddenFolderIdsFor(folders: Folder[], userId: string): string[] {
  return folders
    .filter((folder) => (folder.is_personal || folder.is_restricted) && folder.user_id !== userId)
    .map((folder) => folder.id)
}

/** A file for certain groups shows outside the library only to whoever brought it. */
export function canSeeAsset(asset: { user_id: string | null; restrictions: Json | null }, userId: string): boolean {
  const groups = jsonObject(asset.restrictions).visible_to_groups
  return !Array.isArray(groups) || groups.length === 0 || asset.user_id === userId
}
