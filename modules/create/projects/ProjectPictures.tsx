import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { useQueries, useQuery } from '@tanstack/react-query'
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
import { useInnerWidth } from '~/shared/ui/useInnerWidth'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { ProjectCard, ProjectCardSkeleton } from './ProjectCard'
import { gridFor } from './projects'
import { pageSize, projectsPageQuery, steadyPageQuery } from './projectsData'
import type { ProjectMenu } from '~/modules/create/services/projects/useProjectMenu'

export type ProjectListProps = {
  control: ListControl
  menu: ProjectMenu
  /** What stands in place of a list without projects. */
  empty: ReactNode
}

const grid = 'grid grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-x-4'

/** Projects as pictures, all in one list that scrolls. */
export function ProjectPictures({ control, menu, empty }: ProjectListProps) {
  const { t } = useTranslation('projects')
  const state = { ...control.state, page: 0 }
  const firstPage = useQuery(steadyPageQuery(useWorkspaceId(), state))
  const isNarrowed = state.search !== '' || Object.keys(state.filters).some((id) => id !== 'kind')
  const noMatch = (
    <EmptyState
      icon={SearchX}
      title={t('noMatch', 'No projects match')}
      actions={<Button onClick={control.clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
    />
  )
  return (
    <QueryView
      query={firstPage}
      errorTitle={t('failed', 'Projects could not be loaded')}
      skeleton={
        <div className={`${grid} min-h-0 flex-1 overflow-hidden px-4 pt-2 md:px-6`}>
          {Array.from({ length: 20 }, (_, index) => (
            <ProjectCardSkeleton key={index} />
          ))}
        </div>
      }
    >
      {(page) =>
        page.totalCount > 0 ? <Pictures state={state} firstPage={page} menu={menu} /> : isNarrowed ? noMatch : empty
      }
    </QueryView>
  )
}

type PicturesProps = { state: ListState; firstPage: ListPage<ListedProject>; menu: ProjectMenu }

/** Only those in view are fetched and drawn, however many there are. */
function Pictures({ state, firstPage, menu }: PicturesProps) {
  const { t } = useTranslation('projects')
  const scroller = useRef<HTMLDivElement>(null)
  const { width, isMeasured } = useInnerWidth(scroller)
  const { columns, rowHeight } = gridFor(width)
  const count = firstPage.totalCount
  const rows = useRowsInView({ scroller, count: Math.ceil(count / columns), rowHeight, most: 8, spare: 1 })
  const [first, end] = isMeasured ? [rows.first * columns, Math.min(count, rows.end * columns)] : [0, 0]
  const projectAt = useProjectsBetween(state, firstPage, first, end)
  useScrollMemory(scroller, isMeasured)
  return (
    <div ref={scroller} className="scroll-region px-4 pt-2 md:px-6">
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
                />
              ) : (
                <ProjectCardSkeleton />
              )}
            </li>
          )
        })}
      </ul>
    </div>
  )
}

/** Finds projects by their place in the whole list; undefined while their page is on its way. */
function useProjectsBetween(state: ListState, firstPage: ListPage<ListedProject>, first: number, end: number) {
  const workspaceId = useWorkspaceId()
  const from = Math.max(1, Math.floor(first / pageSize))
  const to = Math.floor((end - 1) / pageSize)
  const numbers = Array.from({ length: Math.max(0, to - from + 1) }, (_, index) => from + index)
  const pages = useQueries({ queries: numbers.map((page) => projectsPageQuery(workspaceId, { ...state, page })) })
  return (place: number): ListedProject | undefined => {
    const number = Math.floor(place / pageSize)
    const page = number === 0 ? firstPage : pages[number - from]?.data
    return page?.data[place % pageSize]
  }
}
