/*
 * Gives each list of a mailbox a label in the current language and an icon. The fixed lists sit in
 * two tables, which go out as they are and are also merged into one, so that the title of whatever
 * view is open can be looked up by its name. Folders and labels that users made are not in the
 * tables and are resolved from the view string itself.
 */
import {
  Archive,
  Ban,
  CalendarClock,
  ChevronsUp,
  CircleAlert,
  Clock,
  File,
  Folder,
  Inbox,
  Newspaper,
  ReceiptText,
  Reply,
  Send,
  Star,
  Tag,
  Target,
  Trash2,
  Zap,
  type LucideIcon,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MailFolder } from '~/modules/mail/services/mailFolders'
import type { GatheredView, SystemFolder } from './mail'

type Named = { label: string; icon: LucideIcon }

/** What the lists of a mailbox are called. */
export function useViewNames() {
  const { t } = useTranslation('comms')
  // The Record type asks for an entry for each system folder, so a new one does not compile until
  // it has a name and an icon here.
  const system: Record<SystemFolder, Named> = {
    inbox: { label: t('mail.inbox', 'Inbox'), icon: Inbox },
    reply: { label: t('mail.reply', 'Needs reply'), icon: Reply },
    starred: { label: t('mail.starred', 'Starred'), icon: Star },
    snoozed: { label: t('mail.snoozed', 'Snoozed'), icon: Clock },
    drafts: { label: t('mail.drafts', 'Drafts'), icon: File },
    sent: { label: t('mail.sent', 'Sent'), icon: Send },
    scheduled: { label: t('sidebar.scheduled', 'Scheduled'), icon: CalendarClock },
    failed: { label: t('sidebar.failed', 'Failed'), icon: CircleAlert },
    archive: { label: t('mail.archive', 'Archive'), icon: Archive },
    spam: { label: t('mail.spam', 'Spam'), icon: Ban },
    trash: { label: t('mail.trash', 'Trash'), icon: Trash2 },
  }
  const gathered: Record<GatheredView, Named> = {
    priority: { label: t('mail.smartCategory.priority', 'Priority'), icon: ChevronsUp },
    'ai-important': { label: t('mail.smartCategory.ai-important', 'Important'), icon: Zap },
    'ai-newsletters': { label: t('mail.smartCategory.ai-newsletters', 'Newsletters'), icon: Newspaper },
    'ai-receipts': { label: t('mail.smartCategory.ai-receipts', 'Receipts'), icon: ReceiptText },
    triage: { label: t('mail.triage.folder', 'Triage'), icon: Target },
  }
  // Any string may be looked up here, so the type admits that nothing is found and forces a
  // fallback on the reader.
  const named: Record<string, Named | undefined> = { ...system, ...gathered }
  return {
    system,
    gathered,
    /** The title of the list that is open. */
    resolveViewTitle(view: string, folders: MailFolder[]): Named {
      // The user's own folders come first and are known by their id; they show the name they were
      // given, untranslated.
      const own = folders.find(({ id }) => id === view)
      if (own) return { label: own.name, icon: Folder }
      // The name of a label is part of the view: 'label-Invoices' gives 'Invoices'.
      if (view.startsWith('label-')) return { label: view.slice('label-'.length), icon: Tag }
      // An unknown view is titled as the inbox. That also holds for a folder whose list has not
      // been loaded yet.
      return named[view] ?? system.inbox
    },
  }
}
