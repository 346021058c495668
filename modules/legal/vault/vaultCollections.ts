import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

const readCollections = (workspaceId: string) =>
  backendClient.rpc('list_vault_collections', { p_workspace_id: workspaceId })

/** The collections to which the person belongs, each with the key that opens for them alone. */
export const vaultCollectionsQuery = (workspaceId: string) =>
  backendQuery(['vault-collections', workspaceId], () => readCollections(workspaceId))

export const readVaultCollections = async (workspaceId: string) =>
  (await readCollections(workspaceId).throwOnError()).data

export type VaultCollection = Awaited<ReturnType<typeof readVaultCollections>>[number]
