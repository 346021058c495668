import { createContext, use, useSyncExternalStore } from 'react'
import { getOpenVault, onVaultChange, type OpenVault } from './vaultSession'

/** The keys of collections that are unlocked in this page. */
export type VaultKeyStore = { getCollectionKey: (collectionId: string) => CryptoKey | undefined }

export const KeyStore = createContext<VaultKeyStore>({ getCollectionKey: () => undefined })

export const useVaultKeyStore = (): VaultKeyStore => use(KeyStore)

export const useOpenVault = (): OpenVault | undefined => useSyncExternalStore(onVaultChange, getOpenVault)
