import { translations } from '~/packages/core/translations'
import { unwrapCollectionKey, type WrappedCollectionKey } from '~/packages/core/vault/vaultKeys'
import { normalizeBackendError, refusal } from '~/packages/db/backendError'
import { readVaultCollections, type VaultCollection } from '~/modules/legal/vault/vaultCollections'
import { getOpenVault, keepCollectionKeys, type CollectionKey, type OpenVault } from './vaultSession'

export function requireOpenVault(): OpenVault {
  const vault = getOpenVault()
  if (!vault)
    throw refusal(translations.t('passwords:unlock.first', 'Your passwords are locked. Enter your passphrase first'))
  return vault
}

export const storedKey = ({ wrappedKey, ephPublicKey, iv }: WrappedCollectionKey) => ({
  wrapped_key: wrappedKey,
  eph_public_key: ephPublicKey,
  iv,
})

/** Opens the keys that came since the last time. */
export async function openCollectionKeys(collections: VaultCollection[]): Promise<void> {
  const vault = getOpenVault()
  if (!vault) return
  const opened = new Map<string, CollectionKey>()
  for (const { id, wrapped_key: wrapped, eph_public_key: ephPublicKey, iv, key_version: version } of collections) {
    if (!wrapped || vault.keys.get(id)?.wrapped === wrapped) continue
    const key = await unwrapCollectionKey({ wrappedKey: wrapped, ephPublicKey, iv }, vault.privateKey).catch(() => null)
    opened.set(id, { key, version, wrapped })
  }
  keepCollectionKeys(vault, opened)
}

/** Whether somebody gave the collection a new key, or changed what it holds, since this page read it. */
export const isOutdated = (error: unknown): boolean => normalizeBackendError(error).code === 'PT409'

/** Does what needs the key of a collection; once more where somebody has replaced it meanwhile. */
export async function withPresentKey<Answer>(
  collectionId: string,
  work: (key: CryptoKey, version: number) => Promise<Answer>,
): Promise<Answer> {
  const { workspaceId } = requireOpenVault()
  for (let isAgain = false; ; isAgain = true) {
    const held = requireOpenVault().keys.get(collectionId)
    if (!held?.key) {
      throw refusal(
        translations.t(
          'passwords:closed.refused',
          'You can’t open this collection. Ask a colleague who can to let you in',
        ),
      )
    }
    try {
      return await work(held.key, held.version)
    } catch (error) {
      if (isAgain || !isOutdated(error)) throw error
      await openCollectionKeys(await readVaultCollections(workspaceId))
    }
  }
}
