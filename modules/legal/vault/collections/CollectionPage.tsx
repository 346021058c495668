import { Hourglass, Lock, Plus, TriangleAlert, Upload } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { showPageTitle } from '~/shared/ui/pageTitle'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { ActivityView } from '~/modules/legal/vault/activity/ActivityView'
import { HealthView } from '~/modules/legal/vault/health/HealthView'
import { useVaultHealth } from '~/modules/legal/vault/health/useVaultHealth'
import { ItemPanel } from '~/modules/legal/vault/items/ItemPanel'
import type { ShownItem } from '~/modules/legal/vault/items/ItemsTable'
import { useDecryptedVaultItems, type DecryptedItem } from '~/modules/legal/vault/items/useDecryptedVaultItems'
import { useVaultItems } from '~/modules/legal/vault/items/useVaultItems'
import { lockVault } from '~/modules/legal/vault/keys/vaultSession'
import { useOpenVault, useVaultKeyStore } from '~/modules/legal/vault/keys/vaultKeyStore'
import { PeopleSheet } from '~/modules/legal/vault/people/PeopleSheet'
import { WaitingNotice } from '~/modules/legal/vault/people/WaitingNotice'
import type { Waiting } from '~/modules/legal/vault/people/waiting'
import { useVaultPlace, vaultAddress } from '~/modules/legal/vault/vaultAddress'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'
import type { VaultItemRow, VaultPerson } from '~/modules/legal/vault/vaultData'
import { CollectionItems } from './CollectionItems'
import { NameDialog } from './NameDialog'
import { PeopleOfCollection } from './PeopleOfCollection'
import { useCollectionMenu } from './useCollectionMenu'

const ItemDialog = nextPart(() => import('~/modules/legal/vault/items/ItemDialog').then((file) => file.ItemDialog))

const noRows: VaultItemRow[] = []

/** The items by name, favourites first, each with its contents once they are opened; and the one that is shown beside them. */
function useCollectionItems(collectionId: string, openId: string | undefined) {
  const query = useVaultItems(collectionId)
  const rows = query.data ?? noRows
  const { items, decrypting, error } = useDecryptedVaultItems(collectionId, rows)
  const isOpening = useVaultKeyStore().getCollectionKey(collectionId) === undefined || decrypting
  const shown = useMemo(() => {
    const payloads = new Map(items.map(({ row, payload }) => [row.id, payload]))
    const all = rows.map((row): ShownItem => ({ id: row.id, row, payload: payloads.get(row.id) }))
    const readable = isOpening ? all : all.filter(({ payload }) => payload)
    return readable.toSorted((one, other) => Number(other.row.is_favorite) - Number(one.row.is_favorite))
  }, [rows, items, isOpening])
  const names = useMemo(() => new Map(rows.map(({ id, name }) => [id, name])), [rows])

  const found = items.find(({ row }) => row.id === openId)
  const [last, keep] = useState(found)
  if (found && found !== last) keep(found)
  // While a change is being read, it stays in view as it was.
  const open = found ?? (isOpening && last?.row.id === openId ? last : undefined)
  return { query, items, shown, names, open, unreadable: error ? rows.length - items.length : 0 }
}

type Props = {
  collection: VaultCollection
  people: VaultPerson[]
  haveVault: ReadonlySet<string>
  waiting: Waiting[]
  userId: string
  onImport: () => void
}

export function CollectionPage(props: Props) {
  const { collection, people, haveVault, waiting, userId, onImport } = props
  const { t } = useTranslation('passwords')
  const { id, name, may_manage: mayManage } = collection
  const { itemId, tab, openItem, openTab, openCollection } = useVaultPlace()
  const { query, items, shown, names, open, unreadable } = useCollectionItems(id, itemId)
  const report = useVaultHealth(items)
  const held = useOpenVault()?.keys.get(id)
  const [dialog, setDialog] = useState<'add' | 'rename' | 'people'>()
  const close = () => setDialog(undefined)
  /** As it was when the form opened: what colleagues change meanwhile must not be written over. */
  const [edited, edit] = useState<DecryptedItem>()
  const menu = useCollectionMenu(collection, {
    onRename: () => setDialog('rename'),
    onPeople: () => setDialog('people'),
    onDeleted: () => openCollection(undefined),
  })
  const title = t('page.title', 'Password Manager')
  // The name of a collection goes neither into the history of the browser nor into reports about the page.
  useEffect(() => showPageTitle(title), [title, name])

  const addLogin = t('item.addLogin', 'Add login')
  const add = <HeaderButton icon={Plus} label={addLogin} onClick={() => setDialog('add')} />
  const importButton = (
    <Button icon={Upload} onClick={onImport}>
      {t('import.action', 'Import')}
    </Button>
  )
  const faults = new Set([...report.weak, ...report.reused, ...report.old]).size
  const isClosed = !collection.wrapped_key || held?.key === null
  const isAlone = people.filter((one) => one.is_here && one.has_key).length === 1 && !isClosed
  return (
    <Page
      title={name}
      path={
        <span className="lg:hidden">
          <BackToList href={vaultAddress} />
        </span>
      }
      beside={<PeopleOfCollection people={people} onOpen={() => setDialog('people')} />}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <span className="max-md:hidden">
            <Button variant="ghost" icon={Lock} onClick={lockVault}>
              {t('lock', 'Lock')}
            </Button>
          </span>
          <span className="md:hidden">
            <IconButton icon={Lock} label={t('lock', 'Lock')} onClick={lockVault} />
          </span>
          <MoreMenu
            entries={[!isClosed && { label: t('import.action', 'Import'), icon: Upload, onSelect: onImport }, ...menu]}
          />
          {!isClosed && add}
        </>
      }
    >
      {isClosed ? (
        <EmptyState
          icon={Hourglass}
          title={t('closed.title', 'Waiting for a colleague')}
          text={t('closed.text', 'Somebody who can open this collection has to let you in.')}
          actions={<Button onClick={() => setDialog('people')}>{t('closed.action', 'See who can')}</Button>}
        />
      ) : (
        <>
          <Tabs
            label={name}
            isPageWide
            value={tab}
            onChange={openTab}
            tabs={[
              { value: '', label: t('tabs.items', 'Logins'), count: collection.item_count },
              { value: 'health', label: t('tabs.health', 'Health'), count: faults },
              ...(mayManage ? [{ value: 'activity', label: t('tabs.activity', 'Activity') }] : []),
            ]}
          />
          <div className="flex min-h-0 flex-1 max-md:flex-none">
            <div className="relative flex min-h-0 min-w-0 flex-1 flex-col pt-2">
              <WaitingNotice waiting={waiting} />
              {isAlone && shown.length > 0 && (
                <p className="mx-4 mb-2 flex flex-wrap items-center gap-2.5 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text md:mx-6">
                  <TriangleAlert size={16} className="shrink-0" aria-hidden />
                  <span className="min-w-0 flex-1">
                    {t('alone.text', 'Only you can open this collection. It is lost if you forget your passphrase.')}
                  </span>
                  <Button size="sm" onClick={() => setDialog('people')}>
                    {t('alone.action', 'Add a second person')}
                  </Button>
                </p>
              )}
              {tab === 'health' ? (
                <HealthView items={items} report={report} names={names} />
              ) : tab === 'activity' && mayManage ? (
                <ActivityView collectionId={id} names={names} />
              ) : (
                <QueryView query={query} errorTitle={t('failed', 'These logins could not be loaded')}>
                  {() => (
                    <CollectionItems
                      items={shown}
                      report={report}
                      unreadable={unreadable}
                      openId={itemId}
                      onOpen={openItem}
                      actions={
                        <>
                          {importButton}
                          {add}
                        </>
                      }
                    />
                  )}
                </QueryView>
              )}
            </div>
            {open && (
              <ItemPanel
                item={open}
                mayManage={mayManage}
                onEdit={() => edit(open)}
                onClose={() => openItem(undefined)}
              />
            )}
          </div>
        </>
      )}
      {dialog === 'add' && (
        <ItemDialog
          collections={[collection]}
          collectionId={id}
          onClose={close}
          onAdded={(_collection, added) => openItem(added)}
        />
      )}
      {edited && (
        <ItemDialog collections={[collection]} collectionId={id} item={edited} onClose={() => edit(undefined)} />
      )}
      {dialog === 'rename' && <NameDialog collection={collection} onClose={close} />}
      {dialog === 'people' && (
        <PeopleSheet collection={collection} people={people} haveVault={haveVault} userId={userId} onClose={close} />
      )}
    </Page>
  )
}
