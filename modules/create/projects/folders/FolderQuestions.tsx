import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MovedProject } from '~/modules/create/services/projects/listedProject'
import { FolderDialog } from '~/modules/files/services/FolderDialog'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { MoveDialog } from '~/modules/files/services/MoveDialog'
import type { ProjectPlaces } from './useProjectPlaces'

/** What is being asked: the name of a folder, which is new without one, or where something is to lie. */
export type FolderQuestion =
  | { ask: 'name'; folder?: LibraryFolder }
  | { ask: 'place'; folder: LibraryFolder }
  | { ask: 'place'; projects: MovedProject[]; folder?: undefined; onMoved?: () => void }

type Props = { question: FolderQuestion; parentId: string | null; places: ProjectPlaces; onClose: () => void }

export function FolderQuestions({ question, parentId, places, onClose }: Props) {
  const { t } = useTranslation('projects')
  const top = t('common:create.sidebar.projects.myProjects', 'My Projects')
  const { folder } = question
  if (question.ask === 'name') return <FolderDialog folder={folder} parentId={parentId} onClose={onClose} />
  if (folder)
    return (
      <MoveDialog
        title={t('files:moveFolder', 'Move folder')}
        top={top}
        movingFolder={folder.id}
        place={folder.parent_id}
        onMove={(target) => places.moveFolder(folder, target)}
        onClose={onClose}
      />
    )
  const { projects, onMoved } = question
  const from = new Set(projects.map(({ folder_id = null }) => folder_id))
  return (
    <MoveDialog
      title={t('moveProjects', {
        defaultValue_one: 'Move project',
        defaultValue_other: 'Move {{count}} projects',
        count: projects.length,
      })}
      top={top}
      place={from.size === 1 ? [...from][0] : undefined}
      onMove={(target) => {
        void places.moveProjects(projects, target)
        onMoved?.()
      }}
      onClose={onClose}
    />
  )
}
