/*
 * Lets somebody switch mailbox, start a message and go to a folder, the assistant, tasks or
 * contacts. Mailbox and view come from useMailPlace; switching goes through its go function, while
 * the entries at the foot are plain links. The optional onChosen is called after a new message is
 * started and is handed to the folder entries, so that whatever holds this panel can react to a
 * choice.
 */
import { BookUser, ChevronsUpDown, ListTodo, MailCheck, MailPlus, Pencil, ScanSearch, Settings2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { assistantAddress } from '~/modules/mail/services/assistantAddress'
import { contactsAddress } from '~/modules/mail/services/contactsAddress'
import { tasksAddress } from '~/modules/mail/services/tasksAddress'
import { writeMail } from '~/shared/mail/writeMail'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { FolderEntry } from '~/modules/mail/services/FolderEntry'
import { FolderList } from './FolderList'
import { useMailEaPendingCount } from './useMailEaPendingCount'
import { useMailPlace } from './useMailPlace'

const NewMailboxDialog = promptPart(() => import('./NewMailboxDialog').then((file) => file.NewMailboxDialog))

/** The mailbox and its lists: the panel of Mail, and a sheet where no panel has room. */
export function MailFolders({ onChosen }: { onChosen?: () => void }) {
  const { t } = useTranslation('comms')
  const { mailboxes, mailbox, view, go } = useMailPlace()
  const { isAdmin } = useCurrentWorkspace()
  // Kept here and not in the menu, so the dialog is drawn beside the menu and outlives its
  // closing. A mailbox made there is opened at once, with the same fields cleared as in switching.
  const [isMaking, setMaking] = useState(false)
  // The id is undefined until a mailbox is known; the count is shown only on the assistant entry,
  // which waits for a mailbox too.
  const proposals = useMailEaPendingCount(mailbox?.id)
  // The key on FolderList gives each mailbox its own instance, so nothing held for one shows under
  // another. For people who aren't admins the last menu entry is false and not left out, so
  // DropdownMenu has to go on skipping such values.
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
                {mailbox?.email_address ?? (mailboxes.data && t('noMailbox', 'No mailbox yet'))}
              </span>
              <ChevronsUpDown size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
            </button>
          }
          entries={[
            ...(mailboxes.data ?? []).map(({ id, email_address, display_name }) => ({
              label: email_address,
              text: display_name ?? undefined,
              checked: id === mailbox?.id,
              // View, message and search belong to the mailbox being left. Without clearing them,
              // the new mailbox would be asked for a folder or message of the old one, or open on
              // a search nobody made in it.
              onSelect: () => go({ mailbox: id, view: undefined, message: undefined, q: undefined }),
            })),
            'line',
            { label: t('newMailbox', 'New Mailbox'), icon: MailPlus, onSelect: () => setMaking(true) },
            {
              label: t('mailSettings', 'Mail settings'),
              icon: Settings2,
              href: '/intelligence/mail?tab=settings',
            },
            isAdmin && {
              label: t('nav:mailAdmin', 'Mail administration'),
              icon: MailCheck,
              href: '/intelligence/mail/admin',
            },
          ]}
        />
        <Button
          icon={Pencil}
          onClick={() => {
            // Works without a mailbox as well, with an undefined id. The message is started first
            // and onChosen told afterwards, so the panel may close in response.
            writeMail({ mailboxId: mailbox?.id })
            onChosen?.()
          }}
        >
          {t('newMessage', 'New message')}
        </Button>
      </div>
      {mailbox && <FolderList key={mailbox.id} mailboxId={mailbox.id} onChosen={onChosen} />}
      <div className="shrink-0 border-t p-2">
        {mailbox && (
          <FolderEntry
            to={`${assistantAddress}?mailbox=${mailbox.id}`}
            isCurrent={view === 'assistant'}
            onChosen={onChosen}
            label={t('ea.title', 'Assistant')}
            icon={ScanSearch}
            count={proposals}
          />
        )}
        <FolderEntry
          to={tasksAddress}
          isCurrent={view === 'tasks'}
          onChosen={onChosen}
          label={t('tasks.tasks', 'My tasks')}
          icon={ListTodo}
        />
        <FolderEntry
          to={contactsAddress}
          isCurrent={view === 'contacts'}
          onChosen={onChosen}
          label={t('contacts.title', 'Contacts')}
          icon={BookUser}
        />
      </div>
      {isMaking && (
        <NewMailboxDialog
          onClose={() => setMaking(false)}
          onMade={(id) => go({ mailbox: id, view: undefined, message: undefined, q: undefined })}
        />
      )}
    </>
  )
}
