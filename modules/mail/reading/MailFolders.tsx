import { useQuery } from '@tanstack/react-query'
import {
  ChevronsUpDown,
  Ellipsis,
  Folder,
  FolderInput,
  FolderPlus,
  Inbox,
  MailPlus,
  Palette,
  Pencil,
  Plus,
  Settings2,
  Trash2,
  type LucideIcon,
} from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { writeMail } from '~/modules/mail/services/writeMail'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { asTone, toneClasses, type Tone } from '~/shared/ui/tones'
import { FolderNameInput } from './FolderNameInput'
import { systemFolders, type MailFolder } from './mail'
import { mailCountsQuery, mailFoldersQuery } from './mailData'
import { useFolderActions } from './useFolderActions'
import { useMailPlace } from './useMailPlace'
import { useViewNames } from './useViewNames'

const NewMailboxDialog = promptPart(() => import('./NewMailboxDialog').then((file) => file.NewMailboxDialog))

const labelTones = ['blue', 'teal', 'green', 'amber', 'orange', 'red', 'pink', 'purple'] as const
type LabelTone = (typeof labelTones)[number]

/** The mailbox and its lists: the panel of Mail, and a sheet where no panel has room. */
export function MailFolders({ onChosen }: { onChosen?: () => void }) {
  const { t } = useTranslation('comms')
  const { mailboxes, mailbox, go } = useMailPlace()
  const [isMaking, setMaking] = useState(false)
  return (
    <>
      <div className="grid shrink-0 gap-2 px-2 pb-3">
        <DropdownMenu
          trigger={
            <button
              type="button"
              aria-label={t('mailbox', 'Mailbox: {{address}}', { address: mailbox?.email_address ?? '' })}
              className="flex h-8 min-w-0 items-center gap-2 rounded-md px-2 text-sm hover:bg-hover pointer-coarse:h-11"
            >
              <span className="min-w-0 flex-1 truncate text-start text-muted-foreground">
                {mailbox?.email_address ?? t('noMailbox', 'No mailbox yet')}
              </span>
              <ChevronsUpDown size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
            </button>
          }
          entries={[
            ...(mailboxes.data ?? []).map(({ id, email_address, display_name }) => ({
              label: email_address,
              text: display_name ?? undefined,
              checked: id === mailbox?.id,
              onSelect: () => go({ mailbox: id, view: undefined, message: undefined, q: undefined }),
            })),
            'line',
            { label: t('newMailbox', 'New mailbox'), icon: MailPlus, onSelect: () => setMaking(true) },
            {
              label: t('mailboxesAndStorage', 'Mailboxes and storage'),
              icon: Settings2,
              href: '/customers/mail?tab=settings',
            },
          ]}
        />
        <Button
          icon={Pencil}
          onClick={() => {
            writeMail({ mailboxId: mailbox?.id })
            onChosen?.()
          }}
        >
          {t('newMessage', 'New message')}
        </Button>
      </div>
      {mailbox && <Lists key={mailbox.id} mailboxId={mailbox.id} onChosen={onChosen} />}
      {isMaking && (
        <NewMailboxDialog
          onClose={() => setMaking(false)}
          onMade={(id) => go({ mailbox: id, view: undefined, message: undefined, q: undefined })}
        />
      )}
    </>
  )
}

type Edited = { id: string } | { kind: 'folder' | 'label'; parent_id: string | null }

function Lists({ mailboxId, onChosen }: { mailboxId: string; onChosen?: () => void }) {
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
      label: t('colour', 'Colour'),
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
        <Entry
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
        <Entry
          key={folder}
          {...link(folder)}
          {...system[folder]}
          count={folder === 'inbox' ? inbox : counts[folder]}
          isAlarm={folder === 'failed'}
        />
      ))}
      <Heading
        title={t('folders', 'Folders')}
        action={t('newFolder', 'New folder')}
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

type EntryProps = {
  to: string
  isCurrent: boolean
  onChosen?: () => void
  label: string
  icon?: LucideIcon
  tone?: Tone
  depth?: number
  count?: number
  /** Something went wrong, as many times. */
  isAlarm?: boolean
  menu?: MenuEntry[]
}

function Entry({ to, isCurrent, onChosen, label, icon: Icon, tone, depth = 0, count = 0, isAlarm, menu }: EntryProps) {
  const { t } = useTranslation('comms')
  return (
    <div className="group relative">
      <Link
        to={to}
        aria-current={isCurrent ? 'page' : undefined}
        onClick={onChosen}
        style={{ paddingInlineStart: 8 + 16 * depth }}
        className={classes(
          'flex h-8 items-center gap-2.5 rounded-md pe-2 text-sm pointer-coarse:h-11',
          isCurrent
            ? 'bg-raised font-medium text-foreground shadow-sm ring-1 ring-foreground/5'
            : 'text-sidebar-foreground hover:bg-hover',
        )}
      >
        {Icon ? (
          <Icon
            size={16}
            aria-hidden
            className={classes('shrink-0', isCurrent ? 'text-primary-text' : 'text-subtle-foreground')}
          />
        ) : (
          <span className={classes('mx-1 size-2 shrink-0 rounded-full', toneClasses[tone ?? 'neutral'].solid)} />
        )}
        <span className="min-w-0 flex-1 truncate">{label}</span>
        {count > 0 && (
          <span
            className={classes(
              'tnum text-xs',
              isAlarm
                ? 'font-medium text-red-text'
                : isCurrent
                  ? 'font-normal text-muted-foreground'
                  : 'font-normal text-subtle-foreground',
              menu && 'group-focus-within:invisible group-hover:invisible',
            )}
          >
            {count > 99 ? '99+' : count}
          </span>
        )}
      </Link>
      {menu && (
        <span className="absolute inset-y-0 end-1 flex items-center opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
          <DropdownMenu
            align="end"
            trigger={
              <IconButton icon={Ellipsis} size="xs" label={t('common:moreFor', 'More for {{name}}', { name: label })} />
            }
            entries={menu}
          />
        </span>
      )}
    </div>
  )
}
