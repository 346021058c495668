import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { fetchRepliers } from '~/modules/chat/messages/messagesData'
import { useConversation } from './conversationContext'

/** Who has answered, and the way there. */
export function ThreadLine({ message }: { message: ChatMessage }) {
  const { t } = useTranslation('chat')
  const { people, openThread } = useConversation()
  const { id, reply_count: count } = message
  const { data: repliers = [] } = useQuery({
    queryKey: ['thread-reply-preview', id, count],
    queryFn: () => fetchRepliers(id),
    enabled: count > 0 && openThread !== undefined,
    staleTime: 60_000,
  })
  if (count === 0 || !openThread) return null
  const faces = repliers.flatMap((replier) => {
    const person = people.get(replier)
    return person ? [{ id: replier, name: person.display_name, url: person.avatar_url }] : []
  })
  return (
    <button
      type="button"
      data-thread-line
      onClick={() => openThread(id)}
      className="mt-1 flex h-6 items-center gap-2 rounded-md text-sm font-medium text-primary-text hover:underline"
    >
      <AvatarStack people={faces} size={20} />
      {t('replies', { count, defaultValue_one: '{{count}} reply', defaultValue_other: '{{count}} replies' })}
    </button>
  )
}
