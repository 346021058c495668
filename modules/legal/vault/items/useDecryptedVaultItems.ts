import { useEffect, useMemo, useRef, useState } from 'react'
import { decryptItem, type ItemPayload } from '~/packages/core/vault/itemSecrets'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useVaultKeyStore } from '~/modules/legal/vault/keys/vaultKeyStore'
import type { VaultItemRow } from '~/modules/legal/vault/vaultData'

export type DecryptedItem = { row: VaultItemRow; payload: ItemPayload }

type Run = { key: CryptoKey; of: string; payloads: ReadonlyMap<string, ItemPayload>; error: boolean }

/** Each new secret of an item has an IV of its own. */
const secretOf = ({ id, iv }: VaultItemRow) => `${id} ${iv}`

/**
 * The contents of a collection, one after the other in the background. Those that can't be read are left out, and `error` says so.
 * Rows whose secrets are the same are not opened again.
 */
export function useDecryptedVaultItems(collectionId: string, rows: VaultItemRow[]) {
  const workspaceId = useWorkspaceId()
  const key = useVaultKeyStore().getCollectionKey(collectionId)
  const [last, setLast] = useState<Run>()
  const latest = useRef(rows)
  const secrets = useMemo(() => rows.map(secretOf).join(), [rows])
  const of = `${workspaceId} ${collectionId} ${secrets}`
  useEffect(() => {
    latest.current = rows
  })
  useEffect(() => {
    if (!workspaceId || !collectionId || !key) return
    let isStale = false
    const decrypt = async () => {
      const payloads = new Map<string, ItemPayload>()
      let error = false
      for (const row of latest.current) {
        if (isStale) return
        try {
          payloads.set(secretOf(row), await decryptItem(key, { workspaceId, collectionId, id: row.id }, row))
        } catch {
          error = true
        }
      }
      if (!isStale) setLast({ key, of, payloads, error })
    }
    void decrypt()
    return () => {
      isStale = true
    }
  }, [workspaceId, collectionId, key, of])

  const payloads = key && last?.payloads
  const items = useMemo(
    () =>
      rows.flatMap((row): DecryptedItem[] => {
        const payload = payloads?.get(secretOf(row))
        return payload ? [{ row, payload }] : []
      }),
    [rows, payloads],
  )
  const decrypting = key !== undefined && (last?.of !== of || last.key !== key)
  return { items, decrypting, error: !decrypting && key !== undefined && last?.error === true }
}
