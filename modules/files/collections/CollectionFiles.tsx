/*
 * Shows the files of one collection as a grid inside a page, loaded in portions through an
 * infinite query. The file browser is code loaded on demand; until it has come, the same page
 * frame stands with a skeleton in it. The browser hands its list and its bar back to a draw
 * function, which places them, and it shares a ref to the element that scrolls. People who may
 * edit get one action of this screen's own, which unlinks the chosen files from the collection.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { CircleMinus, Images } from 'lucide-react'
import { Suspense, useRef, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCollectionChanges, type AssetCollection } from '~/modules/files/services/collectionsData'
import { TilesSkeleton } from '~/modules/files/services/TilesSkeleton'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { collectionFilesQuery } from './collectionFilesQuery'

const FileBrowser = lazyWithRetry(() => import('~/modules/files/library/FileBrowser').then((file) => file.FileBrowser))

type Props = { collection: AssetCollection; canEdit: boolean; path: ReactNode; actions: ReactNode }

/** The files of one collection, as far as the person may see them. */
export function CollectionFiles({ collection, canEdit, path, actions }: Props) {
  const { t } = useTranslation('files')
  const { id, name, workspace_id: workspaceId } = collection
  const scroller = useRef<HTMLDivElement>(null)
  const query = useInfiniteQuery(collectionFilesQuery(id))
  const change = useCollectionChanges(workspaceId)
  // Serves both as the fallback and as the browser's child, so title, path and actions stay in
  // place while the browser's code loads. The bar comes after the scrolling box, not in it, so it
  // doesn't move with the list.
  const draw = (list: ReactNode, bar?: ReactNode) => (
    <Page title={name} ground="sheet" scrolls={false} path={path} actions={actions}>
      <div ref={scroller} className="relative min-h-0 flex-1 overflow-y-auto border-t px-4 pt-5 pb-24 md:px-6">
        {list}
      </div>
      {bar}
    </Page>
  )
  return (
    <Suspense fallback={draw(<TilesSkeleton />)}>
      <FileBrowser
        query={query}
        view="grid"
        label={name}
        place={id}
        scroller={scroller}
        empty={
          <EmptyState
            icon={Images}
            title={t('collectionEmpty', 'Nothing in this collection yet')}
            text={canEdit ? t('collectionFill', 'Choose files, then “Add to collection”') : undefined}
          />
        }
        ownActions={(files, clear) =>
          canEdit
            ? [
                {
                  label: t('removeFromCollection', 'Remove from collection'),
                  icon: CircleMinus,
                  // clear() runs as soon as the removal has been started, not on its success, so
                  // it has run even if the server refuses later.
                  onSelect: () => {
                    change.mutate({ operation: 'remove_items', id, assetIds: files.map((file) => file.id) })
                    clear()
                  },
                },
              ]
            : []
        }
      >
        {draw}
      </FileBrowser>
    </Suspense>
  )
}
