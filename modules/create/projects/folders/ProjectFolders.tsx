import { FolderInput, Pencil, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FolderTile } from '~/modules/files/services/FolderTile'
import type { LibraryFolder } from '~/modules/files/services/folders'
import { useFolderChanges } from '~/modules/files/services/useFileChanges'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { drag, draggedTo } from './draggedProjects'
import type { FolderQuestion } from './FolderQuestions'
import type { ProjectPlaces } from './useProjectPlaces'

type Props = {
  folders: LibraryFolder[]
  addressOf: (folderId: string | null) => string
  /** Left out where the person may not change projects. */
  places?: ProjectPlaces
  onAsk: (question: FolderQuestion) => void
}

/** The folders that stand before the projects. */
export function ProjectFolders({ folders, addressOf, places, onAsk }: Props) {
  const { t } = useTranslation('projects')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const { remove } = useFolderChanges()
  const menuOf = (folder: LibraryFolder): MenuEntry[] => [
    { label: t('files:editFolder', 'Edit folder'), icon: Pencil, onSelect: () => onAsk({ ask: 'name', folder }) },
    { label: t('files:moveTo', 'Move to…'), icon: FolderInput, onSelect: () => onAsk({ ask: 'place', folder }) },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => remove.mutate([folder.id]) },
  ]
  if (folders.length === 0) return null
  return (
    <ul
      aria-label={t('files:folders', 'Folders')}
      className="grid grid-cols-2 gap-x-4 gap-y-2 pb-4 sm:grid-cols-[repeat(auto-fill,minmax(11rem,1fr))]"
    >
      {folders.map((folder) => (
        <li key={folder.id}>
          <FolderTile
            folder={folder}
            href={addressOf(folder.id)}
            menu={canEdit ? menuOf(folder) : undefined}
            onDrag={canEdit ? (event) => drag(event.dataTransfer, { folder }) : undefined}
            holds={(transfer) => places !== undefined && draggedTo(transfer) !== undefined}
            onDrop={(transfer) => {
              const dragged = draggedTo(transfer)
              if (dragged) places?.take(dragged, folder.id)
            }}
          />
        </li>
      ))}
    </ul>
  )
}
