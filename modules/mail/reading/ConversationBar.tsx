/*
 * Shows the actions for the open conversation as a toolbar and passes them on to the parent or to
 * `actions`. The folder and the direction of the mail decide which buttons appear, and `back`
 * decides the layout: without it there is a full row with the steps to the neighbours, with it a
 * short row whose other actions sit in the menu. Actions that take the conversation out of the
 * list run through `onMove`, which supplies the ids; those that leave it in place, such as
 * flagging, call `actions` directly with `id`. Two dialogs for a meeting and a rule open from the
 * menu and are drawn at the end of the bar.
 */
import {
  Archive,
  Ban,
  CalendarPlus,
  ChevronDown,
  ChevronLeft,
  ChevronUp,
  Clock,
  Filter,
  Flag,
  FolderInput,
  Inbox,
  Mail,
  PanelRight,
  Tag,
  Trash2,
} from 'lucide-react'
import { Suspense, useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ScheduleMeetingDialog } from '~/modules/calendar/services/ScheduleMeetingDialog'
import { useMomentEntries } from '~/shared/moments/useMomentEntries'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import type { Conversation } from '~/modules/mail/services/conversation'
import type { MailFolder } from '~/modules/mail/services/mailFolders'
import { customerOf } from '~/modules/mail/services/customerOf'
import { withoutPrefixes } from './answers'
import { QuickSteps } from './QuickSteps'
import { useConversationEntries } from './useConversationEntries'
import type { MailActions } from './useMailActions'
import type { MailPanelState } from './useMailPanel'

/**
 * The dynamic import puts off loading the rule form, and `then` picks its named export out of the
 * module.
 */
const NewRule = nextPart(() => import('~/modules/mail/rules/NewRule').then((file) => file.NewRule))

type Props = {
  id: string
  conversation: Conversation | undefined
  folders: MailFolder[]
  actions: MailActions
  /** Does something after which the conversation leaves the list. */
  onMove: (run: (ids: string[]) => void) => void
  onDelete: () => void
  /** Begins an answer with a text. */
  onReply: (text: string) => void
  /** Not where the person only reads along. */
  canAnswer: boolean
  /**
   * 1 goes to the next conversation and -1 to the previous one.
   */
  onStep: (step: 1 | -1) => void
  /**
   * `back` belongs to the step -1 and `on` to the step 1; where one is false, its button is shown
   * but disabled.
   */
  canStep: { back: boolean; on: boolean }
  panel: MailPanelState
  /** The name of the list, on phones, where this is a page of its own. */
  back?: { label: string; onClick: () => void }
}

/** What can be done with the open conversation. */
export function ConversationBar(props: Props) {
  const { id, conversation, folders, actions, onMove, onDelete, onReply, canAnswer, onStep, canStep, panel, back } =
    props
  const { t } = useTranslation('comms')
  const { entriesFor, dialog } = useMomentEntries()
  // One value for both dialogs, so that at most one of them is open; undefined means neither. The
  // rule dialog also needs the loaded conversation and stays hidden until there is one, while the
  // meeting dialog opens without it, with an empty title and no guests.
  const [opened, open] = useState<'meeting' | 'rule'>()
  // Until the conversation has loaded, it is treated as received, unflagged mail in the inbox, so
  // the bar already offers Archive and Snooze. The defaults stand in for undefined but not for
  // null.
  const { folder = 'inbox', is_flagged = false, is_outbound = false } = conversation ?? {}
  // Mail that is away gets the button back to the inbox in place of Archive, and no Snooze. Sent
  // mail that is not away gets neither Archive nor the inbox button.
  const isAway = folder === 'archive' || folder === 'trash' || folder === 'spam'
  // Scheduled mail loses Delete, Move to folder and the quick steps. The same condition is
  // repeated in the menu for phones, so a change to one place needs the other too.
  const isWaiting = folder === 'scheduled'
  // The customer becomes the one proposed guest of a meeting; without a customer the list of
  // guests starts empty.
  const customer = conversation && customerOf(conversation)
  // Both lists serve twice: in the dropdowns of the full row and as submenus of the menu where
  // `back` is given.
  const { labelEntries, folderEntries } = useConversationEntries({ id, conversation, folders, actions, onMove })
  // Keeps the label dropdown from opening empty. It is disabled because it is a hint and not a
  // choice; the menu for phones leaves out the label entry altogether when there are none.
  const noLabels = { label: t('noLabels', 'Make labels in the list of folders'), disabled: true }
  return (
    <div
      role="toolbar"
      aria-label={t('conversation', 'Conversation')}
      className="flex h-14 shrink-0 items-center gap-1 border-b px-2 md:px-4"
    >
      {back && (
        <>
          <button
            type="button"
            onClick={back.onClick}
            className="flex h-11 min-w-0 items-center gap-1 rounded-md px-2 text-sm text-muted-foreground"
          >
            <ChevronLeft size={16} className="shrink-0 rtl:-scale-x-100" aria-hidden />
            <span className="truncate">{back.label}</span>
          </button>
          <span className="flex-1" />
        </>
      )}
      {isAway || is_outbound ? (
        isAway && (
          <IconButton
            icon={Inbox}
            label={folder === 'spam' ? t('noSpam', 'Not spam') : t('toInbox', 'Move to inbox')}
            onClick={() => onMove(actions.toInbox)}
          />
        )
      ) : (
        <IconButton
          icon={Archive}
          label={t('archiveAction', 'Archive')}
          shortcut="E"
          onClick={() => onMove(actions.archive)}
        />
      )}
      {!isWaiting && (
        <span className={back && 'max-md:hidden'}>
          <IconButton icon={Trash2} label={t('common:delete', 'Delete')} shortcut="#" onClick={onDelete} />
        </span>
      )}
      {!isAway && !is_outbound && (
        <DropdownMenu
          trigger={<IconButton icon={Clock} label={t('snooze', 'Snooze')} />}
          entries={entriesFor({
            title: t('snoozeUntil', 'Snooze until'),
            action: t('snooze', 'Snooze'),
            // `onMove` hands over just the ids, so the chosen time is bound here. Archive, spam
            // and the inbox need nothing more and are passed as they are.
            onChoose: (until) => onMove((ids) => actions.snooze(ids, until)),
          })}
        />
      )}
      {!isWaiting && !is_outbound && <QuickSteps {...{ id, folders, actions, onMove, onReply }} />}
      {!back && (
        <>
          {!isWaiting && <span className="mx-1.5 h-4 w-px bg-border" />}
          <IconButton
            icon={Mail}
            label={t('markUnread', 'Mark as unread')}
            shortcut="U"
            onClick={() => actions.read([id], false)}
          />
          {!isWaiting && (
            <DropdownMenu
              trigger={<IconButton icon={FolderInput} label={t('moveToFolder', 'Move to folder')} />}
              entries={folderEntries}
            />
          )}
          <DropdownMenu
            trigger={<IconButton icon={Tag} label={t('label', 'Label')} />}
            entries={labelEntries.length > 0 ? labelEntries : [noLabels]}
          />
        </>
      )}
      <MoreMenu
        entries={[
          back && { label: t('panel.title', 'Details'), icon: PanelRight, onSelect: panel.toggle },
          {
            label: t('eventForm.scheduleMeeting', 'Schedule Meeting'),
            icon: CalendarPlus,
            // The menu only records which dialog is wanted; the dialog itself is drawn further
            // down, outside the menu, and so does not depend on the menu staying open.
            onSelect: () => open('meeting'),
          },
          canAnswer &&
            !is_outbound && { label: t('mail.rules.make', 'Make a rule'), icon: Filter, onSelect: () => open('rule') },
          back && !isWaiting && { label: t('common:delete', 'Delete'), icon: Trash2, onSelect: onDelete },
          back && {
            label: t('markUnread', 'Mark as unread'),
            icon: Mail,
            // Returns to the list first and marks as unread second. The button in the full row
            // does the marking alone, and the conversation stays open there.
            onSelect: () => {
              back.onClick()
              actions.read([id], false)
            },
          },
          back &&
            !isWaiting && { label: t('moveToFolder', 'Move to folder'), icon: FolderInput, entries: folderEntries },
          back && labelEntries.length > 0 && { label: t('label', 'Label'), icon: Tag, entries: labelEntries },
          {
            label: is_flagged ? t('unflag', 'Remove flag') : t('flag', 'Flag'),
            icon: Flag,
            shortcut: 'G',
            // The new value is the opposite of what was last loaded, so the same entry sets the
            // flag and removes it, and its label changes along with it.
            onSelect: () => actions.flag([id], !is_flagged),
          },
          !is_outbound &&
            folder !== 'spam' && {
              label: t('markSpam', 'Mark as spam'),
              icon: Ban,
              shortcut: '!',
              // Marking as spam takes the conversation out of the list, so it goes through
              // `onMove` like archiving.
              onSelect: () => onMove(actions.spam),
            },
        ]}
      />
      {!back && <ReaderSteps {...{ onStep, canStep, panel }} />}
      {opened === 'meeting' && (
        <Suspense>
          <ScheduleMeetingDialog
            open
            onOpenChange={() => open(undefined)}
            proposal={{
              title: withoutPrefixes(conversation?.mail_threads?.subject || conversation?.subject || ''),
              guests: customer ? [customer.email] : [],
            }}
          />
        </Suspense>
      )}
      {opened === 'rule' && conversation && (
        <NewRule
          mailboxId={conversation.mailbox_id}
          from={conversation.from_address ?? undefined}
          folderId={conversation.custom_folder_id ?? undefined}
          onClose={() => open(undefined)}
        />
      )}
      {dialog}
    </div>
  )
}

/** To the conversations before and after, and to what belongs to this one. */
function ReaderSteps({ onStep, canStep, panel }: Pick<Props, 'onStep' | 'canStep' | 'panel'>) {
  // Drawn just where there is no `back`. The stretching span before the buttons takes up the free
  // width and so pushes them to the far end of the toolbar.
  const { t } = useTranslation('comms')
  return (
    <>
      <span className="flex-1" />
      <IconButton
        icon={ChevronUp}
        size="sm"
        label={t('keys.previous', 'Previous conversation')}
        shortcut="K"
        disabled={!canStep.back}
        onClick={() => onStep(-1)}
      />
      <IconButton
        icon={ChevronDown}
        size="sm"
        label={t('keys.next', 'Next conversation')}
        shortcut="J"
        disabled={!canStep.on}
        onClick={() => onStep(1)}
      />
      <IconButton
        icon={PanelRight}
        size="sm"
        label={t('panel.title', 'Details')}
        aria-pressed={panel.isOpen}
        onClick={panel.toggle}
      />
    </>
  )
}
