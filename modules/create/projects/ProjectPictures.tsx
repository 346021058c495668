import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { useQueries, useQuery, useQueryClient } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useRef, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListPage } from '~/shared/records/listPlace'
import type { ListState } from '~/shared/records/recordList'
import type { ListControl } from '~/shared/records/useRecordList'
import { useScrollMemory } from '~/shared/records/useScrollMemory'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SelectionBar, type SelectionAction } from '~/shared/ui/SelectionBar'
import { showToast } from '~/shared/ui/showToast'
import { useHeight } from '~/shared/ui/useHeight'
import { useInnerWidth } from '~/shared/ui/useInnerWidth'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { ProjectCard, ProjectCardSkeleton } from './ProjectCard'
import { drag } from './folders/draggedProjects'
import { gridFor, isSearched, showsOneFolder } from './projects'
import { pageSize, projectsPageQuery, steadyPageQuery } from './projectsData'
import { type ReadBetween, useChosenProjects } from './useChosenProjects'
import type { ProjectMenu } from '~/modules/create/services/projects/useProjectMenu'

export type ProjectListProps = {
  control: ListControl
  menu: ProjectMenu
  /** What can be done with several at once. */
  actionsFor: (projects: ListedProject[], clear: () => void) => SelectionAction[]
  /** The folders that stand before the projects. */
  folders: ReactNode
  /** The folders are on their way: projects would move down under the pointer. */
  isWaiting: boolean
  /** What stands in place of a list without projects. */
  empty: ReactNode
}

const grid = 'grid grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-x-4'

/** Projects as pictures, all in one list that scrolls. */
export function ProjectPictures({ control, empty, isWaiting, ...list }: ProjectListProps) {
  const { t } = useTranslation('projects')
  const state = { ...control.state, page: 0 }
  const firstPage = useQuery(steadyPageQuery(useWorkspaceId(), state))
  const noMatch = (
    <EmptyState
      icon={SearchX}
      title={t('noMatch', 'No projects match')}
      actions={<Button onClick={control.clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
    />
  )
  const skeleton = (
    <div className={`${grid} min-h-0 flex-1 overflow-hidden px-4 pt-2 md:px-6`}>
      {Array.from({ length: 20 }, (_, index) => (
        <ProjectCardSkeleton key={index} />
      ))}
    </div>
  )
  if (isWaiting) return skeleton
  return (
    <QueryView query={firstPage} errorTitle={t('failed', 'Projects could not be loaded')} skeleton={skeleton}>
      {(page) =>
        page.totalCount > 0 ? (
          <Pictures {...list} state={state} firstPage={page} />
        ) : isSearched(state) ? (
          noMatch
        ) : (
          <>
            {list.folders && <div className="px-4 pt-2 md:px-6">{list.folders}</div>}
            {empty}
          </>
        )
      }
    </QueryView>
  )
}

type PicturesProps = Omit<ProjectListProps, 'control' | 'empty' | 'isWaiting'> & {
  state: ListState
  firstPage: ListPage<ListedProject>
}

/** Only those in view are fetched and drawn, however many there are. */
function Pictures({ state, firstPage, menu, actionsFor, folders }: PicturesProps) {
  const { t } = useTranslation('projects')
  const scroller = useRef<HTMLDivElement>(null)
  const above = useRef<HTMLDivElement>(null)
  const heightAbove = useHeight(above)
  const { width, isMeasured } = useInnerWidth(scroller)
  const { columns, rowHeight } = gridFor(width)
  const count = firstPage.totalCount
  const rows = useRowsInView({
    scroller,
    count: Math.ceil(count / columns),
    rowHeight,
    above: heightAbove,
    most: 8,
    spare: 1,
  })
  const [first, end] = isMeasured ? [rows.first * columns, Math.min(count, rows.end * columns)] : [0, 0]
  const { projectAt, readBetween } = useProjectsBetween(state, firstPage, first, end)
  const { filters, search, sort } = state
  const chosen = useChosenProjects(JSON.stringify([filters, search, sort]), projectAt, readBetween)
  const isChoosing = chosen.projects.length > 0
  useScrollMemory(scroller, isMeasured)
  return (
    <>
      <div ref={scroller} className="scroll-region px-4 pt-2 md:px-6">
        <div ref={above}>{folders}</div>
        <ul
          aria-label={t('title', 'Projects')}
          style={{ ...rows.style, gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`, gridAutoRows: rowHeight }}
          className="grid content-start gap-x-4"
        >
          {Array.from({ length: end - first }, (_, offset) => {
            const project = projectAt(first + offset)
            return (
              <li key={project?.id ?? first + offset} aria-setsize={count} aria-posinset={first + offset + 1}>
                {project ? (
                  <ProjectCard
                    heading="h2"
                    project={project}
                    menu={menu.menuOf(project)}
                    isDeleting={menu.isLeaving(project.id)}
                    hasFolder={!showsOneFolder(state)}
                    choice={
                      menu.canChoose
                        ? {
                            isChosen: chosen.isChosen(project.id),
                            isChoosing,
                            onToggle: (isRange) => chosen.toggle(first + offset, isRange),
                            onDrag: menu.canEdit
                              ? (event) =>
                                  drag(event.dataTransfer, {
                                    projects: chosen.isChosen(project.id) ? chosen.projects : [project],
                                  })
                              : undefined,
                          }
                        : undefined
                    }
                  />
                ) : (
                  <ProjectCardSkeleton />
                )}
              </li>
            )
          })}
        </ul>
      </div>
      {isChoosing && (
        <SelectionBar
          count={chosen.projects.length}
          actions={actionsFor(chosen.projects, chosen.clear)}
          onClear={chosen.clear}
        />
      )}
    </>
  )
}

/** Finds projects by their place in the whole list; undefined while their page is on its way. */
function useProjectsBetween(state: ListState, firstPage: ListPage<ListedProject>, first: number, end: number) {
  const { t } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const tellFailure = () => showToast({ kind: 'error', title: t('failed', 'Projects could not be loaded') })
  const from = Math.max(1, Math.floor(first / pageSize))
  const to = Math.floor((end - 1) / pageSize)
  const numbers = Array.from({ length: Math.max(0, to - from + 1) }, (_, index) => from + index)
  const pages = useQueries({ queries: numbers.map((page) => projectsPageQuery(workspaceId, { ...state, page })) })
  const projectAt = (place: number): ListedProject | undefined => {
    const number = Math.floor(place / pageSize)
    if (number === 0) return firstPage.data[place]
    // Somebody may ask for one that is no longer in view.
    const { queryKey } = projectsPageQuery(workspaceId, { ...state, page: number })
    const page = pages[number - from]?.data ?? queryClient.getQueryData<ListPage<ListedProject>>(queryKey)
    return page?.data[place % pageSize]
  }
  const readBetween: ReadBetween = async (start, last) => {
    for (let page = Math.max(1, Math.floor(start / pageSize)); page <= Math.floor(last / pageSize); page++)
      // oxlint-disable-next-line no-await-in-loop -- thousands of projects are many pages
      await queryClient.ensureQueryData(projectsPageQuery(workspaceId, { ...state, page })).catch(tellFailure)
    return Array.from({ length: last - start + 1 }, (_, offset) => projectAt(start + offset)).filter(
      (project) => project !== undefined,
    )
  }
  return { projectAt, readBetween }
}
