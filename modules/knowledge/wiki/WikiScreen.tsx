/*
 * Shows one folder of the wiki, or its top level, as a table of folders and pages, with search,
 * menus and the dialogs they open. The address decides which folder is open; the search text and
 * the open dialog are the only state kept here. Folders and pages are turned into one kind of row,
 * and small functions derive link, mark, notes and menu from a row for both the table and its list
 * form. Menu entries either save at once, with a notice on failure, or set the question that
 * decides which dialog is drawn.
 */
import { useQuery } from '@tanstack/react-query'
import {
  ArrowDownUp,
  BookOpenText,
  FileText,
  Folder,
  FolderInput,
  FolderPlus,
  Lock,
  Pencil,
  Plus,
  Trash2,
  UserPlus,
} from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { NameDialog } from '~/modules/knowledge/services/NameDialog'
import { showFailure } from '~/shared/notices/showFailure'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { Person } from '~/shared/people/Person'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { searchOptions } from '~/shared/ui/optionSearch'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tag } from '~/shared/ui/Tag'
import { idsAbove } from '~/shared/ui/treeRows'
import { MentionIcon } from './editing/MentionIcon'
import { FolderAccess } from './FolderAccess'
import { PageAccess } from './PageAccess'
import { PageIcon } from './PageIcon'
import {
  folderAddress,
  ownIcon,
  pageAddress,
  type PageFolder,
  type SortOption,
  type WikiPage,
  wikiAddress,
} from './pages'
import { pagesQuery, sharedFoldersQuery } from './pagesData'
import { useNewPage } from './useNewPage'
import { usePageFolders } from './usePageFolders'
import { usePageMenu } from './usePageMenu'

/**
 * Loaded apart from the screen, since it is drawn only for a folder that has a source.
 */
const Origin = lazyPart(() => import('~/modules/knowledge/sources/runs/Origin').then((file) => file.Origin))

const DocumentWizard = promptPart(() =>
  import('~/modules/knowledge/profile/documents/DocumentWizard').then((file) => file.DocumentWizard),
)

/** A folder or a page in one list. */
type Row = { id: string; name: string; folder?: PageFolder; page?: WikiPage }
/**
 * The dialog that is open, together with what it is about. As there is one question at a time, two
 * dialogs cannot be open together, and the type makes sure that a folder or page is there where
 * its dialog needs it.
 */
type Question =
  | { ask: 'new folder' | 'documents' }
  | { ask: 'folder name' | 'folder access'; folder: PageFolder }
  | { ask: 'access' | 'icon'; page: WikiPage }

/** The pages of the company, in their folders. */
export function WikiScreen() {
  const { t } = useTranslation('kb')
  const trash = useTrashEntry('page')
  const navigate = useNavigate()
  const [params] = useSearchParams()
  const folderId = params.get('folder')
  const query = useQuery(pagesQuery(useWorkspaceId()))
  // Empty while loading and after a failure, so the lists below can be worked out at any time;
  // QueryView gets the query itself to tell these cases apart.
  const pages = query.data ?? []
  const { folders, canManage, canShareFolder, ...folderChanges } = usePageFolders()
  const { createFolder, updateFolder, deleteFolder, sortFolderPages } = folderChanges
  const canEdit = useModuleAccess().canAccess('knowledge', 'contribute')
  // Asked only for people who cannot edit and only inside a folder, as the answer matters just for
  // the button that adds a page there.
  const { data: shared = [] } = useQuery({ ...sharedFoldersQuery, enabled: !canEdit && folderId !== null })
  const [search, setSearch] = useState('')
  const [question, ask] = useState<Question>()
  // The page menu leaves these two dialogs to this screen, which draws them at the end from the
  // question.
  const pageMenu = usePageMenu({
    onShare: (page) => ask({ ask: 'access', page }),
    onIcon: (page) => ask({ ask: 'icon', page }),
  })
  // Undefined at the top level, but also while the folders load or when the address names an
  // unknown one. The screen then shows the top level under the general title.
  const folder = folders.find(({ id }) => id === folderId)
  const untitled = t('wiki.untitled', 'Untitled')
  // Takes the title first and the error later, so that the result can be handed straight to catch.
  const failed = (title: string) => (error: unknown) => showFailure(error, title)
  const create = useNewPage(folder?.id)

  const rowOfPage = (page: WikiPage): Row => ({ id: page.id, name: page.title || untitled, page })
  const rowOfFolder = (one: PageFolder): Row => ({ id: one.id, name: one.name, folder: one })
  const known = new Set(pages.map(({ id }) => id))
  // Folders come first, then the pages that lie directly in this folder. A page whose parent page
  // is loaded is left out, as it belongs below that parent. If the parent is not in the list, the
  // page is shown here, since it could not be found below anything. A parent_id of null becomes an
  // empty text, which is no id in the set.
  const here = [
    ...folders.filter(({ parent_id }) => parent_id === (folder?.id ?? null)).map(rowOfFolder),
    ...pages
      .filter((page) => page.folder_id === (folder?.id ?? null) && !known.has(page.parent_id ?? ''))
      .map(rowOfPage),
  ]
  // Searches the pages of all folders, also those below other pages, and not just what is shown
  // here. Folders themselves are not searched. Pages without a title can be found by the word
  // shown in its place.
  const found = searchOptions(
    pages.map((page) => ({ value: page.id, label: page.title || untitled, page })),
    search,
  ).map(({ page }) => rowOfPage(page))
  // Spaces alone are no search and leave the folder as it is.
  const rows = search.trim() ? found : here

  const sorts: [SortOption, string][] = [
    ['name_asc', t('wiki.sortName', 'Name, A to Z')],
    ['name_desc', t('wiki.sortNameDown', 'Name, Z to A')],
    ['updated_desc', t('wiki.sortChanged', 'Last changed first')],
    ['updated_asc', t('wiki.sortChangedUp', 'Last changed last')],
    ['created_desc', t('wiki.sortNew', 'Newest')],
    ['created_asc', t('wiki.sortOld', 'Oldest')],
  ]
  // With null for the id the order is that of the pages outside of folders.
  const sortEntry = (id: string | null): MenuEntry => ({
    label: t('wiki.sortPages', 'Sort pages by'),
    icon: ArrowDownUp,
    entries: sorts.map(([option, label]) => ({
      label,
      // Nothing waits for the result, so the catch is what makes a failure visible.
      onSelect: () =>
        void sortFolderPages(id, option).catch(failed(t('wiki.notSorted', 'The pages could not be sorted'))),
    })),
  })
  const moveEntry = (one: PageFolder): MenuEntry => {
    const tree = folders.map(({ id, name, parent_id }) => ({ id, label: name, parentId: parent_id }))
    // Leaves out the folder itself and all that lies below it, so that no folder can end up inside
    // itself. With A holding B and B holding C, the menu of B offers A but not C, because the ids
    // above C include B.
    const places = tree.filter(({ id }) => id !== one.id && !idsAbove(tree, id).includes(one.id))
    return {
      label: t('wiki.moveTo', 'Move to'),
      icon: FolderInput,
      entries: [{ id: null, label: t('wiki.noFolder', 'No folder') }, ...places].map(({ id, label }) => ({
        label,
        checked: one.parent_id === id,
        // The entry without a folder has null as its id, and the same value moves the folder to
        // the top level.
        onSelect: () =>
          void updateFolder(one.id, { parent_id: id }).catch(
            failed(t('wiki.folderNotMoved', 'The folder could not be moved')),
          ),
      })),
    }
  }
  // Used for the rows and for the open folder in the head of the screen alike, so an entry must
  // work on the folder handed in and not on the open one. Sharing depends on the single folder,
  // deleting on a general right.
  const folderMenu = (one: PageFolder): MenuEntry[] => [
    { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => ask({ ask: 'folder name', folder: one }) },
    canShareFolder(one) && {
      label: t('access.menu', 'Who can open it'),
      icon: UserPlus,
      onSelect: () => ask({ ask: 'folder access', folder: one }),
    },
    moveEntry(one),
    sortEntry(one.id),
    'line',
    canManage && {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      // The result tells whether the folder is really gone. Only then, and only if it is the open
      // one, does the screen go to the start of the wiki; otherwise the address would still name a
      // deleted folder. Deleting another folder from its row leaves the reader where they are.
      onSelect: () =>
        void deleteFolder(one)
          .then((isGone) => isGone && one.id === folderId && navigate(wikiAddress))
          .catch(failed(t('folderNotDeleted', 'The folder could not be deleted'))),
    },
  ]
  // People who cannot edit get no entries at all, even where they may add a page to a shared
  // folder.
  const menuOf = ({ folder: one, page }: Row): MenuEntry[] => {
    if (!canEdit) return []
    return one ? folderMenu(one) : page ? pageMenu(page) : []
  }
  const hrefOf = ({ id, folder: one }: Row) => (one ? folderAddress(id) : pageAddress(id))
  const markOf = ({ page }: Row) =>
    page ? (
      <MentionIcon type="page" icon={ownIcon(page)} />
    ) : (
      <Folder size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
    )
  // Draft and archived are told for pages, being kept from AI for folders, and the lock for both.
  // A published page without limits gets an empty fragment.
  const notesOf = ({ folder: one, page }: Row): ReactNode => (
    <>
      {page?.status === 'draft' && <Tag>{t('wiki.draft', 'Draft')}</Tag>}
      {page?.status === 'archived' && <Tag>{t('wiki.archived', 'Archived')}</Tag>}
      {one?.exclude_from_ai && <Tag>{t('wiki.notForAi', 'Not for AI')}</Tag>}
      {(page ?? one)?.is_restricted && (
        <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={t('limited', 'For certain people')} />
      )}
    </>
  )
  // Editors can add a page anywhere, others only in an open folder that is shared with them for
  // it. The value is false or undefined where it is not allowed, which React leaves out, so it can
  // be used as it is in the head and in the empty state.
  const newPage = (canEdit || (folder && shared.includes(folder.id))) && (
    <Button variant="primary" icon={Plus} loading={create.isPending} onClick={() => create.mutate()}>
      {t('wiki.newPage', 'New Page')}
    </Button>
  )
  // The way back is drawn on narrow screens only. It goes by the id in the address and not by the
  // folder found, so it is also there for an unknown folder, and then leads to the top level.
  return (
    <Page
      title={folder?.name ?? t('wiki.title', 'Wiki')}
      ground="sheet"
      scrolls={false}
      path={
        folderId && (
          <span className="lg:hidden">
            <BackToList href={folderAddress(folder?.parent_id ?? null)} label={t('wiki.back', 'Back')} />
          </span>
        )
      }
      actions={
        canEdit ? (
          <>
            <MoreMenu
              entries={[
                { label: t('newFolder', 'New Folder'), icon: FolderPlus, onSelect: () => ask({ ask: 'new folder' }) },
                {
                  label: t('docWizard:title', 'Write business documents'),
                  icon: FileText,
                  // After this entry the menu depends on the place: inside a folder come all
                  // entries of that folder, while the top level, which cannot be renamed, moved or
                  // deleted, offers only the sorting.
                  onSelect: () => ask({ ask: 'documents' }),
                },
                ...(folder ? folderMenu(folder) : [sortEntry(null)]),
                'line',
                trash,
              ]}
            />
            {newPage}
          </>
        ) : (
          newPage
        )
      }
    >
      <FilterBar>
        <div className="w-52 shrink-0">
          <SearchField value={search} onChange={setSearch} label={t('wiki.search', 'Search pages')} size="sm" />
        </div>
      </FilterBar>
      {folder?.source && (
        <div className="px-4 pb-2 md:px-6">
          <Suspense fallback={<div className="h-7" />}>
            <Origin source={folder.source} />
          </Suspense>
        </div>
      )}
      <QueryView
        query={query}
        skeleton={<Skeleton rows={10} />}
        errorTitle={t('wiki.failed', 'The pages could not be loaded')}
      >
        {() =>
          rows.length > 0 ? (
            <DataTable
              label={t('wiki.pages', 'Pages')}
              rows={rows}
              nameOf={({ name }) => name}
              menuOf={canEdit ? menuOf : undefined}
              columns={[
                {
                  id: 'name',
                  label: t('name', 'Name'),
                  width: 240,
                  grow: 3,
                  // The link wraps the name alone, so the mark and the notes beside it are not
                  // part of what it is called. The name is cut off when space is short.
                  cell: (row) => (
                    <span className="flex min-w-0 items-center gap-2.5">
                      {markOf(row)}
                      <Link to={hrefOf(row)} className="ring-inset-focus min-w-0 truncate rounded-xs font-medium">
                        {row.name}
                      </Link>
                      {notesOf(row)}
                    </span>
                  ),
                },
                {
                  id: 'changed',
                  label: t('changed', 'Changed'),
                  width: 110,
                  grow: 0,
                  stays: true,
                  // Folders show a dash, as this column goes by the date of a page.
                  cell: ({ page }) => (
                    <span className="text-muted-foreground">{page ? <Day value={page.updated_at} /> : '—'}</span>
                  ),
                },
                {
                  id: 'owner',
                  label: t('owner', 'Owner'),
                  width: 112,
                  grow: 0,
                  // For a folder the id is undefined, as only the owner of a page is shown.
                  cell: ({ page }: Row) => <Person id={page?.owner_id} isFaceOnly size={24} />,
                },
              ]}
              listRow={(row) => ({
                href: hrefOf(row),
                mark: markOf(row),
                title: row.name,
                detail: row.folder ? t('wiki.folder', 'Folder') : <Day value={row.page?.updated_at} />,
                badge: notesOf(row),
              })}
            />
          ) : search.trim() ? (
            <EmptyState
              icon={BookOpenText}
              title={t('wiki.noMatch', 'No pages match')}
              actions={<Button onClick={() => setSearch('')}>{t('clearSearch', 'Clear search')}</Button>}
            />
          ) : (
            <EmptyState
              icon={BookOpenText}
              title={t('wiki.empty', 'No pages yet')}
              text={t('wiki.emptyText', 'Write down what everybody should find: how you work, and why.')}
              actions={newPage}
            />
          )
        }
      </QueryView>
      {question?.ask === 'new folder' && (
        <NameDialog
          title={t('newFolder', 'New Folder')}
          action={t('createFolder', 'Create folder')}
          onSave={(name) => createFolder(name, folder?.id)}
          onClose={() => ask(undefined)}
        />
      )}
      {question?.ask === 'documents' && <DocumentWizard onClose={() => ask(undefined)} />}
      {question?.ask === 'folder name' && (
        <NameDialog
          title={t('rename', 'Rename')}
          action={t('rename', 'Rename')}
          name={question.folder.name}
          onSave={(name) => updateFolder(question.folder.id, { name })}
          onClose={() => ask(undefined)}
        />
      )}
      {question?.ask === 'folder access' && <FolderAccess folder={question.folder} onClose={() => ask(undefined)} />}
      {question?.ask === 'icon' && <PageIcon page={question.page} onClose={() => ask(undefined)} />}
      {question?.ask === 'access' && <PageAccess page={question.page} onClose={() => ask(undefined)} />}
    </Page>
  )
}
