import { useMemo, type ReactNode } from 'react'
import { KeyStore, useOpenVault } from './vaultKeyStore'

export function VaultKeyProvider({ children }: { children: ReactNode }) {
  const keys = useOpenVault()?.keys
  const store = useMemo(
    () => ({ getCollectionKey: (collectionId: string) => keys?.get(collectionId)?.key ?? undefined }),
    [keys],
  )
  return <KeyStore value={store}>{children}</KeyStore>
}
