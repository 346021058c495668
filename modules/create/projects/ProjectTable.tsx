import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordTable } from '~/shared/records/RecordTable'
import { KindName } from './projectCells'
import { binColumns, projectColumns } from './projectColumns'
import type { ProjectListProps } from './ProjectPictures'
import { TrashCountdownBadge } from './TrashCountdownBadge'
import { ProjectPicture } from '~/modules/create/services/projects/ProjectPicture'
import { isSearched, showsOneFolder } from './projects'
import { pageSize, projectCountsQuery, steadyPageQuery } from './projectsData'

/** The same projects in rows, to sort and to choose several of them. */
export function ProjectTable({ control, menu, actionsFor, folders, empty }: ProjectListProps) {
  const { t } = useTranslation('projects')
  const addressOf = useProjectAddress()
  const page = useQuery(steadyPageQuery(useWorkspaceId(), control.state))
  const { menuOf, canEdit, canChoose } = menu
  const counts = useQuery(projectCountsQuery(useWorkspaceId())).data
  const isTop = showsOneFolder(control.state) && !control.state.filters.folder
  const inFolders = isTop && page.data ? (counts?.all ?? 0) - page.data.totalCount : 0
  return (
    <>
      {folders && <div className="max-h-40 shrink-0 overflow-y-auto px-4 pt-2 md:px-6">{folders}</div>}
      <RecordTable
        control={{ ...control, isNarrowed: isSearched(control.state) }}
        query={page}
        columns={menu.shows === 'bin' ? binColumns : projectColumns}
        pageSize={pageSize}
        more={inFolders > 0 ? t('inFolders', '{{count}} more in folders', { count: inFolders }) : undefined}
        label={t('title', 'Projects')}
        nameOf={({ name }) => name}
        listRow={(project) => ({
          href: addressOf(project.id, project.kind),
          mark: (
            <span className="block size-9 shrink-0 overflow-hidden rounded-sm border">
              <ProjectPicture {...project} size="row" />
            </span>
          ),
          title: project.name,
          detail: project.trashed_at ? (
            <TrashCountdownBadge trashedAt={project.trashed_at} />
          ) : (
            <KindName {...project} />
          ),
        })}
        menuOf={canEdit ? menuOf : undefined}
        actionsFor={canChoose ? actionsFor : undefined}
        empty={empty}
        noMatch={t('noMatch', 'No projects match')}
        failed={t('failed', 'Projects could not be loaded')}
      />
    </>
  )
}
