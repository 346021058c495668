import { useQuery } from '@tanstack/react-query'
import { AtSign } from 'lucide-react'
import { useEffect, useState } from 'react'
import { triageQuery } from '~/modules/chat/catchUp/newsData'
import { placeOfCard, type TriageItem } from '~/modules/chat/catchUp/triage'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { useUnread } from '~/modules/chat/unread/useUnread'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { useConversation } from './conversationContext'

const untilShown = 300

/** The first mention in a channel that somebody has not seen, also in a thread. The newest of the cards stands first. */
const findFirstUnreadMention = (cards: TriageItem[] | undefined, channelId: string) =>
  cards?.findLast(({ kind, channel_id }) => kind === 'mention' && channel_id === channelId)

/** The way to the first message of a channel that calls the person, until they have seen it. */
export function ToMention() {
  const { channel } = useConversation()
  const isCalled = useUnread().mentions(channel.id) > 0
  const { data: cards } = useQuery({ ...triageQuery(channel.workspace_id), enabled: isCalled })
  const mention = isCalled ? findFirstUnreadMention(cards, channel.id) : undefined
  return mention && <Way key={mention.id} mention={mention} />
}

function Way({ mention }: { mention: TriageItem }) {
  const { t } = useTranslation('chat')
  const { open } = useChatHost()
  const [isWanted, setWanted] = useState(false)
  const id = mention.message_id
  useEffect(() => {
    // What is in view once the conversation stands will count as read in a moment.
    const timer = setTimeout(() => {
      const box = document.querySelector(`[role="log"] [data-message-id="${id}"]`)?.getBoundingClientRect()
      setWanted(!box || box.bottom <= 0 || box.top >= window.innerHeight)
    }, untilShown)
    return () => clearTimeout(timer)
  }, [id])
  if (!isWanted) return null
  const go = () => {
    setWanted(false)
    void open(placeOfCard(mention))
  }
  return (
    <span className="pointer-events-none absolute inset-x-0 top-2 flex justify-center *:pointer-events-auto">
      <Button size="sm" variant="primary" icon={AtSign} onClick={go}>
        {t('toMention', 'Go to your mention')}
      </Button>
    </span>
  )
}
