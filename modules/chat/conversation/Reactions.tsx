import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import { ReactionSign } from '~/modules/chat/emoji/CustomEmojiMark'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { fetchReactions } from '~/modules/chat/messages/messagesData'
import { useConversation } from './conversationContext'
import { useMessageActions } from './useMessageActions'

/** The signs under a message, with who has set them. */
export function Reactions({ message }: { message: ChatMessage }) {
  const { i18n } = useTranslation('chat')
  const { people } = useConversation()
  const { react } = useMessageActions()
  const [isAsked, setAsked] = useState(false)
  const counts = Object.entries(message.reaction_counts)
  const { data: reactions = [] } = useQuery({
    queryKey: ['reaction-details', message.id, JSON.stringify(counts)],
    queryFn: () => fetchReactions(message.id),
    enabled: isAsked,
    staleTime: 60_000,
  })
  if (counts.length === 0) return null
  const namesOf = (emoji: string) =>
    new Intl.ListFormat(i18n.language).format(
      reactions.flatMap((one) => (one.emoji === emoji ? (people.get(one.user_id)?.shortName ?? []) : [])),
    )
  return (
    <div className="mt-1 flex flex-wrap gap-1" onPointerEnter={() => setAsked(true)} onFocus={() => setAsked(true)}>
      {counts.map(([emoji, count]) => {
        const isOwn = message.user_reaction_emojis?.includes(emoji) ?? false
        return (
          <Tooltip key={emoji} text={namesOf(emoji) || emoji}>
            <button
              type="button"
              aria-pressed={isOwn}
              onClick={() => void react(message, emoji)}
              className={classes(
                'tnum inline-flex h-6 items-center gap-1 rounded-full border px-2 text-xs font-medium',
                isOwn
                  ? 'border-primary/50 bg-primary-soft text-primary-text'
                  : 'bg-card text-muted-foreground hover:bg-muted',
              )}
            >
              <span className="text-sm">
                <ReactionSign emoji={emoji} />
              </span>{' '}
              {count}
            </button>
          </Tooltip>
        )
      })}
    </div>
  )
}
