import { Folder, FolderInput, FolderPlus, Inbox, Palette, Pencil, Trash2 } from 'lucide-react'
import type { MailFolder } from '~/modules/mail/services/mailFolders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { classes } from '~/shared/ui/classes'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { toneClasses } from '~/shared/ui/tones'
import type { FolderActions } from './useFolderActions'
import { useMailPlace } from './useMailPlace'

export const labelTones = ['blue', 'teal', 'green', 'amber', 'orange', 'red', 'pink', 'purple'] as const
type LabelTone = (typeof labelTones)[number]

type Options = {
  folders: MailFolder[]
  actions: FolderActions
  onRename: (folder: MailFolder) => void
  onNewInside: (folder: MailFolder) => void
}

/** What can be done with a folder or label of one's own. */
export function useFolderMenu({ folders, actions, onRename, onNewInside }: Options) {
  const { t } = useTranslation('comms')
  const { view, go } = useMailPlace()
  const { change, remove } = actions
  const colours: Record<LabelTone, string> = {
    blue: t('colours.blue', 'Blue'),
    teal: t('colours.teal', 'Teal'),
    green: t('colours.green', 'Green'),
    amber: t('colours.amber', 'Amber'),
    orange: t('colours.orange', 'Orange'),
    red: t('colours.red', 'Red'),
    pink: t('colours.pink', 'Pink'),
    purple: t('colours.purple', 'Purple'),
  }
  const isBelow = (folder: MailFolder, above: string): boolean => {
    const parent = folders.find(({ id }) => id === folder.parent_id)
    return folder.id === above || (parent !== undefined && isBelow(parent, above))
  }
  const ask = async (folder: MailFolder) => {
    const isMeant = await askToConfirm({
      title: t('deleteFolder', 'Delete “{{name}}”?', { name: folder.name }),
      text:
        folder.kind === 'label'
          ? t('deleteLabelText', 'Messages lose this label and stay where they are.')
          : t('deleteFolderText', 'Its messages go back to where they were before, and so do those of folders inside.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isMeant) return
    if (view === folder.id || view === `label-${folder.name}`) go({ view: undefined, message: undefined }, true)
    remove(folder.id)
  }
  return (folder: MailFolder): MenuEntry[] => [
    { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => onRename(folder) },
    folder.kind === 'folder' && {
      label: t('newFolderInside', 'New folder inside'),
      icon: FolderPlus,
      onSelect: () => onNewInside(folder),
    },
    folder.kind === 'folder' && {
      label: t('moveInto', 'Move into'),
      icon: FolderInput,
      entries: [
        {
          label: t('topLevel', 'No other folder'),
          icon: Inbox,
          checked: folder.parent_id === null,
          onSelect: () => change({ id: folder.id, parent_id: null }),
        },
        ...folders
          .filter((other) => !isBelow(other, folder.id))
          .map((other) => ({
            label: other.name,
            icon: Folder,
            checked: folder.parent_id === other.id,
            onSelect: () => change({ id: folder.id, parent_id: other.id }),
          })),
      ],
    },
    folder.kind === 'label' && {
      label: t('colour', 'Color'),
      icon: Palette,
      entries: labelTones.map((tone) => ({
        label: colours[tone],
        mark: <span className={classes('size-2 rounded-full', toneClasses[tone].solid)} />,
        checked: folder.color === tone,
        onSelect: () => change({ id: folder.id, color: tone }),
      })),
    },
    'line',
    { label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void ask(folder) },
  ]
}
