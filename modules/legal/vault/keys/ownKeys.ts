import { createUserVaultKeys, unlockUserKeys, type VaultUserKeys } from '~/packages/core/vault/vaultKeys'
import { backendClient } from '~/packages/db/backendClient'
import { storedVaultKeys } from '~/modules/legal/vault/vaultData'
import { openVault } from './vaultSession'

export type VaultOwner = { workspaceId: string; userId: string }

/** Whether the passphrase was right. */
export async function unlockVault(owner: VaultOwner, keys: VaultUserKeys, passphrase: string): Promise<boolean> {
  const opened = await unlockUserKeys(keys, passphrase)
  if (opened) openVault({ ...owner, ...opened })
  return opened !== undefined
}

/** Gives the person a vault, and opens it. */
export async function createVault(owner: VaultOwner, passphrase: string): Promise<void> {
  const keys = await createUserVaultKeys(passphrase)
  const row = { ...storedVaultKeys(keys), workspace_id: owner.workspaceId, user_id: owner.userId }
  await backendClient.from('vault_user_keys').insert(row).throwOnError()
  await unlockVault(owner, keys, passphrase)
}

/** In place of one whose passphrase is forgotten. */
export async function startVaultAnew(owner: VaultOwner, passphrase: string): Promise<void> {
  const keys = await createUserVaultKeys(passphrase)
  await backendClient
    .rpc('start_vault_anew', { p_workspace_id: owner.workspaceId, p_keys: storedVaultKeys(keys) })
    .throwOnError()
  await unlockVault(owner, keys, passphrase)
}
