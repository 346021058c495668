import { Archive, ArchiveRestore, Copy, Download, FolderInput, Pencil, Printer, Trash2, UserPlus } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { projectOffer } from '~/shared/editor/projects/projectOffer'
import { useProjectDownload, useProjectPrint } from './useProjectDownload'
import { evaluateTemplateGate } from '~/shared/drawing/permissions/templateGate'
import { ShareDesignDialog } from '~/modules/create/services/ShareDesignDialog'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { opensForm } from './askToHandOut'
import type { ListedProject, MovedProject } from './listedProject'
import { useArchiving } from './useArchiving'
import { MissingApproval } from './MissingApproval'
import { type Act, useDesignGate } from './useDesignGate'
import { useProjectAccess } from './useProjectAccess'
import { useProjectChanges } from './useProjectChanges'

const RenameDialog = lazyPart(() => import('./RenameDialog').then((file) => file.RenameDialog))

export type ProjectMenu = ReturnType<typeof useProjectMenu>

type Project = Pick<ListedProject, 'id' | 'name' | 'kind'> &
  Partial<Pick<ListedProject, 'template_rules' | 'thumbnail_url' | 'folder_id' | 'is_for_team' | 'created_by'>>
type Place = {
  /** The list shows what was deleted, or put away. */
  shows?: 'bin' | 'archived'
  /** The project is open in its editor, which renames, shares and exports it itself and is left when it is deleted. */
  onLeave?: () => void
  /** Projects are shown as cards, which say themselves that they are being deleted. */
  showsCards?: boolean
  /** Asks where the project is to lie. */
  onMove?: (project: MovedProject) => void
}

/** The menu of a project, wherever one is shown, and the dialogs that its entries open. */
export function useProjectMenu({ shows, onLeave, showsCards = false, onMove }: Place = {}) {
  const { t } = useTranslation('projects')
  const canCreate = useModuleAccess().canAccess('create', 'contribute')
  const accessTo = useProjectAccess()
  const { rename, copy, restore, askToRemove, askToErase, isLeaving } = useProjectChanges(showsCards)
  const { archive, unarchive } = useArchiving()
  const download = useProjectDownload()
  const printOut = useProjectPrint()
  const gate = useDesignGate()
  const [renamed, setRenamed] = useState<Project>()
  const [shared, setShared] = useState<Project>()

  const menuOf = (project: Project): MenuEntry[] => {
    const { id, name, kind } = project
    const rules = project.template_rules ?? undefined
    const [saving, printing] = [evaluateTemplateGate(rules, 'download'), evaluateTemplateGate(rules, 'print')]
    const [sharing, copying] = [evaluateTemplateGate(rules, 'share'), evaluateTemplateGate(rules, 'duplicate')]
    const note = (act: Act, { requiresApproval }: typeof saving) =>
      requiresApproval && <MissingApproval designId={id} act={act} />
    const offer = projectOffer(kind)
    const access = accessTo(project)
    const canEdit = canCreate && access.canEdit
    const canPlace = canCreate && access.canPlace
    const print = offer?.print
    const saves = offer?.forms.map((form) => ({
      label: t(form.label.key, form.label.english),
      icon: form.icon,
      text: saving.gate ? note('download', saving) : t('menu.restricted', 'Restricted'),
      disabled: !saving.gate || !opensForm(rules, form),
      onSelect: () =>
        gate.attempt('download', project, saving, () => download.mutate({ id, name, kind, offer, form: form.id })),
    }))
    if (shows === 'bin') {
      const bringBack = () => restore.mutate([id])
      if (!canPlace) return []
      return [
        { label: t('restore', 'Restore'), icon: ArchiveRestore, onSelect: bringBack },
        'line',
        {
          label: t('erase', 'Delete for good'),
          icon: Trash2,
          danger: true,
          onSelect: () => void askToErase([project]),
        },
      ]
    }
    return [
      canEdit && !onLeave && { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => setRenamed(project) },
      canEdit &&
        !onLeave && {
          label: t('share', 'Share'),
          icon: UserPlus,
          text: note('share', sharing),
          onSelect: () => gate.attempt('share', project, sharing, () => setShared(project)),
        },
      canEdit && {
        label: t('makeCopy', 'Make a copy'),
        icon: Copy,
        text: note('duplicate', copying),
        onSelect: () => gate.attempt('duplicate', project, copying, () => copy.mutate(project)),
      },
      canPlace &&
        onMove && { label: t('files:moveTo', 'Move to…'), icon: FolderInput, onSelect: () => onMove(project) },
      canPlace &&
        !onLeave &&
        (shows === 'archived'
          ? { label: t('unarchive', 'Unarchive'), icon: ArchiveRestore, onSelect: () => unarchive.mutate([id]) }
          : { label: t('archive', 'Archive'), icon: Archive, onSelect: () => archive.mutate([id]) }),
      !onLeave && saves && { label: t('download', 'Download'), icon: Download, entries: saves },
      !onLeave &&
        print && {
          label: t('print', 'Print'),
          icon: Printer,
          text: note('print', printing),
          onSelect: () => gate.attempt('print', project, printing, () => printOut.mutate({ id, name, kind, print })),
        },
      'line',
      canPlace && {
        label: t('toBin', 'Move to trash'),
        icon: Trash2,
        danger: true,
        onSelect: () => void askToRemove([project]).then((isSure) => isSure && onLeave?.()),
      },
    ]
  }

  return {
    menuOf,
    askToRemove,
    restore,
    archive,
    unarchive,
    askToErase,
    isLeaving,
    canEdit: canCreate,
    /** Whoever may only view downloads several at once. */
    canChoose: canCreate || shows !== 'bin',
    shows,
    dialogs: (
      <Suspense>
        {gate.dialog}
        {renamed && (
          <RenameDialog
            name={renamed.name}
            onRename={(name) => rename.mutate({ id: renamed.id, name })}
            onClose={() => setRenamed(undefined)}
          />
        )}
        {shared && <ShareDesignDialog design={shared} onClose={() => setShared(undefined)} />}
      </Suspense>
    ),
  }
}
