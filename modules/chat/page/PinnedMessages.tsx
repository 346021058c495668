import { useQuery } from '@tanstack/react-query'
import { Pin } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { QueryView } from '~/shared/ui/QueryView'
import type { People } from '~/modules/chat/channels/channel'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { placeOfMessage } from '~/modules/chat/hosts/chatPlace'
import { fetchPinned } from '~/modules/chat/messages/messagesData'
import { plainMessage } from '~/modules/chat/services/messageBlocks'

type Props = { channelId: string; people: People }

export function PinnedMessages(props: Props) {
  const { t } = useTranslation('chat')
  const label = t('pinnedMessages', 'Pinned messages')
  return (
    <Popover label={label} align="end" trigger={<IconButton icon={Pin} label={label} />}>
      {(close) => <PinnedList {...props} onChoose={close} />}
    </Popover>
  )
}

function PinnedList({ channelId, people, onChoose }: Props & { onChoose: () => void }) {
  const { t } = useTranslation('chat')
  const { open } = useChatHost()
  const pinned = useQuery({ queryKey: ['pinned-messages', channelId], queryFn: () => fetchPinned(channelId) })
  return (
    <QueryView
      query={pinned}
      size="panel"
      empty={<p className="text-muted-foreground">{t('nothingPinned', 'Pin what everyone here should find again')}</p>}
    >
      {(messages) =>
        messages.map((message) => (
          <button
            key={message.id}
            type="button"
            onClick={() => {
              onChoose()
              void open(placeOfMessage(message))
            }}
            className="block w-full rounded-md px-2 py-1.5 text-start hover:bg-hover"
          >
            <span className="block font-medium">{people.get(message.user_id)?.shortName}</span>
            <span className="line-clamp-3 text-muted-foreground">
              {plainMessage(message.content) || message.attachments[0]?.name}
            </span>
          </button>
        ))
      }
    </QueryView>
  )
}
