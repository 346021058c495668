import {
  AtSign,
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
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import type { People } from '~/modules/chat/channels/channel'
import { ReactionSign } from '~/modules/chat/emoji/CustomEmojiMark'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import type { ChatPlace } from '~/modules/chat/hosts/chatPlace'
import { Face, Said } from './Said'
import { Snippet } from './Snippet'
import type { TriageItem, TriageKind } from './triage'

type Props = {
  item: TriageItem
  /** Conversations have no name. */
  channel: { name: string; topic: string }
  people: People
  userId: string
  place: ChatPlace
  onOpen: () => void
  onDone: () => void
}

const icons: Record<TriageKind, LucideIcon> = {
  dm: MailOpen,
  thread: MessageSquare,
  mention: AtSign,
  reaction: SmilePlus,
  unread: Hash,
  invitation: UserPlus,
  huddle: Headphones,
}

/** One thing that somebody missed, with what is needed to answer or to let it go. */
export function TriageCard({ item, channel, people, userId, place, onOpen, onDone }: Props) {
  const { t } = useTranslation('chat')
  const { kind, count, parts, context } = item
  const names = { channel: channel.name }
  const labels: Record<TriageKind, string> = {
    dm:
      count > 1
        ? t('triage.directMessageNew', 'Direct message ({{count}} new)', { count })
        : t('triage.directMessage', 'Direct message'),
    thread: channel.name ? t('triage.threadIn', 'Thread in #{{channel}}', names) : t('thread.title', 'Thread'),
    mention: t('triage.mentionedYouIn', 'Mentioned you in #{{channel}}', names),
    reaction: channel.name
      ? t('triage.reactionIn', 'Reaction in #{{channel}}', names)
      : t('triage.reaction', 'Reaction'),
    unread: t('catchUp.ctx.unread', 'Unread in #{{channel}}', names),
    invitation: t('i18n.channelInvitation', 'Channel invitation'),
    huddle: t('i18n.huddleStarted', 'Huddle started'),
  }
  const Icon = icons[kind]
  const [latest] = parts
  const inOrder = parts.toReversed()
  const ownName = people.get(userId)?.display_name
  return (
    <li className="relative grid gap-2 rounded-lg border bg-card p-3 text-sm shadow-xs hover:border-input">
      <ChatLink
        place={place}
        onOpen={onOpen}
        data-item={item.id}
        className="flex h-6 items-center gap-1.5 rounded-xs pe-24 text-xs font-medium text-muted-foreground after:absolute after:inset-0 after:rounded-lg"
      >
        {kind === 'reaction' && latest?.emoji ? (
          <span className="text-sm">
            <ReactionSign emoji={latest.emoji} />
          </span>
        ) : (
          <Icon size={14} className="shrink-0" aria-hidden />
        )}
        <span className="truncate">{labels[kind]}</span>
      </ChatLink>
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
      {kind === 'thread' && count > parts.length && (
        <p className="text-xs text-muted-foreground">
          {t('triage.moreReplies', {
            count: count - parts.length,
            defaultValue_one: '{{count}} more reply',
            defaultValue_other: '{{count}} more replies',
          })}
        </p>
      )}
      {(kind === 'dm' || kind === 'thread' || kind === 'mention') &&
        inOrder.map((part, index) => (
          <Said
            key={part.id}
            part={part}
            people={people}
            hasName={part.user_id !== inOrder[index - 1]?.user_id}
            ownName={ownName}
          />
        ))}
      {kind === 'reaction' && (
        <ul className="flex flex-wrap gap-x-3 gap-y-1">
          {parts.map((part) => (
            <li key={part.id} className="flex items-center gap-1.5">
              <Face id={part.user_id} people={people} size={20} />
              {people.get(part.user_id)?.shortName}
              <span>
                <ReactionSign emoji={part.emoji ?? ''} />
              </span>
            </li>
          ))}
        </ul>
      )}
      {kind === 'unread' && (
        <p className="font-medium">
          {t('catchUp.newMessages', {
            count,
            defaultValue_one: '{{count}} new message',
            defaultValue_other: '{{count}} new messages',
          })}
        </p>
      )}
      {kind === 'huddle' && (
        <>
          <p className="flex items-center gap-2">
            <Face id={latest?.user_id} people={people} size={28} />
            <span>
              <span className="font-semibold">{people.get(latest?.user_id ?? '')?.shortName}</span>{' '}
              {t('triage.startedHuddleIn', 'Started a huddle in')} #{channel.name || t('triage.aChannel', 'a channel')}
            </span>
          </p>
          <span className="relative flex">
            <Button
              size="sm"
              variant="primary"
              onClick={(event) => event.currentTarget.closest('li')?.querySelector('a')?.click()}
            >
              {t('triage.joinHuddle', 'Join Huddle')}
            </Button>
          </span>
        </>
      )}
      {kind === 'invitation' && (
        <>
          <p className="flex items-center gap-2">
            <Face id={latest?.user_id} people={people} size={28} />
            <span>
              <span className="font-semibold">{people.get(latest?.user_id ?? '')?.shortName}</span>{' '}
              {t('activity.invitation', 'invited you to #{{channel}}', names)}
            </span>
          </p>
          {channel.topic && <p className="text-muted-foreground">{channel.topic}</p>}
          <span className="relative flex gap-2">
            <Button
              size="sm"
              variant="primary"
              onClick={(event) => event.currentTarget.closest('li')?.querySelector('a')?.click()}
            >
              {t('triage.goToChannel', 'Go to Channel')}
            </Button>
            <Button size="sm" onClick={onDone}>
              {t('i18n.dismiss', 'Dismiss')}
            </Button>
          </span>
        </>
      )}
    </li>
  )
}

function Quote({ label, children }: { label: string; children: ReactNode }) {
  return (
    <blockquote className="line-clamp-2 border-s-2 ps-2 text-xs text-muted-foreground">
      <span className="font-medium">{label}</span> {children}
    </blockquote>
  )
}
