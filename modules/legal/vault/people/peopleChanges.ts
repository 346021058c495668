import { decryptItem, encryptItem } from '~/packages/core/vault/itemSecrets'
import { fingerprintOf, newCollectionKey, wrapCollectionKey } from '~/packages/core/vault/vaultKeys'
import { backendClient } from '~/packages/db/backendClient'
import {
  isOutdated,
  openCollectionKeys,
  requireOpenVault,
  storedKey,
  withPresentKey,
} from '~/modules/legal/vault/keys/collectionKeys'
import { keepCollectionKeys, type OpenVault } from '~/modules/legal/vault/keys/vaultSession'
import { readVaultCollections } from '~/modules/legal/vault/vaultCollections'
import {
  readAllVaultItems,
  readVaultPeople,
  readVaultPublicKeys,
  type VaultItemRow,
  type VaultPerson,
} from '~/modules/legal/vault/vaultData'

export type VaultLevel = 'use' | 'manage'

/** Whether a person had another key so far. They may have begun anew, or somebody wants to read along. */
export function isOtherKey(people: VaultPerson[], userId: string, fingerprint: string): boolean {
  const known = people.filter((one) => one.user_id === userId && one.fingerprint)
  return known.length > 0 && !known.some((one) => one.fingerprint === fingerprint)
}

/**
 * Lets a person into collections. Without a vault they wait there until they have one. `isTrusted` is asked where they have another
 * key than before; answers whether they were let in.
 */
export async function shareVaultCollections(
  userId: string,
  collections: { id: string; level: VaultLevel }[],
  isTrusted: (fingerprint: string) => Promise<boolean>,
): Promise<boolean> {
  const { workspaceId } = requireOpenVault()
  const [people, publicKeys] = await Promise.all([readVaultPeople(workspaceId), readVaultPublicKeys(workspaceId)])
  const publicKey = publicKeys.get(userId)
  const fingerprint = publicKey && (await fingerprintOf(publicKey))
  if (fingerprint && isOtherKey(people, userId, fingerprint) && !(await isTrusted(fingerprint))) return false
  for (const { id, level } of collections) {
    await withPresentKey(id, async (key, p_key_version) => {
      const wrapped = publicKey && { ...storedKey(await wrapCollectionKey(key, publicKey)), fingerprint }
      const p_people = [{ user_id: userId, level, ...wrapped }]
      await backendClient.rpc('share_vault_collection', { p_collection_id: id, p_key_version, p_people }).throwOnError()
    })
  }
  return true
}

/** What does not open with the former key stays as it is: it can't be read with any other either. */
async function encryptAnew(item: VaultItemRow, from: CryptoKey, to: CryptoKey) {
  const { id, workspace_id: workspaceId, collection_id: collectionId, iv: was, ciphertext } = item
  const place = { workspaceId, collectionId, id }
  const payload = await decryptItem(from, place, item).catch(() => undefined)
  return { id, was, ...(payload ? await encryptItem(to, place, payload) : { ciphertext, iv: was }) }
}

async function replaceKey(vault: OpenVault, collectionId: string, userIds: string[]): Promise<void> {
  const { workspaceId, userId, publicKey } = vault
  const held = vault.keys.get(collectionId)
  const people = (await readVaultPeople(workspaceId)).filter((one) => one.collection_id === collectionId)
  const removed = people.map((one) => one.user_id).filter((id) => userIds.includes(id))
  if (removed.length === 0 || !held?.key) return
  const [items, publicKeys] = await Promise.all([readAllVaultItems(collectionId), readVaultPublicKeys(workspaceId)])
  const key = await newCollectionKey()
  const p_items = []
  for (const item of items) p_items.push(await encryptAnew(item, held.key, key))
  const p_keys = []
  for (const { user_id, has_key, fingerprint } of people) {
    if (removed.includes(user_id)) continue
    const known = user_id === userId ? publicKey : publicKeys.get(user_id)
    // Whose key is another one than before waits until somebody has asked them about it.
    const isSame = known && (user_id === userId || (has_key && (await fingerprintOf(known)) === fingerprint))
    p_keys.push({ user_id, ...(isSame && storedKey(await wrapCollectionKey(key, known))) })
  }
  const { data: version } = await backendClient
    .rpc('replace_collection_key', {
      p_collection_id: collectionId,
      p_key_version: held.version,
      p_items,
      p_keys,
      p_removed: removed,
    })
    .throwOnError()
  keepCollectionKeys(vault, new Map([[collectionId, { key, version, wrapped: '' }]]))
}

/** From then on they read nothing in it: its items get a new key, which they never see. */
export async function removeVaultPeople(collectionId: string, userIds: string[]): Promise<void> {
  const { workspaceId } = requireOpenVault()
  for (let tries = 1; ; tries++) {
    try {
      return await replaceKey(requireOpenVault(), collectionId, userIds)
    } catch (error) {
      if (tries === 3 || !isOutdated(error)) throw error
      await openCollectionKeys(await readVaultCollections(workspaceId))
    }
  }
}
