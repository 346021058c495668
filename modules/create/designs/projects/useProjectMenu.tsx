import { ArchiveRestore, Copy, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import type { ListedProject } from './projects'
import { RenameDialog } from './RenameDialog'
import { useProjectChanges } from './useProjectChanges'

type Project = Pick<ListedProject, 'id' | 'name' | 'kind'>

export type ProjectMenu = ReturnType<typeof useProjectMenu>

/** The menu of a project, wherever one is shown, and the dialogs that its entries open. */
export function useProjectMenu({ isBin = false } = {}) {
  const { t } = useTranslation('projects')
  const canEdit = useModuleAccess().canAccess('create', 'contribute')
  const { rename, copy, restore, remove } = useProjectChanges()
  const [renamed, setRenamed] = useState<Project>()

  const menuOf = (project: Project): MenuEntry[] => {
    const { id } = project
    if (!canEdit) return []
    if (isBin) {
      return [{ label: t('restore', 'Restore'), icon: ArchiveRestore, onSelect: () => restore.mutate([id]) }]
    }
    return [
      { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => setRenamed(project) },
      { label: t('makeCopy', 'Make a copy'), icon: Copy, onSelect: () => copy.mutate(project) },
      'line',
      { label: t('toBin', 'Move to bin'), icon: Trash2, danger: true, onSelect: () => remove.mutate([id]) },
    ]
  }

  return {
    menuOf,
    remove,
    restore,
    canEdit,
    isBin,
    dialogs: renamed && (
      <RenameDialog
        name={renamed.name}
        onRename={(name) => rename.mutate({ id: renamed.id, name })}
        onClose={() => setRenamed(undefined)}
      />
    ),
  }
}
