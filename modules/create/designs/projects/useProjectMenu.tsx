/*
 * Gives lists and editors one menu for a project, along with the dialogs and changes behind it.
 * The entries depend on the right to contribute, on whether the bin is shown and on whether the
 * project is open in its editor. Choosing Rename or Share only remembers the project in state, and
 * the returned dialogs appear from that. So a caller must render the dialogs as well as the menu.
 */
import { useMutation } from '@tanstack/react-query'
import { ArchiveRestore, Copy, Download, FileText, Images, Pencil, Trash2, UserPlus } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { DownloadForm } from '~/modules/create/designs/download/downloadDesign'
import { isOnCanvas } from '~/modules/create/services/projectKinds'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import type { ListedProject } from './projects'
import { RenameDialog } from './RenameDialog'
import { useProjectChanges } from './useProjectChanges'

/**
 * Loaded apart from the menu; the Suspense around it has no fallback, so nothing shows until it is
 * there.
 */
const ShareDesignDialog = lazyPart(() =>
  import('~/modules/create/services/ShareDesignDialog').then((file) => file.ShareDesignDialog),
)

export type ProjectMenu = ReturnType<typeof useProjectMenu>

type Project = Pick<ListedProject, 'id' | 'name' | 'kind'>
type Place = {
  /** The list shows what was deleted. */
  isBin?: boolean
  /** The project is open in its editor, which renames, shares and exports it itself and is left when it is deleted. */
  onLeave?: () => void
}

/** The menu of a project, wherever one is shown, and the dialogs that its entries open. */
export function useProjectMenu({ isBin = false, onLeave }: Place = {}) {
  const { t } = useTranslation('projects')
  const canEdit = useModuleAccess().canAccess('create', 'contribute')
  const { rename, copy, restore, remove } = useProjectChanges()
  const download = useDownload()
  // The project whose dialog is open, or undefined for none. One pair of states serves all
  // projects in a list.
  const [renamed, setRenamed] = useState<Project>()
  const [shared, setShared] = useState<Project>()

  const menuOf = (project: Project): MenuEntry[] => {
    const { id } = project
    // Called while the menu is built, and gives back the handler: save('pdf') downloads nothing
    // until the entry is chosen.
    const save = (form: DownloadForm) => () => download.mutate({ ...project, form })
    // In the bin, restoring is all there is, and without the right to edit the menu is empty.
    if (isBin) {
      const bringBack = () => restore.mutate([id])
      return canEdit ? [{ label: t('restore', 'Restore'), icon: ArchiveRestore, onSelect: bringBack }] : []
    }
    // Inside an editor, a person who can edit gets just the copy and the bin. In a list, one who
    // can't edit still gets Download for a kind that is drawn on the canvas.
    return [
      canEdit && !onLeave && { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => setRenamed(project) },
      canEdit &&
        !onLeave &&
        isOnCanvas(project.kind) && { label: t('share', 'Share'), icon: UserPlus, onSelect: () => setShared(project) },
      canEdit && { label: t('makeCopy', 'Make a copy'), icon: Copy, onSelect: () => copy.mutate(project) },
      !onLeave &&
        isOnCanvas(project.kind) && {
          label: t('download', 'Download'),
          icon: Download,
          entries: [
            { label: t('asPdf', 'PDF'), icon: FileText, onSelect: save('pdf') },
            { label: t('asFiles', 'Pictures'), icon: Images, onSelect: save('pictures') },
          ],
        },
      'line',
      canEdit && {
        label: t('toBin', 'Move to bin'),
        icon: Trash2,
        danger: true,
        onSelect: () => {
          // Leaving doesn't wait for the deletion to succeed.
          remove.mutate([id])
          onLeave?.()
        },
      },
    ]
  }

  return {
    menuOf,
    remove,
    restore,
    canEdit,
    isBin,
    dialogs: (
      <>
        {renamed && (
          <RenameDialog
            name={renamed.name}
            onRename={(name) => rename.mutate({ id: renamed.id, name })}
            onClose={() => setRenamed(undefined)}
          />
        )}
        <Suspense>{shared && <ShareDesignDialog design={shared} onClose={() => setShared(undefined)} />}</Suspense>
      </>
    ),
  }
}

/**
 * Its pending and failed states belong to one mutation, shared by all projects of the menu.
 */
function useDownload() {
  const { t } = useTranslation('projects')
  return useMutation({
    mutationFn: async ({ id, name, form }: Project & { form: DownloadForm }) => {
      // Said at once, since loading the code and drawing the design can take a while.
      showToast({ kind: 'info', title: t('drawing', 'Preparing {{name}}…', { name }) })
      const { downloadDesign } = await import('~/modules/create/designs/download/downloadDesign')
      // A falsy answer has to be thrown, or the mutation would count as a success.
      if (!(await downloadDesign(id, form))) throw new Error('The design is gone')
    },
    meta: { failureTitle: t('notDownloaded', 'The design could not be downloaded') },
  })
}
