import { useQuery } from '@tanstack/react-query'
import { Pin } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { QueryView } from '~/shared/ui/QueryView'
import type { People } from '~/modules/chat/channels/channel'
import { fetchPinned } from '~/modules/chat/messages/messagesData'
import { plainMessage } from '~/modules/chat/text/messageBlocks'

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
  const navigate = useNavigate()
  const pinned = useQuery({ queryKey: ['pinned-messages', channelId], queryFn: () => fetchPinned(channelId) })
  const show = (id: string, parent: string | null) => {
    onChoose()
    void navigate(`/chat/${channelId}?messageId=${parent ? `${parent}&threadReply=` : ''}${id}`)
  }
  return (
    <QueryView
      query={pinned}
      size="panel"
      empty={<p className="text-muted-foreground">{t('nothingPinned', 'Pin what everyone here should find again')}</p>}
    >
      {(messages) =>
        messages.map(({ id, parent_id, user_id, content, attachments }) => (
          <button
            key={id}
            type="button"
            onClick={() => show(id, parent_id)}
            className="block w-full rounded-md px-2 py-1.5 text-start hover:bg-hover"
          >
            <span className="block font-medium">{people.get(user_id)?.shortName}</span>
            <span className="line-clamp-3 text-muted-foreground">{plainMessage(content) || attachments[0]?.name}</span>
          </button>
        ))
      }
    </QueryView>
  )
}
