/*
 * Shows the documents of the open folder page by page, with search, upload, selection and the open
 * document beside them. Folder, document, page and search come from useKnowledgePlace and change
 * through its go, which in turn gives the query new parameters. One changes object and one
 * question state are shared by the table, the menus, the selection bar and the dialogs. What fills
 * the page depends on a few flags worked out before rendering: a folder list, a setup for
 * newcomers, an empty notice or the table.
 */
import { useQuery } from '@tanstack/react-query'
import { FolderInput, Library, Trash2 } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useCollectionSync } from '~/shared/live/useCollectionSync'
import { useSettledText } from '~/shared/records/useSettledText'
import { BackToList } from '~/shared/ui/BackToList'
import { TextLink } from '~/shared/ui/TextLink'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Page } from '~/shared/ui/Page'
import { Pagination } from '~/shared/ui/Pagination'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { AddButton, chooseFiles } from './AddButton'
import { shownName } from './documents'
import { folderDocumentsQuery, idOf, ownHref, pageSize } from './documentsData'
import { DocumentTable } from './DocumentTable'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { FolderActions } from './FolderActions'
import { FolderList } from './FolderList'
import { KnowledgeDialogs, type KnowledgeQuestion } from './KnowledgeDialogs'
import { KnownByAi } from './KnownByAi'
import { RefusedFiles } from './RefusedFiles'
import { useDocumentChanges } from './useDocumentChanges'
import { useDocumentMenu } from './useDocumentMenu'
import { useFolders } from './useFolders'
import { useKnowledgePlace } from './useKnowledgePlace'

/**
 * These parts are fetched when first rendered, which keeps them out of the screen's own bundle.
 * Each is rendered inside a Suspense, which any new place of use needs as well.
 */
const KnowledgeSetup = lazyPart(() =>
  import('~/modules/knowledge/sources/setup/KnowledgeSetup').then((file) => file.KnowledgeSetup),
)
const RunsBar = lazyPart(() => import('~/modules/knowledge/sources/runs/RunsBar').then((file) => file.RunsBar))
const SourceDialogs = lazyPart(() =>
  import('~/modules/knowledge/sources/SourceDialogs').then((file) => file.SourceDialogs),
)
const SetupCard = lazyPart(() => import('~/modules/knowledge/profile/SetupCard').then((file) => file.SetupCard))
const DocumentView = lazyPart(() => import('./DocumentView').then((file) => file.DocumentView))

/** The documents of the company, in folders, and how far the AI knows them. */
export function KnowledgeScreen() {
  const { t } = useTranslation('kb')
  const workspaceId = useWorkspaceId()
  const { isStart, folderId, documentId, page, search, documentHref, go, closeDocument } = useKnowledgePlace()
  // A new search drops the page number: page 4 of the old results may not exist in the new ones.
  // Spaces around the text are trimmed before it is stored.
  const searchField = useSettledText(search, (text) => go({ search: text.trim(), page: undefined }, true))
  const { folders, totals, query: folderQuery } = useFolders()
  // Undefined at the start, while folders load, and for a folder that is not in the list; isGone
  // below tells the last case apart.
  const folder = folders.find(({ id }) => id === folderId)
  const query = useQuery(folderDocumentsQuery(workspaceId, folderId, page, search))
  // Until the answer arrives the rights are false, so controls for adding and sharing appear late
  // instead of vanishing. The page number is the one the answer reports, which keeps the
  // pagination in step with the rows shown.
  const {
    documents = [],
    totalCount = 0,
    page: shownPage = 1,
    can_add: canAdd = false,
    can_share: canShare = false,
  } = query.data ?? {}
  // Holds ids, not documents, and is not emptied here on a change of page. What counts is the
  // overlap with the rows shown: with a and b selected and a page that holds b and c, chosen is b
  // alone.
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  // What the person may only read stays where it is.
  const chosen = documents.filter(({ id, can_edit }) => can_edit && selected.has(id))
  const unselect = () => setSelected(new Set())
  // Undefined means that no dialog is open; ask replaces the question, so there is one dialog at a
  // time.
  const [question, ask] = useState<KnowledgeQuestion>()
  const changes = useDocumentChanges((gone) => gone.some((one) => idOf(one) === documentId) && close())
  const menuOf = useDocumentMenu(changes, ask)
  const canMakeFolders = useModuleAccess().canAccess('knowledge', 'contribute')
  // Below this width the folder tree has no panel, so the page itself offers folder lists and a
  // link back.
  const hasPanel = useMatchMedia('(min-width: 64rem)')
  // Covers a deletion reported by the live sync, so the view does not stay open on a document that
  // has gone.
  useCollectionSync('documents', {
    onDelete: ({ entity_id }) => entity_id === documentId && closeDocument(),
  })

  // Picked and dropped files take this same way into the open folder; null stands for no folder.
  const upload = (files: File[]) => void changes.upload(files, folderId ?? null)
  // Also true while the first answer is pending, as documents is then an empty array. An empty
  // search result does not count as empty.
  const isEmpty = documents.length === 0 && !search
  // Where there is no panel, the folders stand on the page itself.
  const showsFolders = !hasPanel && isStart && !search && folders.length > 0
  // Waits for the folders to load successfully. Otherwise opening a folder's address directly
  // would show it as missing until they arrive.
  const isGone = folderId !== undefined && !folder && folderQuery.isSuccess
  // Pages of the wiki are no files: the business profile writes the first ones.
  const hasFiles = totalCount > documents.length || documents.some((document) => !ownHref(document))
  // With 60 documents in total and 50 on this page, hasFiles is true without looking at the rest.
  // With 3 of 3 loaded and all of them having their own page, it is false and the knowledge still
  // counts as unstarted. Waiting for success keeps a loading list from passing as a first visit.
  const isFirst = !hasFiles && !search && !folderId && query.isSuccess
  // The setup is offered to people who can act on it and have no folders yet. It stays possible
  // with documents in the list, provided that all of them have their own page.
  const isNew = isFirst && canAdd && canMakeFolders && folderQuery.isSuccess && folders.length === 0
  // Built once and placed either among the page actions or in the empty notice. It is false
  // without the right to add, which React renders as nothing. The file picker opens only if
  // isReachable allows it.
  const add = canAdd && (
    <AddButton
      folderId={folderId}
      isSecond={isNew}
      onUpload={() => changes.isReachable() && chooseFiles(upload)}
      onNewFolder={() => ask({ ask: 'new folder', parentId: folderId ?? null })}
    />
  )

  // The order matters: an unsuccessful search must offer to clear the search, not invite the
  // person to add files.
  function emptyState(): ReactNode {
    if (search) {
      const clear = <Button onClick={() => go({ search: undefined }, true)}>{t('clearSearch', 'Clear search')}</Button>
      return <EmptyState icon={Library} title={t('noMatch', 'No documents match')} actions={clear} />
    }
    // Reached with documents too, since the render below also calls emptyState when isNew is set.
    // By then each of them has its own page, so ownHref gives a link for every row and the
    // fallback merely satisfies the type.
    if (isNew) {
      return (
        <div className="min-h-0 flex-1 overflow-y-auto px-4 md:px-6">
          <Suspense fallback={<Skeleton rows={10} />}>
            <KnowledgeSetup />
          </Suspense>
          {documents.length > 0 && (
            <section aria-label={t('setup.known', 'What the AI knows already')} className="border-t pt-5 pb-8">
              <h3 className="heading mb-2 text-lg">{t('setup.known', 'What the AI knows already')}</h3>
              <ul className="grid gap-1 text-sm pointer-coarse:gap-5">
                {documents.map((document) => (
                  <li key={document.id}>
                    <TextLink to={ownHref(document) ?? ''}>{shownName(document)}</TextLink>
                  </li>
                ))}
              </ul>
            </section>
          )}
        </div>
      )
    }
    // The add button stands in this notice because the page actions leave it out when the list is
    // empty, so it does not appear twice.
    const use = t('use', 'Add files: everybody, and the AI, can then find what is in them.')
    return (
      <EmptyState icon={Library} title={t('empty', 'No documents yet')} text={canAdd ? use : undefined} actions={add} />
    )
  }

  // Pagination counts from zero: with a pageSize of 50, page 2 starts at 50 and has more when the
  // total exceeds 100. onPage receives a step relative to the shown page. When the folder list
  // takes the place of the documents, the drop area and pagination are left out with them. The
  // selection bar's wrapper lets clicks through, as it stretches over the table beside an open
  // document.
  return (
    <Page
      title={folder?.name ?? t('nav:knowledge', 'Knowledge')}
      ground="sheet"
      scrolls={false}
      path={
        !hasPanel &&
        !isStart && (
          <BackToList
            href={folder?.parent_folder_id ? `?folder=${folder.parent_folder_id}` : '?'}
            label={t('back', 'Back to the folders')}
          />
        )
      }
      actions={
        <>
          {folder && (
            <FolderActions
              folder={folder}
              count={totals.get(folder.id) ?? 0}
              canEdit={canAdd && canMakeFolders}
              canShare={canShare}
              onAsk={ask}
              onGone={() => go({ folder: undefined })}
            />
          )}
          {(!isEmpty || isNew || showsFolders) && add}
        </>
      }
    >
      <FilterBar end={<KnownByAi folderId={folderId} />}>
        <div className="w-52 shrink-0">
          <SearchField {...searchField} label={t('search', 'Search documents')} size="sm" />
        </div>
      </FilterBar>
      <RefusedFiles />
      <Suspense fallback={null}>
        <RunsBar />
        {isStart && !search && !isNew && canMakeFolders && (
          <div className="px-4 pb-2 md:px-6">
            <SetupCard />
          </div>
        )}
      </Suspense>
      {showsFolders ? (
        <FolderList />
      ) : (
        <FileDropArea isOn={canAdd} onFiles={upload}>
          {!hasPanel && folderId && !search && <FolderList parentId={folderId} />}
          {isGone ? (
            <EmptyState
              icon={Library}
              title={t('folderGone', 'This folder can’t be found')}
              text={t('folderGoneText', 'It was deleted, or you may not open it')}
              actions={<Button onClick={() => go({ folder: undefined })}>{t('toAll', 'Go to Knowledge')}</Button>}
            />
          ) : (
            <QueryView
              query={query}
              errorTitle={t('failed', 'The documents could not be loaded')}
              skeleton={<Skeleton rows={10} />}
            >
              {() =>
                documents.length === 0 || isNew ? (
                  emptyState()
                ) : (
                  <DocumentTable
                    documents={documents}
                    openId={documentId}
                    hrefOf={(document) => ownHref(document) ?? documentHref(idOf(document))}
                    changes={changes}
                    selection={
                      documents.some(({ can_edit }) => can_edit) ? { ids: selected, onChange: setSelected } : undefined
                    }
                    menuOf={menuOf}
                  />
                )
              }
            </QueryView>
          )}
          {totalCount > 0 && (
            <Pagination
              first={(shownPage - 1) * pageSize}
              count={documents.length}
              total={totalCount}
              hasMore={shownPage * pageSize < totalCount}
              onPage={(step) => go({ page: String(shownPage + step) })}
            />
          )}
        </FileDropArea>
      )}
      {chosen.length > 0 && (
        // Beside an open document there is less room for it.
        <div className={documentId ? 'pointer-events-none absolute inset-y-0 start-0 end-0 md:end-134' : 'contents'}>
          <SelectionBar
            count={chosen.length}
            onClear={unselect}
            actions={[
              {
                label: t('move', 'Move'),
                icon: FolderInput,
                // Passes on the chosen rows, not all selected ids, so read-only documents and
                // those of other pages are left out. The selection is cleared through onMoved once
                // the move resolves.
                onSelect: () => ask({ ask: 'place', documents: chosen }),
              },
              {
                label: t('remove', 'Remove'),
                icon: Trash2,
                danger: true,
                // The selection is kept unless the removal reports that it was done, so the person
                // can try again without selecting anew.
                onSelect: () => void changes.remove(chosen).then((isDone) => isDone && unselect()),
              },
            ]}
          />
        </div>
      )}
      {documentId && (
        <Suspense fallback={null}>
          <DocumentView
            id={documentId}
            documents={documents}
            changes={changes}
            menuOf={menuOf}
            onOpen={(id) => go({ document: id }, true)}
            onClose={closeDocument}
          />
        </Suspense>
      )}
      {canAdd && (
        <Suspense fallback={null}>
          <SourceDialogs folderId={folderId ?? null} />
        </Suspense>
      )}
      {question && (
        <KnowledgeDialogs question={question} changes={changes} onClose={() => ask(undefined)} onMoved={unselect} />
      )}
    </Page>
  )
}
