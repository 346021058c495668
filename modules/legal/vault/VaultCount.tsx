import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CountBadge } from '~/shared/ui/CountBadge'
import { useOpenVault } from './keys/vaultKeyStore'
import { vaultCollectionsQuery } from './vaultCollections'

/** How much is in the vault, while it is open. */
export function VaultCount() {
  const isOpen = useOpenVault() !== undefined
  const { data } = useQuery({ ...vaultCollectionsQuery(useWorkspaceId()), enabled: isOpen })
  if (!isOpen || !data) return null
  return <CountBadge count={data.reduce((sum, { item_count }) => sum + item_count, 0)} />
}
