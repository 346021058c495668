import { renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { encryptItem } from '~/packages/core/vault/itemSecrets'
import { newCollectionKey } from '~/packages/core/vault/vaultKeys'
import { OtherWorkspace } from '~/packages/core/workspace/useWorkspaceId'
import { KeyStore } from '~/modules/legal/vault/keys/vaultKeyStore'
import type { VaultItemRow } from '~/modules/legal/vault/vaultData'
import { useDecryptedVaultItems } from './useDecryptedVaultItems'

it('opens what it can, and opens nothing twice', async () => {
  const key = await newCollectionKey()
  const place = { workspaceId: 'halden', collectionId: 'sales' }
  const rowOf = async (id: string, from = id): Promise<VaultItemRow> => ({
    ...(await encryptItem(key, { ...place, id: from }, { password: `secret of ${id}` })),
    id,
    workspace_id: place.workspaceId,
    collection_id: place.collectionId,
    name: id,
    item_type: 'login',
    is_favorite: false,
    key_version: 1,
    password_updated_at: null,
  })
  const rows = [await rowOf('portal'), await rowOf('moved', 'elsewhere'), await rowOf('bank')]
  const store = { getCollectionKey: (id: string) => (id === 'sales' ? key : undefined) }
  const wrapper = ({ children }: { children: ReactNode }) => (
    <OtherWorkspace value="halden">
      <KeyStore value={store}>{children}</KeyStore>
    </OtherWorkspace>
  )
  const decrypt = vi.spyOn(crypto.subtle, 'decrypt')
  const { result, rerender } = renderHook((all: VaultItemRow[]) => useDecryptedVaultItems('sales', all), {
    wrapper,
    initialProps: rows,
  })
  expect(result.current).toEqual({ items: [], decrypting: true, error: false })
  await waitFor(() => expect(result.current.decrypting).toBe(false))
  const opened = result.current.items.map(({ row, payload }) => [row.name, payload.password])
  expect(opened).toEqual([
    ['portal', 'secret of portal'],
    ['bank', 'secret of bank'],
  ])
  expect(result.current.error).toBe(true)

  // Read anew, with another mark.
  rerender(rows.map((row) => ({ ...row, is_favorite: true })))
  expect(result.current.items[0]?.row.is_favorite).toBe(true)
  expect(decrypt).toHaveBeenCalledTimes(3)
})
