import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { useConversation } from './conversationContext'

const shown = 3
/** Colleagues read on while one looks. */
const lookAgain = 15_000

/** Who has seen one's last message, as far as they tell. */
export function ReadBy({ message }: { message: ChatMessage }) {
  const { t, i18n } = useTranslation('chat')
  const { people, channel, isNarrow } = useConversation()
  const { data: readers = [] } = useQuery({
    queryKey: ['chat-readers', channel.id, message.id],
    queryFn: async () =>
      (await backendClient.rpc('get_channel_readers', { p_channel_id: channel.id }).throwOnError()).data,
    refetchInterval: lookAgain,
  })
  const faces = readers.flatMap(({ user_id: id, read_at }) => {
    const person = people.get(id)
    const hasRead = read_at && Date.parse(read_at) >= Date.parse(message.created_at)
    return person && hasRead ? [{ id, name: person.display_name, url: person.avatar_url }] : []
  })
  if (faces.length === 0) return null
  const names = new Intl.ListFormat(i18n.language).format(faces.map(({ name }) => name))
  const label = t('readBy', 'Read by {{names}}', { names })
  return (
    <div className={classes('flex pb-1', isNarrow ? 'ps-14 md:ps-16' : 'ps-18')}>
      <Tooltip text={label}>
        <span className="flex items-center gap-1 text-xs text-subtle-foreground">
          <span className="sr-only">{label}</span>
          <AvatarStack people={faces.slice(0, shown)} size={20} />
          {faces.length > shown && `+${faces.length - shown}`}
        </span>
      </Tooltip>
    </div>
  )
}
