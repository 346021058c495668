import { Archive, Folder, Inbox } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { asTone, toneClasses } from '~/shared/ui/tones'
import type { Conversation } from '~/modules/mail/services/conversation'
import type { MailFolder } from '~/modules/mail/services/mailFolders'
import type { MailActions } from './useMailActions'

type Options = {
  id: string
  conversation: Conversation | undefined
  folders: MailFolder[]
  actions: MailActions
  onMove: (run: (ids: string[]) => void) => void
}

/** Where a conversation can go, and which labels it can have. */
export function useConversationEntries({ id, conversation, folders, actions, onMove }: Options) {
  const { t } = useTranslation('comms')
  const labels = conversation?.labels ?? []
  const own = folders.filter(({ kind }) => kind === 'folder')
  const known = folders.filter(({ kind }) => kind === 'label')
  const labelEntries: MenuEntry[] = known.map(({ name, color }) => ({
    label: name,
    mark: <span className={classes('size-2 rounded-full', toneClasses[asTone(color)].solid)} />,
    checked: labels.includes(name),
    onSelect: () => actions.label([id], name, !labels.includes(name)),
  }))
  const folderEntries: MenuEntry[] = [
    { label: t('mail.inbox', 'Inbox'), icon: Inbox, onSelect: () => onMove(actions.toInbox) },
    { label: t('mail.archive', 'Archive'), icon: Archive, onSelect: () => onMove(actions.archive) },
    'line',
    ...own.map((one) => ({
      label: one.name,
      icon: Folder,
      checked: one.id === conversation?.custom_folder_id,
      onSelect: () => onMove((ids) => actions.toFolder(ids, one)),
    })),
  ]
  return { labelEntries, folderEntries }
}
