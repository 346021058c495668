import { ArchiveRestore, FolderInput, Trash2 } from 'lucide-react'
import type { MovedProject } from '~/modules/create/services/projects/listedProject'
import type { ProjectMenu } from '~/modules/create/services/projects/useProjectMenu'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SelectionAction } from '~/shared/ui/SelectionBar'

/** What can be done with several projects at once. */
export function useProjectActions({ isBin, remove, restore, askToErase }: ProjectMenu, onMove: MoveProjects) {
  const { t } = useTranslation('projects')
  return (projects: MovedProject[], clear: () => void): SelectionAction[] => {
    const moveAll = () => {
      const ids = projects.map(({ id }) => id)
      if (isBin) restore.mutate(ids)
      else remove.mutate(ids)
      clear()
    }
    const eraseAll = async () => {
      if (await askToErase(projects)) clear()
    }
    if (isBin)
      return [
        { label: t('restore', 'Restore'), icon: ArchiveRestore, onSelect: moveAll },
        { label: t('erase', 'Delete for good'), icon: Trash2, onSelect: () => void eraseAll() },
      ]
    return [
      { label: t('files:moveTo', 'Move to…'), icon: FolderInput, onSelect: () => onMove(projects, clear) },
      { label: t('toBin', 'Move to bin'), icon: Trash2, onSelect: moveAll },
    ]
  }
}

/** Asks where projects are to lie; `onMoved` follows once that is decided. */
export type MoveProjects = (projects: MovedProject[], onMoved?: () => void) => void
