import { decryptItem, encryptItem, type ItemPayload } from '~/packages/core/vault/itemSecrets'
import { newCollectionKey, wrapCollectionKey, fingerprintOf } from '~/packages/core/vault/vaultKeys'
import { translations } from '~/packages/core/translations'
import { refusal } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'
import {
  openCollectionKeys,
  requireOpenVault,
  storedKey,
  withPresentKey,
} from '~/modules/legal/vault/keys/collectionKeys'
import { readVaultCollections } from '~/modules/legal/vault/vaultCollections'
import type { VaultItemRow } from '~/modules/legal/vault/vaultData'

export type ItemValues = { name: string; itemType: 'login' | 'note'; isFavorite: boolean; payload: ItemPayload }

/** The ids come from the page, so that whoever tries again after a lost answer gets the same records. */
export type NewItem = ItemValues & { id: string }

export async function createVaultCollection(id: string, name: string): Promise<void> {
  const vault = requireOpenVault()
  const key = await newCollectionKey()
  const wrapped = storedKey(await wrapCollectionKey(key, vault.publicKey))
  const p_key = { ...wrapped, fingerprint: await fingerprintOf(vault.publicKey) }
  await backendClient
    .rpc('create_vault_collection', { p_id: id, p_workspace_id: vault.workspaceId, p_name: name, p_key })
    .throwOnError()
  // An answer that was lost the first time had another key.
  await openCollectionKeys(await readVaultCollections(vault.workspaceId))
}

const portion = 500

/** Tells after each portion how many are stored. */
export async function addVaultItems(
  collectionId: string,
  items: NewItem[],
  onStored?: (count: number) => void,
): Promise<void> {
  const { workspaceId } = requireOpenVault()
  for (let start = 0; start < items.length; start += portion) {
    const some = items.slice(start, start + portion)
    await withPresentKey(collectionId, async (key, key_version) => {
      const rows = []
      for (const { id, name, itemType, isFavorite, payload } of some) {
        rows.push({
          ...(await encryptItem(key, { workspaceId, collectionId, id }, payload)),
          id,
          name,
          key_version,
          workspace_id: workspaceId,
          collection_id: collectionId,
          item_type: itemType,
          is_favorite: isFavorite,
          password_updated_at: payload.password ? new Date().toISOString() : null,
        })
      }
      await backendClient.from('vault_items').upsert(rows, { onConflict: 'id' }).throwOnError()
    })
    onStored?.(start + some.length)
  }
}

const placeOf = ({ workspace_id: workspaceId, collection_id: collectionId, id }: VaultItemRow) => ({
  workspaceId,
  collectionId,
  id,
})

/** The item as it is stored now, if only the key of its collection changed meanwhile. */
async function findUnchanged(row: VaultItemRow, payload: ItemPayload): Promise<string | undefined> {
  await openCollectionKeys(await readVaultCollections(row.workspace_id))
  const found = backendClient.from('vault_items').select('name, ciphertext, iv').eq('id', row.id).is('deleted_at', null)
  const [present] = (await found.throwOnError()).data
  if (present?.name !== row.name) return undefined
  const read = await withPresentKey(row.collection_id, (key) => decryptItem(key, placeOf(row), present))
  return JSON.stringify(read) === JSON.stringify(payload) ? present.iv : undefined
}

/** Nothing is written over what somebody else has changed since the item was opened. */
export async function changeVaultItem(row: VaultItemRow, before: ItemPayload, values: ItemValues): Promise<void> {
  const { name, itemType, isFavorite, payload } = values
  const hasNewPassword = payload.password !== before.password
  let iv: string | undefined = row.iv
  for (let isAgain = false; iv; isAgain = true) {
    const known = iv
    const isDone = await withPresentKey(row.collection_id, async (key, key_version) => {
      const changes = {
        ...(await encryptItem(key, placeOf(row), payload)),
        name,
        key_version,
        item_type: itemType,
        is_favorite: isFavorite,
        ...(hasNewPassword && { password_updated_at: payload.password ? new Date().toISOString() : null }),
      }
      const present = backendClient.from('vault_items').update(changes).eq('id', row.id).eq('iv', known)
      return (await present.is('deleted_at', null).select('id').throwOnError()).data.length > 0
    })
    if (isDone) return
    iv = isAgain ? undefined : await findUnchanged(row, before)
  }
  throw refusal(
    translations.t(
      'passwords:item.overtaken',
      'A colleague has changed this in the meantime. Copy what you typed, and open it again',
    ),
  )
}
