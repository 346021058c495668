import { useQuery } from '@tanstack/react-query'
import { Folder, FolderInput, FolderPlus, Inbox, Palette, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { asTone, toneClasses } from '~/shared/ui/tones'
import { type MailFolder, mailFoldersQuery } from '~/modules/mail/services/mailFolders'
import { FolderEntry } from '~/modules/mail/services/FolderEntry'
import { FolderNameInput } from './FolderNameInput'
import { systemFolders } from './mail'
import { mailCountsQuery } from './mailData'
import { useFolderActions } from './useFolderActions'
import { useMailPlace } from './useMailPlace'
import { useViewNames } from './useViewNames'

const labelTones = ['blue', 'teal', 'green', 'amber', 'orange', 'red', 'pink', 'purple'] as const
type LabelTone = (typeof labelTones)[number]

type Edited = { id: string } | { kind: 'folder' | 'label'; parent_id: string | null }

/** The lists of a mailbox, with its own folders and labels, which are made and changed here. */
export function FolderList({ mailboxId, onChosen }: { mailboxId: string; onChosen?: () => void }) {
  const { t } = useTranslation('comms')
  const { view, addressOf, go } = useMailPlace()
  const { system } = useViewNames()
  const { data: counts = {} } = useQuery(mailCountsQuery(mailboxId))
  const { data: all = [] } = useQuery(mailFoldersQuery(mailboxId))
  const { add, change, remove } = useFolderActions(mailboxId)
  const [edited, setEdited] = useState<Edited>()
  const stop = () => setEdited(undefined)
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
  const folders = all.filter(({ kind }) => kind === 'folder')
  const labels = all.filter(({ kind }) => kind === 'label')
  const link = (target: string) => ({
    to: addressOf({ view: target === 'inbox' ? undefined : target, message: undefined, q: undefined }),
    isCurrent: target === view || (target === 'inbox' && view === 'other'),
    onChosen,
  })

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
  const menuOf = (folder: MailFolder): MenuEntry[] => [
    { label: t('rename', 'Rename'), icon: Pencil, onSelect: () => setEdited({ id: folder.id }) },
    folder.kind === 'folder' && {
      label: t('newFolderInside', 'New folder inside'),
      icon: FolderPlus,
      onSelect: () => setEdited({ kind: 'folder', parent_id: folder.id }),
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
  const newInput = (kind: 'folder' | 'label', parent_id: string | null, depth = 0) =>
    edited &&
    'kind' in edited &&
    edited.kind === kind &&
    edited.parent_id === parent_id && (
      <FolderNameInput
        isLabel={kind === 'label'}
        depth={depth}
        onCancel={stop}
        onSubmit={(name) => {
          const color = labelTones[labels.length % labelTones.length]
          add({ kind, name, parent_id, ...(kind === 'label' && { color }) })
          stop()
        }}
      />
    )
  const row = (folder: MailFolder, depth = 0): ReactNode => {
    const isLabel = folder.kind === 'label'
    if (edited && 'id' in edited && edited.id === folder.id) {
      return (
        <FolderNameInput
          key={folder.id}
          initialValue={folder.name}
          isLabel={isLabel}
          depth={depth}
          onCancel={stop}
          onSubmit={(name) => {
            change({ id: folder.id, name })
            if (view === `label-${folder.name}`) go({ view: `label-${name}` }, true)
            stop()
          }}
        />
      )
    }
    return (
      <div key={folder.id}>
        <FolderEntry
          {...link(isLabel ? `label-${folder.name}` : folder.id)}
          label={folder.name}
          icon={isLabel ? undefined : Folder}
          tone={asTone(folder.color)}
          depth={depth}
          count={counts[folder.id]}
          menu={menuOf(folder)}
        />
        {!isLabel && folders.filter(({ parent_id }) => parent_id === folder.id).map((inner) => row(inner, depth + 1))}
        {!isLabel && newInput('folder', folder.id, depth + 1)}
      </div>
    )
  }
  const inbox = (counts.inbox ?? 0) + (counts.other ?? 0)
  return (
    <nav aria-label={t('lists', 'Mail folders')} className="min-h-0 flex-1 overflow-y-auto px-2 pt-px pb-2">
      {systemFolders.map((folder) => (
        <FolderEntry
          key={folder}
          {...link(folder)}
          {...system[folder]}
          count={folder === 'inbox' ? inbox : counts[folder]}
          isAlarm={folder === 'failed'}
        />
      ))}
      <Heading
        title={t('folders', 'Folders')}
        action={t('newFolder', 'New Folder')}
        onAdd={() => setEdited({ kind: 'folder', parent_id: null })}
      />
      {folders.filter(({ parent_id }) => parent_id === null).map((folder) => row(folder))}
      {newInput('folder', null)}
      <Heading
        title={t('labels', 'Labels')}
        action={t('newLabel', 'New label')}
        onAdd={() => setEdited({ kind: 'label', parent_id: null })}
      />
      {labels.map((label) => row(label))}
      {newInput('label', null)}
    </nav>
  )
}

function Heading({ title, action, onAdd }: { title: string; action: string; onAdd: () => void }) {
  return (
    <div className="flex items-end justify-between ps-2 pt-3">
      <h3 className="pb-1 text-xs font-medium text-subtle-foreground">{title}</h3>
      <IconButton icon={Plus} size="xs" label={action} onClick={onAdd} />
    </div>
  )
}
