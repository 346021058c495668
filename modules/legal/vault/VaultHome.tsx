import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo, useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { QueryView } from '~/shared/ui/QueryView'
import { CollectionPage } from './collections/CollectionPage'
import { CollectionsPage } from './collections/CollectionsPage'
import { VaultPage } from './gate/VaultPage'
import { openCollectionKeys } from './keys/collectionKeys'
import { useKeysWithoutLeavers } from './people/useKeysWithoutLeavers'
import { waitingPeople } from './people/waiting'
import { useVaultPlace } from './vaultAddress'
import { vaultCollectionsQuery, type VaultCollection } from './vaultCollections'
import { vaultPeopleQuery, vaultPublicKeysQuery, type VaultPerson } from './vaultData'

const ImportPasswordsDialog = nextPart(() =>
  import('./import/ImportPasswordsDialog').then((file) => file.ImportPasswordsDialog),
)

const noCollections: VaultCollection[] = []
const nobody: VaultPerson[] = []

/** The unlocked vault of a person: their collections, or the one that is open. */
export function VaultHome({ userId }: { userId: string }) {
  const { t } = useTranslation('passwords')
  const workspaceId = useWorkspaceId()
  const { collectionId, openCollection } = useVaultPlace()
  const found = useQuery(vaultCollectionsQuery(workspaceId))
  const collections = found.data ?? noCollections
  const people = useQuery(vaultPeopleQuery(workspaceId)).data ?? nobody
  const { data: publicKeys } = useQuery(vaultPublicKeysQuery(workspaceId))
  const [isImporting, setImporting] = useState(false)
  const haveVault = useMemo(() => new Set(publicKeys?.flatMap(({ user_id }) => user_id ?? [])), [publicKeys])
  const waiting = useMemo(() => waitingPeople(collections, people, haveVault), [collections, people, haveVault])
  useEffect(() => void openCollectionKeys(collections), [collections])
  useKeysWithoutLeavers(collections, people)

  const collection = collections.find(({ id }) => id === collectionId)
  const startImport = () => setImporting(true)
  return (
    <>
      {collection ? (
        <CollectionPage
          key={collection.id}
          collection={collection}
          people={people.filter((one) => one.collection_id === collection.id)}
          haveVault={haveVault}
          waiting={waiting.filter(({ places }) => places.some(({ id }) => id === collection.id))}
          userId={userId}
          onImport={startImport}
        />
      ) : found.data ? (
        <CollectionsPage collections={collections} people={people} waiting={waiting} onImport={startImport} />
      ) : (
        <VaultPage>
          <QueryView query={found} errorTitle={t('gate.failed', 'Your passwords could not be opened')}>
            {() => null}
          </QueryView>
        </VaultPage>
      )}
      {isImporting && (
        <ImportPasswordsDialog
          collections={collections}
          collectionId={collection?.id}
          onClose={() => setImporting(false)}
          onImported={(id) => openCollection(id)}
        />
      )}
    </>
  )
}
