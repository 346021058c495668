import { useQuery } from '@tanstack/react-query'
import { PartyPopper } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useFeedKeys } from '~/shared/nav/useFeedKeys'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import type { TriageItem } from './triage'
import { TriageCard } from './TriageCard'
import { useTriage } from './useTriage'

/** What somebody has missed in the chat, card by card. */
export function TriageCards({ isBesideFeed = false }) {
  const { t } = useTranslation('chat')
  const list = useRef<HTMLUListElement>(null)
  const userId = useUserId()
  const people = useChatPeople()
  const { data: channels } = useQuery(channelsQuery(useWorkspaceId()))
  const { cards, finish } = useTriage(isBesideFeed)
  useFeedKeys(list, (id) => {
    const item = cards.data?.find((card) => card.id === id)
    if (item) void finish(item)
  })
  const channelOf = ({ channel_id }: TriageItem) => {
    const { name, topic, type } = channels?.find(({ id }) => id === channel_id) ?? {}
    return { name: (type !== 'direct' && name) || '', topic: topic ?? '' }
  }
  return (
    <QueryView
      query={cards}
      size="panel"
      errorTitle={t('triage.failed', 'What you missed could not be loaded')}
      empty={
        <EmptyState
          size="panel"
          icon={PartyPopper}
          title={t('triage.nothing', 'You have seen everything')}
          text={t('triage.use', 'Messages, replies and reactions that you miss wait here')}
        />
      }
    >
      {(items) => (
        <ul ref={list} className="grid grid-cols-1 gap-2">
          {items.map((item) => (
            <TriageCard
              key={item.id}
              {...{ item, people, userId }}
              channel={channelOf(item)}
              // What opens is read there; the other kinds are done by having been looked at.
              onOpen={() => ['reaction', 'mention', 'invitation', 'reminder'].includes(item.kind) && void finish(item)}
              onDone={() => void finish(item)}
            />
          ))}
        </ul>
      )}
    </QueryView>
  )
}
