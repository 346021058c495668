/*
 * Lists the collections of a workspace as tiles, or shows the files of the one named in the query
 * string. One query feeds both: the open collection is looked up in the loaded list and not
 * fetched by itself, so going from view to view is just a change of address. A dialog for making
 * or changing a collection hangs on one state and is drawn in either view. Deleting asks first
 * and, once done, empties the address, which leads back to the list.
 */
import { useQuery } from '@tanstack/react-query'
import { Library, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useSearchParams } from 'react-router'
import {
  audienceOf,
  collectionsQuery,
  useCollectionChanges,
  type AssetCollection,
} from '~/modules/files/services/collectionsData'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { TilesSkeleton } from '~/modules/files/services/TilesSkeleton'
import { CollectionCoverMosaic } from '~/modules/files/services/CollectionCoverMosaic'
import { CollectionDialog } from './CollectionDialog'
import { CollectionFiles } from './CollectionFiles'

/** Files put together for somebody; the open collection stands in the address. */
export function CollectionsScreen() {
  const { t } = useTranslation('files')
  const workspaceId = useWorkspaceId()
  const [params, setParams] = useSearchParams()
  const query = useQuery(collectionsQuery(workspaceId))
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const userId = useUserId()
  const { isAdmin } = useUserRole()
  const change = useCollectionChanges(workspaceId)
  // Three cases in one state: undefined keeps the dialog shut, 'new' opens it without a
  // collection, and a collection opens it for changing that one.
  const [edited, setEdited] = useState<AssetCollection | 'new'>()
  // Gathers the cover keys of all the collections for a single call of the hook; each tile then
  // picks its own pictures by key. Until the list has come, the keys are an empty array.
  const pictures = useThumbnails((query.data ?? []).flatMap(({ covers }) => covers))
  // Undefined while the list loads, without the parameter, and for an id that isn't in the list.
  // In these cases the code goes on to the list view, so an unknown id in the address ends there
  // and not in an error.
  const open = query.data?.find(({ id }) => id === params.get('collection'))

  const remove = async (collection: AssetCollection) => {
    const isSure = await askToConfirm({
      title: t('common:deleteCollection.title', 'Delete "{{name}}"?', { name: collection.name }),
      text: t(
        'common:deleteCollection.desc',
        'This will permanently delete the collection. Assets inside it will not be deleted — they will simply be unlinked from this collection.',
      ),
      action: t('common:deleteCollection.confirm', 'Delete Collection'),
    })
    // The address is emptied only after the deletion has succeeded, so a failed one leaves the
    // collection open. An empty object drops all parameters, not just the collection.
    if (isSure) change.mutate({ operation: 'delete', id: collection.id }, { onSuccess: () => setParams({}) })
  }
  const dialog = edited && (
    <CollectionDialog collection={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />
  )
  if (open) {
    // Changing or deleting the collection itself takes the right to contribute and, on top of it,
    // being its maker or an admin. Taking files out goes by canEdit alone, which is handed on as
    // it is: a contributor in a colleague's collection can remove files but sees neither bin nor
    // pencil.
    const mayChange = canEdit && (open.created_by === userId || isAdmin)
    return (
      <>
        <CollectionFiles
          collection={open}
          canEdit={canEdit}
          path={
            <BackToList
              href="/brand/dam/files/collections"
              label={t('backTo', 'Back to {{name}}', { name: t('nav:collections', 'Collections') })}
            />
          }
          actions={
            mayChange && (
              <>
                <IconButton
                  icon={Trash2}
                  label={t('common:deleteCollection.confirm', 'Delete Collection')}
                  onClick={() => void remove(open)}
                />
                <IconButton
                  icon={Pencil}
                  label={t('editCollection', 'Edit collection')}
                  onClick={() => setEdited(open)}
                />
              </>
            )
          }
        />
        {dialog}
      </>
    )
  }
  // False without the right to contribute, which React draws as nothing. The button stands in the
  // head of the page once there are collections and in the empty state while there are none, so it
  // isn't there twice.
  const newButton = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => setEdited('new')}>
      {t('newCollection', 'New Collection')}
    </Button>
  )
  // Looked up by the `who` that audienceOf gives, so a new kind of audience needs its words here
  // too, or its tile would show none.
  const audiences = {
    me: t('common:groupVisibility.me', 'Only me'),
    everyone: t('common:groupVisibility.everyone', 'Everyone in workspace'),
    groups: t('common:groupVisibility.groups', 'Certain groups'),
  }
  // Boolean() matters for an empty list: a bare length of 0 would go on as the actions, and React
  // writes a 0 out as text. Covers without a picture yet are left out by flatMap: with three keys
  // and two pictures the mosaic gets two. The number of files is read from the first entry of
  // collection_items, so each collection must bring at least one entry, even when it holds no
  // files.
  return (
    <Page title={t('nav:collections', 'Collections')} ground="sheet" actions={Boolean(query.data?.length) && newButton}>
      <QueryView
        query={query}
        errorTitle={t('collectionsFailed', 'Collections could not be loaded')}
        skeleton={<TilesSkeleton />}
        empty={
          <EmptyState
            icon={Library}
            title={t('noCollections', 'No collections yet')}
            text={t('collectionsUse', 'Put files of any folders together, for yourself, a group or everyone')}
            actions={newButton}
          />
        }
      >
        {(collections) => (
          <ul className="grid grid-cols-[repeat(auto-fill,minmax(160px,1fr))] gap-x-4 gap-y-5 pt-2">
            {collections.map((collection) => (
              <li key={collection.id}>
                <Link to={`?collection=${collection.id}`} className="block rounded-md">
                  <span className="flex aspect-4/3 overflow-hidden rounded-md bg-muted ring-1 ring-foreground/8 ring-inset">
                    <CollectionCoverMosaic pictures={collection.covers.flatMap((key) => pictures[key] ?? [])} />
                  </span>
                  <span className="mt-2 block truncate text-sm font-medium">{collection.name}</span>
                  <span className="tnum block truncate text-xs text-muted-foreground">
                    {t('fileCount', {
                      defaultValue_one: '{{count}} file',
                      defaultValue_other: '{{count}} files',
                      count: collection.collection_items[0].count,
                    })}
                    {' · '}
                    {audiences[audienceOf(collection).who]}
                  </span>
                </Link>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {dialog}
    </Page>
  )
}
