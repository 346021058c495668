import type { NewItem } from '~/modules/legal/vault/items/itemChanges'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'
import type { ImportItem } from './importPasswords'

export type ImportPart = { collectionId: string; name: string; isNew: boolean; items: NewItem[] }

/**
 * What goes into which collection. All ids are given here, once: whoever tries again after a lost connection goes on, and stores
 * nothing twice. Folders find the collection that has their name; `unnamed` takes what lay in none.
 */
export function planImport(items: ImportItem[], collections: VaultCollection[], unnamed: string): ImportPart[] {
  const open = collections.filter(({ wrapped_key }) => wrapped_key)
  const parts = new Map<string, ImportPart>()
  for (const { name, itemType, favorite: isFavorite, payload, collectionName } of items) {
    const folder = collectionName || unnamed
    const key = folder.toLowerCase()
    const known = open.find((one) => one.name.toLowerCase() === key)
    const part = parts.get(key) ?? {
      collectionId: known?.id ?? crypto.randomUUID(),
      name: folder,
      isNew: !known,
      items: [],
    }
    part.items.push({ id: crypto.randomUUID(), name, itemType, isFavorite, payload })
    parts.set(key, part)
  }
  return [...parts.values()]
}
