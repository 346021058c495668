/*
 * Draws one missed thing as a card: a first line that links to it, the time with a button to mark
 * it as done, the message it refers to, and below that the content. The kind of the item decides
 * label, icon and link. TriageContent gets the same props as the card and draws what lies below
 * the quote.
 */
import {
  AlarmClock,
  AtSign,
  CalendarPlus,
  Check,
  Hash,
  Headphones,
  type LucideIcon,
  MailOpen,
  MessageSquare,
  SmilePlus,
  UserPlus,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import type { People } from '~/modules/chat/channels/channel'
import { ReactionSign } from '~/modules/chat/emoji/CustomEmojiMark'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Snippet } from './Snippet'
import { placeOfCard, type TriageItem, type TriageKind } from './triage'
import { TriageContent } from './TriageContent'

export type TriageCardProps = {
  item: TriageItem
  /** Conversations have no name. */
  channel: { name: string; topic: string }
  people: People
  userId: string
  /**
   * Called by way of ChatLink, so opening a meeting doesn't trigger it.
   */
  onOpen: () => void
  onDone: () => void
}

/**
 * A kind that is added must get its icon here and its label in useCardLabel; Record makes the type
 * checker ask for both.
 */
const icons: Record<TriageKind, LucideIcon> = {
  dm: MailOpen,
  thread: MessageSquare,
  mention: AtSign,
  reaction: SmilePlus,
  unread: Hash,
  invitation: UserPlus,
  huddle: Headphones,
  reminder: AlarmClock,
  meeting: CalendarPlus,
}

/** What a card is about, in its first line. */
function useCardLabel({ kind, count }: TriageItem, channel: string): string {
  const { t } = useTranslation('chat')
  const names = { channel }
  // All labels are made and one is picked. An empty channel name, as conversations have, chooses
  // the wording without "#". For a direct message the count decides: 3 gives "Direct message (3
  // new)", 1 just "Direct message".
  const labels: Record<TriageKind, string> = {
    dm:
      count > 1
        ? t('triage.directMessageNew', 'Direct message ({{count}} new)', { count })
        : t('triage.directMessage', 'Direct message'),
    thread: channel ? t('triage.threadIn', 'Thread in #{{channel}}', names) : t('thread.title', 'Thread'),
    mention: channel
      ? t('triage.mentionedYouIn', 'Mentioned you in #{{channel}}', names)
      : t('triage.mentionedYou', 'Mentioned you'),
    reaction: channel ? t('triage.reactionIn', 'Reaction in #{{channel}}', names) : t('triage.reaction', 'Reaction'),
    unread: channel ? t('catchUp.ctx.unread', 'Unread in #{{channel}}', names) : t('triage.unread', 'Unread'),
    invitation: t('i18n.channelInvitation', 'Channel invitation'),
    huddle: t('i18n.huddleStarted', 'Huddle started'),
    reminder: t('i18n.reminder', 'Reminder'),
    meeting: t('i18n.meetingInvitation', 'Meeting invitation'),
  }
  return labels[kind]
}

/** One thing that somebody missed, with what is needed to answer or to let it go. */
export function TriageCard(card: TriageCardProps) {
  const { item, channel, people, onOpen, onDone } = card
  const { t } = useTranslation('chat')
  const { kind, parts, context } = item
  const label = useCardLabel(item, channel.name)
  const Icon = icons[kind]
  // parts may be empty, hence the optional access to the emoji and the link below.
  const [latest] = parts
  // Made once, as both kinds of link hold it. A reaction shows its own emoji if there is one, and
  // the icon of its kind otherwise.
  const head = (
    <>
      {kind === 'reaction' && latest?.emoji ? (
        <span className="text-sm">
          <ReactionSign emoji={latest.emoji} />
        </span>
      ) : (
        <Icon size={14} className="shrink-0" aria-hidden />
      )}
      <span className="truncate">{label}</span>
    </>
  )
  // The after: classes stretch the link over the whole card, whose li is the positioned box around
  // it, so a click on a bare spot opens the item. Whatever else is to be clicked must be
  // positioned above that layer, as the button to mark it as done is. The padding at the end keeps
  // the label from running under the time.
  const way = {
    'data-item': item.id,
    className:
      'flex h-6 items-center gap-1.5 rounded-xs pe-24 text-xs font-medium text-muted-foreground after:absolute after:inset-0 after:rounded-lg',
  }
  return (
    <li className="relative grid grid-cols-1 gap-2 rounded-lg border bg-card p-3 text-sm shadow-xs hover:border-input">
      {kind === 'meeting' ? (
        <Link to={latest?.link ?? '/intelligence/calendar'} {...way}>
          {head}
        </Link>
      ) : (
        <ChatLink place={placeOfCard(item)} onOpen={onOpen} {...way}>
          {head}
        </ChatLink>
      )}
      <span className="absolute end-2 top-3 flex items-center gap-1 text-xs text-subtle-foreground">
        <Moment value={item.created_at} />
        <IconButton icon={Check} size="xs" label={t('triage.done', 'Mark as done')} shortcut="E" onClick={onDone} />
      </span>
      {context && (
        <Quote
          label={
            kind === 'reaction'
              ? t('i18n.yourMessage', 'Your message:')
              : `${people.get(context.user_id)?.shortName ?? t('formerColleague', 'Former colleague')}:`
          }
        >
          <Snippet quoted={context} />
        </Quote>
      )}
      <TriageContent {...card} />
    </li>
  )
}

/**
 * The quoted message in small print, with whose it is in front, cut off after two lines so that it
 * doesn't crowd out the content.
 */
function Quote({ label, children }: { label: string; children: ReactNode }) {
  return (
    <blockquote className="line-clamp-2 border-s-2 ps-2 text-xs text-muted-foreground">
      <span className="font-medium">{label}</span> {children}
    </blockquote>
  )
}
