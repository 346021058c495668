import { FolderPlus, FolderTree, Plus, SlidersHorizontal } from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CollectionMarks } from '~/shared/drawing/templates/CollectionMarks'
import { FacetChips } from '~/shared/drawing/templates/gallery/FacetChips'
import { useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import { templateAddress } from '~/shared/drawing/templates/templateTaxonomy'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { ChosenTemplates } from './ChosenTemplates'
import { ManagedPreview } from './ManagedPreview'
import { ManagedTemplates } from './ManagedTemplates'
import { ManagerMenu } from './ManagerMenu'
import { type PlaceQuestion, PlaceQuestions } from './PlaceQuestions'
import { PlacesTree } from './PlacesTree'
import { managedAddress, useManagedPlaces } from './useManagedPlaces'
import { useTemplateMoves } from './useTemplateMoves'

const NewTemplateDialog = nextPart(() =>
  import('~/modules/create/projects/new/NewTemplateDialog').then((file) => file.NewTemplateDialog),
)

/** Categories and collections as a tree, and beside it the templates of the chosen one. On a phone one after the other. */
export function TemplateManager() {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const places = useManagedPlaces()
  const { place, collection, shown, isAtTop, isReading, isUnsorted, change } = places
  const isWide = useMatchMedia('(min-width: 48rem)')
  const [question, setQuestion] = useState<PlaceQuestion>()
  const [isMaking, setMaking] = useState(false)
  const selection = useMultiSelection(JSON.stringify([place?.id, isUnsorted, shown.search, shown.values]))
  const moves = useTemplateMoves(places, selection.deselectAll)
  const found = useTemplates({ ...shown, drafts: true }, !isAtTop && !isReading)

  // Whoever comes without a place begins in the first one. A phone shows the tree first.
  const start = useEffectEvent(() => void navigate(places.start(), { replace: true }))
  const isLost = isWide && isAtTop && !isReading
  useEffect(() => {
    if (isLost) start()
  }, [isLost])

  const readAll = async () => {
    let { data, hasNextPage } = found.query
    // oxlint-disable-next-line no-await-in-loop -- each page is known by the one before it
    while (hasNextPage) ({ data, hasNextPage } = await found.query.fetchNextPage({ throwOnError: true }))
    return data?.pages.flat() ?? []
  }
  const chooseAll = async () => selection.selectAll((await readAll()).map(({ id }) => id))
  const name = isUnsorted ? t('unsorted', 'In no collection') : (place?.name ?? t('manageTitle', 'Manage templates'))
  const openSettings = () => setQuestion({ ask: 'collection', id: collection?.id })
  const newCategory = () => setQuestion({ ask: 'category' })
  const newCollection = () => {
    const categoryId = collection ? (collection.category_id ?? undefined) : place?.id
    setQuestion({ ask: 'collection', categoryId })
  }
  const search = !isAtTop && (
    <SearchField
      label={t('search', 'Search templates')}
      value={shown.search}
      onChange={(next) => change({ search: next, opened: '' })}
    />
  )
  const tree = (
    <QueryView
      query={places.collections}
      size="panel"
      errorTitle={t('noCollections', 'The collections could not be loaded')}
    >
      {() => (
        <>
          <PlacesTree key={String(isReading)} places={places} moves={moves} onAsk={setQuestion} />
          {places.tree.length === 0 && (
            <EmptyState
              size="panel"
              icon={FolderTree}
              title={t('noPlaces', 'No collections yet')}
              text={t('noPlacesText', 'Collections keep templates together that people use together.')}
            />
          )}
        </>
      )}
    </QueryView>
  )
  const backTo = isWide || isAtTop ? templateAddress(places.places) : managedAddress([])
  return (
    <Page
      title={isWide ? t('manageTitle', 'Manage templates') : name}
      path={<BackToList href={backTo} label={t('toTemplates', 'Go to the templates')} />}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          {isWide && <div className="w-56 min-w-0 shrink">{search}</div>}
          {isWide && <IconButton icon={FolderPlus} label={t('newCategory', 'New category')} onClick={newCategory} />}
          <ManagerMenu
            places={places}
            found={found}
            readAll={readAll}
            first={
              isWide
                ? []
                : [
                    collection && { label: t('settings', 'Settings'), icon: SlidersHorizontal, onSelect: openSettings },
                    { label: t('newCollection', 'New collection'), icon: Plus, onSelect: newCollection },
                    { label: t('newCategory', 'New category'), icon: FolderPlus, onSelect: newCategory },
                    'line',
                  ]
            }
          />
          {isWide && (
            <Button icon={Plus} onClick={newCollection}>
              {t('newCollection', 'New collection')}
            </Button>
          )}
          {(isWide || !isAtTop) && (
            <Button icon={Plus} variant="primary" onClick={() => setMaking(true)}>
              {t('new', 'New Template')}
            </Button>
          )}
        </>
      }
    >
      <div className="flex min-h-0 flex-1 border-t">
        {isWide && <aside className="w-64 shrink-0 overflow-y-auto border-e bg-background p-2">{tree}</aside>}
        {!isWide && isAtTop ? (
          <div className="min-w-0 flex-1 p-2">{tree}</div>
        ) : (
          <div className="relative flex min-w-0 flex-1 flex-col">
            {!isWide && <div className="shrink-0 px-4 pt-3">{search}</div>}
            <div className="flex shrink-0 items-center gap-2 px-4 pt-1 max-md:not-empty:pt-3 md:min-h-11 md:px-6">
              {isWide && <h2 className="heading min-w-0 truncate text-lg">{name}</h2>}
              {collection && <CollectionMarks collection={collection} />}
              {isWide && <span className="flex-1" />}
              {isWide && collection && (
                <Button size="sm" variant="ghost" icon={SlidersHorizontal} onClick={openSettings}>
                  {t('settings', 'Settings')}
                </Button>
              )}
            </div>
            {collection && (
              <FacetChips
                collectionId={collection.id}
                values={shown.values ?? ''}
                onChange={(values) => change({ values, opened: '' })}
              >
                <Button size="sm" variant="ghost" icon={Plus} onClick={openSettings}>
                  {t('editFilters', 'Edit filters')}
                </Button>
              </FacetChips>
            )}
            <ManagedTemplates found={found} places={places} selection={selection} />
            {selection.count > 0 && (
              <ChosenTemplates {...{ selection, places, moves }} templates={found.templates} onChooseAll={chooseAll} />
            )}
          </div>
        )}
        <ManagedPreview found={found} places={places} />
      </div>
      {isMaking && (
        <Suspense>
          <NewTemplateDialog collection={collection?.id} onClose={() => setMaking(false)} />
        </Suspense>
      )}
      {question && <PlaceQuestions {...{ places, moves, question }} onClose={() => setQuestion(undefined)} />}
    </Page>
  )
}
