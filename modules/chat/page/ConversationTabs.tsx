import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'
import { fetchChannelCounts } from '~/modules/chat/messages/messagesData'

export type ConversationTab = 'messages' | 'files' | 'pinned'

type Props = { channelId: string; tab: ConversationTab; onTabChange: (tab: ConversationTab) => void }

/** The conversation, and what of it is to be found again. */
export function ConversationTabs({ channelId, tab, onTabChange }: Props) {
  const { t } = useTranslation('chat')
  const { data: counts } = useQuery({
    queryKey: ['chat-channel-counts', channelId],
    queryFn: () => fetchChannelCounts(channelId),
  })
  return (
    <Tabs
      label={t('conversationParts', 'What to show')}
      isPageWide
      value={tab}
      onChange={onTabChange}
      tabs={[
        { value: 'messages', label: t('i18n.messages', 'Messages') },
        { value: 'files', label: t('i18n.files', 'Files'), count: counts?.files || undefined },
        { value: 'pinned', label: t('i18n.pinned', 'Pinned'), count: counts?.pinned || undefined },
      ]}
    />
  )
}
