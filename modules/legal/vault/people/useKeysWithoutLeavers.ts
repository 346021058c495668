import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'
import { useOpenVault } from '~/modules/legal/vault/keys/vaultKeyStore'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'
import type { VaultPerson } from '~/modules/legal/vault/vaultData'
import { removeVaultPeople } from './peopleChanges'
import { leaversOf } from './waiting'

/**
 * Whoever left the workspace reads nothing any more. They may still hold the key of a collection, so the next one who manages it
 * and unlocks gives it another one.
 */
export function useKeysWithoutLeavers(collections: VaultCollection[], people: VaultPerson[]): void {
  const queryClient = useQueryClient()
  const keys = useOpenVault()?.keys
  const tried = useRef(new Set<string>())
  useEffect(() => {
    const replace = async () => {
      for (const [id, gone] of leaversOf(collections, people)) {
        if (tried.current.has(id) || !keys?.get(id)?.key) continue
        tried.current.add(id)
        // What fails now is tried again at the next visit.
        const isDone = await removeVaultPeople(id, gone).then(
          () => true,
          () => false,
        )
        if (!isDone) continue
        for (const name of ['vault-collections', 'vault-people', 'vault-items']) {
          void queryClient.invalidateQueries({ queryKey: [name] })
        }
      }
    }
    void replace()
  }, [collections, people, keys, queryClient])
}
