import { useQuery } from '@tanstack/react-query'
import { Lock, Users } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FolderLinks } from '~/shared/nav/FolderLinks'
import { useIsFilmed } from '~/shared/recording/isFilmed'
import { useOpenVault } from './keys/vaultKeyStore'
import { collectionAddress, useVaultPlace } from './vaultAddress'
import { vaultCollectionsQuery } from './vaultCollections'
import { vaultPeopleQuery } from './vaultData'

/** The collections of the person, below the entry "Passwords". While the vault is locked or the screen filmed their names are not to be seen. */
export function VaultLinks() {
  const { t } = useTranslation('passwords')
  const workspaceId = useWorkspaceId()
  const { collectionId } = useVaultPlace()
  const isFilmed = useIsFilmed()
  const isOpen = useOpenVault() !== undefined && !isFilmed
  const { data: collections = [] } = useQuery({ ...vaultCollectionsQuery(workspaceId), enabled: isOpen })
  const { data: people = [] } = useQuery({ ...vaultPeopleQuery(workspaceId), enabled: isOpen })
  if (!isOpen) return null
  const isShared = (id: string) => people.filter((one) => one.collection_id === id).length > 1
  return (
    <div data-secret>
      <FolderLinks
        label={t('collections', 'Collections')}
        open={collectionId}
        folders={collections.map(({ id, name, item_count }) => ({
          id,
          label: name,
          parentId: null,
          href: collectionAddress(id),
          mark: isShared(id) ? <Users size={16} aria-hidden /> : <Lock size={16} aria-hidden />,
          count: item_count,
        }))}
      />
    </div>
  )
}
