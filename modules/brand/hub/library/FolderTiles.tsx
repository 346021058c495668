/*
 * Draws the subfolders as tiles that open, can be selected, take dropped files and carry a menu
 * for edit, move and delete. The folders, the selection and the order of ids come from the
 * section, while the open dialog and the highlighted drop target are kept here. Edits go through
 * FolderDialog, which saves by itself; moves and deletions go through the mutations of
 * useHubChanges. Deletion first looks up where the content is used and then asks for confirmation.
 */
import { Folder, FolderInput, Lock, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { HubFolder } from '~/modules/brand/hub/hubData'
import type { SectionId } from '~/modules/brand/hub/sections'
import { useUseWarning } from '~/shared/brand/uses/useUseText'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { classes } from '~/shared/ui/classes'
import { CountBadge } from '~/shared/ui/CountBadge'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { FolderDialog } from './FolderDialog'
import { MoveDialog } from './MoveDialog'
import type { useFolder } from './useFolder'

type Props = {
  section: SectionId
  assetClass: string
  /**
   * Handed down rather than read again by a hook, so the tiles work on the same folder state as
   * the files below them.
   */
  library: ReturnType<typeof useFolder>
  /**
   * The section's own selection: a count above 0 may come from files alone, and it still turns
   * clicks on folders into toggles.
   */
  selection: ReturnType<typeof useMultiSelection>
  /**
   * Ids of folders and files together in drawing order, not just those of the folders here.
   */
  shownIds: string[]
  /** Files that are dropped on a folder. */
  onFiles?: (files: File[], folderId: string) => void
}

/** The folders above the files of a section. */
export function FolderTiles({ section, assetClass, library, selection, shownIds, onFiles }: Props) {
  const { t } = useTranslation('brand')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const { move, remove } = useHubChanges()
  const warnOfUses = useUseWarning()
  // One id for the whole list rather than a flag on each tile, so at most one folder is marked as
  // the target.
  const [overId, setOverId] = useState<string>()
  // One value for both dialogs, so they cannot be open together. It keeps the folder as it was
  // when the menu entry was picked.
  const [asked, setAsked] = useState<{ ask: 'change' | 'place'; folder: HubFolder }>()
  const someSee = t('folder.someSee', 'Only for certain groups')
  const askToDelete = async ({ id, name }: HubFolder) => {
    // Looked up before the question is built, since its text opens the warning. If the lookup
    // fails, neither the question nor the deletion follows. The trim below removes the leading
    // space that is left when the warning is empty.
    const uses = await warnOfUses({ folderIds: [id] })
    const question = {
      title: t('folder.deleteTitle', 'Delete “{{name}}”?', { name }),
      text: `${uses} ${t('folder.deleteText', 'Everything in it is deleted, too. This cannot be undone.')}`.trim(),
      action: t('folder.delete', 'Delete folder'),
      danger: true,
    }
    // Only the folder's id is sent, although the question speaks of everything in it; the files
    // inside are not listed here.
    if (await askToConfirm(question)) remove.mutate({ assetIds: [], folderIds: [id] })
  }
  return (
    <ul
      aria-label={t('folder.all', 'Folders')}
      className="mb-6 grid grid-cols-[repeat(auto-fill,minmax(180px,1fr))] gap-x-4 gap-y-3"
    >
      {library.subfolders.map((folder) => {
        // A folder with at least one group gets the lock. A folder without an entry in the totals
        // shows 0.
        const { id, name, groups } = folder
        return (
          // Files can also be added by the button in the folder.
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
          <li
            key={id}
            onDragOver={(event) => {
              // Without onFiles, which the section leaves out for people who cannot contribute,
              // the tile takes no part in the drag and the event goes on to the area around it.
              if (!onFiles || !event.dataTransfer.types.includes('Files')) return
              event.preventDefault()
              event.stopPropagation()
              // A dragleave from the icon or the name inside the tile also clears the mark. The
              // browser repeats dragover while the pointer is above the tile, so this sets it
              // again.
              setOverId(id)
            }}
            onDragLeave={() => setOverId(undefined)}
            onDrop={(event) => {
              setOverId(undefined)
              // The files can be read now, unlike during dragover, so their number is tested
              // instead of the type.
              if (!onFiles || event.dataTransfer.files.length === 0) return
              event.preventDefault()
              // The list lies inside the section's own drop area. Without this the same files
              // would be uploaded a second time, without this folder as their target.
              event.stopPropagation()
              // Copied into an array at once, because the FileList belongs to the event and is
              // emptied after it.
              onFiles([...event.dataTransfer.files], id)
            }}
            className={classes(
              'group/folder relative flex h-10 items-center rounded-md border text-sm',
              overId === id || selection.isSelected(id) ? 'border-primary bg-primary-soft' : 'bg-card hover:bg-hover',
            )}
          >
            <Link
              to={`?section=${section}&folder=${id}`}
              draggable={false}
              onClick={(event) => {
                // These keys would otherwise make the browser open the link in a new tab or
                // window; here they are for selecting.
                const isChoosing = event.shiftKey || event.ctrlKey || event.metaKey
                // A plain click with nothing selected is left to the link, which opens the folder.
                if (!isChoosing && selection.count === 0) return
                // Link does not navigate once the default is prevented, so the click changes the
                // selection and the page stays.
                event.preventDefault()
                if (isChoosing) selection.handleClick(id, event, shownIds)
                else selection.toggle(id)
              }}
              className="flex h-full min-w-0 flex-1 items-center gap-2 rounded-md px-3"
            >
              <Folder size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
              <span className="min-w-0 flex-1 truncate">{name}</span>
              {groups.length > 0 && <Lock size={14} className="shrink-0 text-subtle-foreground" aria-label={someSee} />}
              <CountBadge count={library.totals.get(id) ?? 0} />
            </Link>
            {canEdit && (
              <span className="me-1 hidden group-focus-within/folder:flex group-hover/folder:flex has-data-[state=open]:flex pointer-coarse:flex">
                <MoreMenu
                  size="xs"
                  name={name}
                  entries={[
                    {
                      label: t('folder.edit', 'Edit folder'),
                      icon: Pencil,
                      // The dialog gets the parent's id and the parent's privacy, not the folder's
                      // own: its note is about the folders above, while the folder's own groups
                      // are in the form.
                      onSelect: () => setAsked({ ask: 'change', folder }),
                    },
                    {
                      label: t('moveTo', 'Move to…'),
                      icon: FolderInput,
                      // The folder goes along as movingId and its parent as placeId. The chosen
                      // target is a folder id, or null for the top.
                      onSelect: () => setAsked({ ask: 'place', folder }),
                    },
                    'line',
                    {
                      label: t('folder.delete', 'Delete folder'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => void askToDelete(folder),
                    },
                  ]}
                />
              </span>
            )}
          </li>
        )
      })}
      {asked?.ask === 'change' && (
        <FolderDialog
          folder={asked.folder}
          parentId={asked.folder.parent_id}
          assetClass={assetClass}
          isInPrivate={library.isPrivate(asked.folder.parent_id)}
          onClose={() => setAsked(undefined)}
        />
      )}
      {asked?.ask === 'place' && (
        <MoveDialog
          folders={library.folders}
          movingId={asked.folder.id}
          placeId={asked.folder.parent_id}
          onMove={(target) => move.mutate({ assetIds: [], folderIds: [asked.folder.id], target })}
          onClose={() => setAsked(undefined)}
        />
      )}
    </ul>
  )
}
