import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { vaultItemsQuery } from '~/modules/legal/vault/vaultData'

/** The items of a collection by name, as they are stored. */
export const useVaultItems = (collectionId: string) => useQuery(vaultItemsQuery(useWorkspaceId(), collectionId))
