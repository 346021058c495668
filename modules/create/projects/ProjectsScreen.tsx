import { useQuery } from '@tanstack/react-query'
import { Suspense } from 'react'
import { FolderPlus, LayoutGrid, List, Plus } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MovedProject } from '~/modules/create/services/projects/listedProject'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { LibraryPath } from '~/modules/files/services/LibraryPath'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { projectKindNames } from '~/shared/editor/projects/projectKinds'
import type { Screen } from '~/shared/nav/feature'
import { usePageActions } from '~/shared/nav/pageActions'
import { ListBar } from '~/shared/records/ListBar'
import { readListState } from '~/shared/records/recordList'
import { SortMenu } from '~/shared/records/SortMenu'
import { useRecordList } from '~/shared/records/useRecordList'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { KindTabs } from './KindTabs'
import { NoProjects } from './NoProjects'
import { binColumns, projectColumns } from './projectColumns'
import { ProjectPictures } from './ProjectPictures'
import { projectList, showsOneFolder, viewIn } from './projects'
import { useProjectFolders } from './folders/useProjectFolders'
import { useProjectActions } from './useProjectActions'
import { projectCountsQuery, projectsPageQuery } from './projectsData'
import { ProjectTable } from './ProjectTable'
import { ThumbnailRegenerationQueue } from './ThumbnailRegenerationQueue'
import { UnusedHint } from './UnusedHint'
import { useProjectMenu } from '~/modules/create/services/projects/useProjectMenu'

const ClosedWorkbooks = lazyPart(() => import('./ClosedWorkbooks').then((file) => file.ClosedWorkbooks))
const NewProjectDialog = nextPart(() => import('./new/NewProjectDialog').then((file) => file.NewProjectDialog))

/** Every project of the workspace, of whatever kind. */
export function ProjectsScreen() {
  const { t } = useTranslation('projects')
  const control = useRecordList(projectList)
  const [params, setParams] = useSearchParams()
  const { state, change, setFilter } = control
  const kind = state.filters.kind?.[0] ?? 'all'
  const isTable = state.view === 'table'
  const workspaceId = useWorkspaceId()
  const counts = useQuery(projectCountsQuery(workspaceId)).data
  const canEdit = useModuleAccess().canAccess('create', 'contribute')
  const canUseFiles = useModuleAccess().canAccess('assets', 'contribute')
  const folders = useProjectFolders(state, canEdit)
  const canBegin = canEdit && folders.canAdd
  const ask = (projects: MovedProject[], onMoved?: () => void) => folders.ask({ ask: 'place', projects, onMoved })
  const view = viewIn(kind)
  const shows = view === 'unused' ? undefined : view
  const menu = useProjectMenu({ shows, showsCards: !isTable, onMove: (project) => ask([project]) })
  const top = t('common:create.sidebar.projects.myProjects', 'My Projects')
  const here = folders.path.at(-1)
  const actionsFor = useProjectActions({ menu, onMove: ask, name: here?.name ?? top })
  const begin = { label: t('new', 'New Project'), icon: Plus, shortcut: 'C', onSelect: () => control.openNew() }
  usePageActions(canBegin ? [begin] : [])
  const newProject = canBegin && <HeaderButton icon={Plus} label={begin.label} onClick={begin.onSelect} />
  const empty = (
    <NoProjects
      view={view}
      folder={folders.isMissing ? 'missing' : here ? 'open' : 'top'}
      hasFolders={folders.hasFolders}
      canEdit={canEdit}
      onLeaveFolder={() => setFilter('folder', [])}
      begin={newProject}
    />
  )
  /** Of one kind all are shown, whatever folder they lie in. */
  const showKind = (next: string) => {
    const { kind: _kind, folder: _folder, ...others } = state.filters
    change({ filters: next === 'all' ? others : { ...others, kind: [next] } })
  }
  const orders = [
    { sort: '-created_at', label: t('sort.newest', 'Newest first') },
    { sort: '-updated_at', label: t('sort.edited', 'Last edited') },
    { sort: 'name', label: t('sort.name', 'By name') },
  ]
  const closeWorkbooks = () =>
    setParams(
      (now) => {
        now.delete('closed')
        return now
      },
      { replace: true },
    )
  const Projects = isTable ? ProjectTable : ProjectPictures

  return (
    <Page
      title={here?.name ?? top}
      path={<LibraryPath folders={folders.path} top={top} addressOf={folders.addressOf} />}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <IconButton
            icon={isTable ? LayoutGrid : List}
            label={isTable ? t('asPictures', 'Show as images') : t('asTable', 'Show as a table')}
            onClick={() => change({ view: isTable ? 'pictures' : 'table' })}
          />
          {canUseFiles && showsOneFolder(state) && folders.canAdd && (
            <IconButton
              icon={FolderPlus}
              label={t('files:newFolder', 'New Folder')}
              onClick={() => folders.ask({ ask: 'name' })}
            />
          )}
          {newProject}
        </>
      }
    >
      {canEdit && <ThumbnailRegenerationQueue />}
      <div className="shrink-0 max-md:contents">
        <KindTabs kind={kind} counts={counts} onChange={showKind} />
      </div>
      <ListBar
        control={control}
        searchLabel={t('search', 'Search projects')}
        columns={isTable ? (view === 'bin' ? binColumns : projectColumns) : undefined}
        without={['kind', 'folder']}
        end={isTable ? undefined : <SortMenu {...{ control, orders }} />}
      />
      <Projects
        control={control}
        menu={menu}
        actionsFor={actionsFor}
        folders={folders.hasFolders && folders.tiles}
        isWaiting={folders.isPending}
        empty={empty}
      />
      {kind === 'all' && showsOneFolder(state) && (
        <UnusedHint count={counts?.unused ?? 0} onReview={() => showKind('unused')} />
      )}
      {menu.dialogs}
      {params.has('closed') && (
        <Suspense>
          <ClosedWorkbooks onClose={closeWorkbooks} />
        </Suspense>
      )}
      {folders.dialog}
      {canBegin && control.newWith !== undefined && (
        <Suspense>
          <NewProjectDialog
            folder={here?.id}
            startsAs={projectKindNames.find((name) => name === kind)}
            startsWith={control.newWith === 'import' || control.newWith === 'figma' ? control.newWith : undefined}
            onClose={control.closeNew}
          />
        </Suspense>
      )}
    </Page>
  )
}

ProjectsScreen.readFirst = ((queryClient, workspaceId, address) => {
  const state = readListState(projectList, address)
  void queryClient.prefetchQuery(foldersQuery(workspaceId))
  if (state.view === 'pictures') {
    void queryClient.prefetchQuery(projectsPageQuery(workspaceId, { ...state, page: 0 }))
  }
}) satisfies Screen['readFirst']
