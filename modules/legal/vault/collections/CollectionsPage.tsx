import { Fingerprint, FolderKey, Lock, Plus, Upload, Users } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fingerprintOf } from '~/packages/core/vault/vaultKeys'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { VaultPage } from '~/modules/legal/vault/gate/VaultPage'
import { useOpenVault } from '~/modules/legal/vault/keys/vaultKeyStore'
import { lockVault } from '~/modules/legal/vault/keys/vaultSession'
import { WaitingNotice } from '~/modules/legal/vault/people/WaitingNotice'
import type { Waiting } from '~/modules/legal/vault/people/waiting'
import { collectionAddress, useVaultPlace } from '~/modules/legal/vault/vaultAddress'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'
import type { VaultPerson } from '~/modules/legal/vault/vaultData'
import { NameDialog } from './NameDialog'

const ItemDialog = nextPart(() => import('~/modules/legal/vault/items/ItemDialog').then((file) => file.ItemDialog))

type Props = { collections: VaultCollection[]; people: VaultPerson[]; waiting: Waiting[]; onImport: () => void }

function CollectionList({ collections, people }: Pick<Props, 'collections' | 'people'>) {
  const { t } = useTranslation('passwords')
  const colleagues = useWorkspacePeople()
  return (
    <ul aria-label={t('collections', 'Collections')} className="divide-y rounded-lg border bg-card">
      {collections.map(({ id, name, item_count, wrapped_key }) => {
        const inside = new Set(people.filter((one) => one.collection_id === id).map((one) => one.user_id))
        const Icon = inside.size > 1 ? Users : Lock
        return (
          <li key={id}>
            <Link
              to={collectionAddress(id)}
              className="ring-inset-focus flex min-h-14 items-center gap-3 px-4 py-2 text-sm hover:bg-hover"
            >
              <Icon size={18} className="shrink-0 text-muted-foreground" aria-hidden />
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{name}</span>
                <span className="block text-xs text-muted-foreground">
                  {wrapped_key
                    ? t('itemCount', {
                        count: item_count,
                        defaultValue_one: '{{count}} item',
                        defaultValue_other: '{{count}} items',
                      })
                    : t('closed.title', 'Waiting for a colleague')}
                </span>
              </span>
              <AvatarStack people={colleagues.filter((one) => inside.has(one.id))} />
            </Link>
          </li>
        )
      })}
    </ul>
  )
}

/** All collections of the person. On phones, where no panel stands beside the page, this is the way between them. */
export function CollectionsPage({ collections, people, waiting, onImport }: Props) {
  const { t } = useTranslation('passwords')
  const { openCollection } = useVaultPlace()
  const vault = useOpenVault()
  const [dialog, setDialog] = useState<'login' | 'collection'>()
  const [fingerprint, setFingerprint] = useState<string>()
  const close = () => setDialog(undefined)
  const showFingerprint = async () => vault && setFingerprint(await fingerprintOf(vault.publicKey))
  const importButton = (
    <Button icon={Upload} onClick={onImport}>
      {t('import.action', 'Import')}
    </Button>
  )
  const add = <HeaderButton icon={Plus} label={t('item.addLogin', 'Add login')} onClick={() => setDialog('login')} />
  return (
    <VaultPage
      actions={
        <>
          <MoreMenu
            entries={[
              { label: t('lock', 'Lock'), icon: Lock, onSelect: lockVault },
              { label: t('import.action', 'Import'), icon: Upload, onSelect: onImport },
              {
                label: t('collection.new', 'New collection'),
                icon: FolderKey,
                onSelect: () => setDialog('collection'),
              },
              {
                label: t('fingerprint.action', 'My fingerprint'),
                icon: Fingerprint,
                onSelect: () => void showFingerprint(),
              },
            ]}
          />
          {add}
        </>
      }
    >
      <WaitingNotice waiting={waiting} />
      {collections.length > 0 ? (
        <CollectionList collections={collections} people={people} />
      ) : (
        <EmptyState
          icon={FolderKey}
          title={t('noCollections.title', 'Your vault is empty')}
          text={t('noCollections.text', 'Add a login, or bring all of them from where you keep them now.')}
          actions={
            <>
              {importButton}
              {add}
            </>
          }
        />
      )}
      {dialog === 'login' && (
        <ItemDialog collections={collections} onClose={close} onAdded={(id, item) => openCollection(id, item)} />
      )}
      {dialog === 'collection' && <NameDialog onClose={close} onCreated={(id) => openCollection(id)} />}
      {fingerprint && (
        <Dialog
          title={t('fingerprint.action', 'My fingerprint')}
          text={t(
            'fingerprint.text',
            'Read it out to a colleague who was told that you have another key. If it is the same there, the key is yours.',
          )}
          size="sm"
          onClose={() => setFingerprint(undefined)}
        >
          <p className="font-mono text-sm leading-6">{fingerprint}</p>
        </Dialog>
      )}
    </VaultPage>
  )
}
