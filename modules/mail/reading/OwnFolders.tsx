import { useQuery } from '@tanstack/react-query'
import { Folder, Plus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { FolderEntry } from '~/modules/mail/services/FolderEntry'
import { type MailFolder, mailFoldersQuery } from '~/modules/mail/services/mailFolders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { asTone } from '~/shared/ui/tones'
import { FolderNameInput } from './FolderNameInput'
import { mailCountsQuery } from './mailData'
import { useFolderActions } from './useFolderActions'
import { labelTones, useFolderMenu } from './useFolderMenu'
import type { ListLink } from './useListLink'
import { useMailPlace } from './useMailPlace'

type Edited = { id: string } | { kind: 'folder' | 'label'; parent_id: string | null }

/** The folders and labels that people have made in a mailbox. They are made and changed here. */
export function OwnFolders({ mailboxId, linkTo }: { mailboxId: string; linkTo: ListLink }) {
  const { t } = useTranslation('comms')
  const { view, go } = useMailPlace()
  const { data: counts = {} } = useQuery(mailCountsQuery(mailboxId))
  const { data: all = [] } = useQuery(mailFoldersQuery(mailboxId))
  const actions = useFolderActions(mailboxId)
  const [edited, setEdited] = useState<Edited>()
  const stop = () => setEdited(undefined)
  const folders = all.filter(({ kind }) => kind === 'folder')
  const labels = all.filter(({ kind }) => kind === 'label')
  const menuOf = useFolderMenu({
    folders,
    actions,
    onRename: ({ id }) => setEdited({ id }),
    onNewInside: ({ id }) => setEdited({ kind: 'folder', parent_id: id }),
  })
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
          actions.add({ kind, name, parent_id, ...(kind === 'label' && { color }) })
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
            actions.change({ id: folder.id, name })
            if (view === `label-${folder.name}`) go({ view: `label-${name}` }, true)
            stop()
          }}
        />
      )
    }
    return (
      <div key={folder.id}>
        <FolderEntry
          {...linkTo(isLabel ? `label-${folder.name}` : folder.id)}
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
  return (
    <>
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
    </>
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
