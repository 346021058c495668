import { useQuery } from '@tanstack/react-query'
import { ArchiveRestore, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProjectAddress } from '~/modules/create/services/openProjectByType'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordTable } from '~/shared/records/RecordTable'
import type { SelectionAction } from '~/shared/ui/SelectionBar'
import { KindName } from './projectCells'
import { projectColumns } from './projectColumns'
import type { ProjectListProps } from './ProjectPictures'
import { ProjectPicture } from './ProjectPicture'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { pageSize, steadyPageQuery } from './projectsData'

/** The same projects in rows, to sort and to choose several of them. */
export function ProjectTable({ control, menu, empty }: ProjectListProps) {
  const { t } = useTranslation('projects')
  const addressOf = useProjectAddress()
  const page = useQuery(steadyPageQuery(useWorkspaceId(), control.state))
  const { menuOf, canEdit, isBin, remove, restore } = menu
  const actionsFor = (rows: ListedProject[], clear: () => void): SelectionAction[] => {
    const moveAll = () => {
      const ids = rows.map(({ id }) => id)
      if (isBin) restore.mutate(ids)
      else remove.mutate(ids)
      clear()
    }
    return isBin
      ? [{ label: t('restore', 'Restore'), icon: ArchiveRestore, onSelect: moveAll }]
      : [{ label: t('toBin', 'Move to bin'), icon: Trash2, onSelect: moveAll }]
  }
  return (
    <RecordTable
      control={control}
      query={page}
      columns={projectColumns}
      pageSize={pageSize}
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
        detail: <KindName {...project} />,
      })}
      menuOf={canEdit ? menuOf : undefined}
      actionsFor={canEdit ? actionsFor : undefined}
      empty={empty}
      noMatch={t('noMatch', 'No projects match')}
      failed={t('failed', 'Projects could not be loaded')}
    />
  )
}
