import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import type { MailFolder } from '~/modules/mail/services/mailFolders'
import { restoreMail, type FoundStates } from '~/modules/mail/services/restoreMail'
import type { MailChanges } from './mail'
import { patchCachedMessages, refreshLists } from './mailCache'
import { changeMail, purgeMail } from './mailData'

type Change = {
  ids: string[]
  changes: MailChanges
  /** What was done, with Undo. Marks that show by themselves need no word. */
  told?: string
  /** Only the messages themselves, not the rest of their conversations. */
  isSingle?: boolean
}

/** Moves and marks the messages of a mailbox. Everything shows at once, and is put back where it could not be stored. */
export function useMailActions(mailboxId: string) {
  const { t } = useTranslation('comms')
  const queryClient = useQueryClient()
  const refresh = () => refreshLists(queryClient, mailboxId)
  const { mutate: undo } = useMutation({
    mutationFn: ({ states }: { states: FoundStates; takeBack: () => void }) => restoreMail(states),
    onMutate: ({ takeBack }) => takeBack(),
    meta: { failureTitle: t('notUndone', 'This could not be undone') },
    onSettled: refresh,
  })
  const { mutate: change } = useMutation({
    mutationFn: ({ ids, changes, isSingle }: Change) => changeMail(ids, changes, !isSingle),
    onMutate: ({ ids, changes }) => patchCachedMessages(queryClient, mailboxId, ids, changes),
    meta: { failureTitle: t('notChanged', 'Your email could not be changed') },
    onError: (_error, _change, takeBack) => takeBack?.(),
    onSuccess: (states, { told }, takeBack) => {
      if (!told) return
      const action = { label: t('common:undo', 'Undo'), onClick: () => undo({ states, takeBack }) }
      showToast({ title: told, action })
    },
    onSettled: refresh,
  })
  const { mutate: purge } = useMutation({
    mutationFn: ({ folder, ids }: { folder: string; ids?: string[] }) => purgeMail(mailboxId, folder, ids),
    meta: { failureTitle: t('notDeleted', 'Your email could not be deleted') },
    onSettled: refresh,
  })
  const many = (ids: string[]) => ({ count: ids.length })
  return {
    change,
    /** Deletes for good: these messages of the bin or the spam, or all there. */
    purge,
    archive: (ids: string[]) =>
      change({ ids, changes: { folder: 'archive' }, told: t('archived', '{{count}} archived', many(ids)) }),
    bin: (ids: string[]) =>
      change({ ids, changes: { folder: 'trash' }, told: t('binned', '{{count}} moved to trash', many(ids)) }),
    spam: (ids: string[]) =>
      change({ ids, changes: { folder: 'spam' }, told: t('markedSpam', '{{count}} marked as spam', many(ids)) }),
    toInbox: (ids: string[]) =>
      change({ ids, changes: { folder: 'inbox' }, told: t('backInInbox', '{{count}} moved to the inbox', many(ids)) }),
    toFolder: (ids: string[], folder: MailFolder) =>
      change({
        ids,
        changes: { custom_folder_id: folder.id },
        told: t('movedTo', '{{count}} moved to {{folder}}', { ...many(ids), folder: folder.name }),
      }),
    snooze: (ids: string[], until: Date) =>
      change({
        ids,
        changes: { snoozed_until: until.toISOString() },
        told: t('snoozedMany', '{{count}} snoozed', many(ids)),
      }),
    read: (ids: string[], is_read: boolean) => change({ ids, changes: { is_read } }),
    star: (ids: string[], is_starred: boolean) => change({ ids, changes: { is_starred }, isSingle: true }),
    flag: (ids: string[], is_flagged: boolean) => change({ ids, changes: { is_flagged }, isSingle: true }),
    label: (ids: string[], name: string, isGiven: boolean) =>
      change({ ids, changes: isGiven ? { add_label: name } : { remove_label: name } }),
  }
}

export type MailActions = ReturnType<typeof useMailActions>
