import { Archive, ArchiveRestore, Download, FolderInput, Trash2 } from 'lucide-react'
import type { ListedProject, MovedProject } from '~/modules/create/services/projects/listedProject'
import type { ProjectMenu } from '~/modules/create/services/projects/useProjectMenu'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { SelectionAction } from '~/shared/ui/SelectionBar'

/** Asks where projects are to lie; `onMoved` follows once that is decided. */
export type MoveProjects = (projects: MovedProject[], onMoved?: () => void) => void

type Options = {
  menu: ProjectMenu
  onMove: MoveProjects
  /** What the file is called that several are saved as. */
  name: string
}

/** What can be done with several projects at once. */
export function useProjectActions({ menu, onMove, name }: Options) {
  const { t } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  const { canEdit, shows, askToRemove, restore, archive, unarchive, askToErase } = menu
  return (projects: ListedProject[], clear: () => void): SelectionAction[] => {
    const withAll = (change: { mutate: (ids: string[]) => void }) => () => {
      change.mutate(projects.map(({ id }) => id))
      clear()
    }
    const eraseAll = async () => {
      if (await askToErase(projects)) clear()
    }
    const removeAll = async () => {
      if (await askToRemove(projects)) clear()
    }
    const downloadAll = async () => {
      clear()
      const { exportCollection } = await import('./collection/exportCollection')
      await exportCollection({ projects, name, workspaceId })
    }
    const download = { label: t('download', 'Download'), icon: Download, onSelect: () => void downloadAll() }
    if (!canEdit) return [download]
    if (shows === 'bin')
      return [
        { label: t('restore', 'Restore'), icon: ArchiveRestore, onSelect: withAll(restore) },
        { label: t('erase', 'Delete for good'), icon: Trash2, onSelect: () => void eraseAll() },
      ]
    return [
      { label: t('files:moveTo', 'Move to…'), icon: FolderInput, onSelect: () => onMove(projects, clear) },
      shows === 'archived'
        ? { label: t('unarchive', 'Unarchive'), icon: ArchiveRestore, onSelect: withAll(unarchive) }
        : { label: t('archive', 'Archive'), icon: Archive, onSelect: withAll(archive) },
      download,
      { label: t('toBin', 'Move to trash'), icon: Trash2, onSelect: () => void removeAll() },
    ]
  }
}
