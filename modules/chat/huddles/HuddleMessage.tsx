/*
 * Renders the chat message of a huddle as one line with icon, sentence and time. The anchor
 * decides the sentence: a missed huddle is told differently to its author and to the other person,
 * an ended one gives its length, and a running one says who started it.
 */
import { Headphones } from 'lucide-react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { useConversation } from '~/modules/chat/conversation/conversationContext'
import type { HuddleAnchor } from './huddlesData'
import { writeLength } from './writeLength'

/** That people talked here, and for how long. */
export function HuddleMessage({ message, anchor }: { message: ChatMessage; anchor: HuddleAnchor }) {
  const { t, i18n } = useTranslation('meeting')
  const userId = useUserId()
  const { people, isNarrow } = useConversation()
  // An author who isn't among the conversation's people gets a general label in place of a name.
  const name = people.get(message.user_id)?.shortName ?? t('chat:formerColleague', 'Former colleague')
  // Sets the colour of the icon and chooses between length and beginning. The sentence looks at
  // isMissed first, so a missed huddle never shows a length, even though it may have ended as
  // well.
  const isOver = anchor.status === 'ended'
  return (
    <div data-message-id={message.id} className="flex items-center gap-3 px-4 py-1.5 text-sm md:px-6">
      <span
        className={classes(
          'flex shrink-0 items-center justify-center rounded-full',
          isNarrow ? 'size-7' : 'size-9',
          isOver ? 'bg-muted text-muted-foreground' : 'bg-green-soft text-green-text',
        )}
      >
        <Headphones size={16} aria-hidden />
      </span>
      <span className="min-w-0 text-muted-foreground">
        {anchor.isMissed
          ? message.user_id === userId
            ? t('huddle.unanswered', 'Nobody answered your huddle')
            : t('huddle.missed', 'You missed a huddle with {{name}}', { name })
          : isOver
            ? t('huddle.over', 'The huddle lasted {{length}}', {
                length: writeLength(anchor.durationSecs ?? 0, i18n.language),
              })
            : t('huddle.began', '{{name}} started a huddle', { name })}
      </span>
      <time dateTime={message.created_at} className="tnum text-xs text-subtle-foreground">
        {new Date(message.created_at).toLocaleTimeString(i18n.language, { timeStyle: 'short' })}
      </time>
    </div>
  )
}
