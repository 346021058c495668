/*
 * Feeds conversations into the command palette and draws nothing itself. The typed query comes
 * from the PaletteOffers context, the channels from their query and the unread counts from
 * useUnread; switcherItems picks the entries from these, and usePaletteOffer hands them on as
 * links.
 */
import { useQuery } from '@tanstack/react-query'
import { AtSign, Hash, MessageCircle } from 'lucide-react'
import { use } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { PaletteOffers, usePaletteOffer } from '~/shared/nav/paletteOffers'
import { addressOf } from '~/modules/chat/hosts/chatPlace'
import { useUnread } from '~/modules/chat/unread/useUnread'
import { type ChatChannel, channelTitle } from './channel'
import { channelsQuery } from './channelsData'
import { switcherItems } from './switcherItems'
import { useChatPeople } from './useChatPeople'

/** Leads from the command palette to conversations, unread ones first. */
export function ConversationsInPalette() {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const people = useChatPeople()
  const { query } = use(PaletteOffers)
  const { data: channels = [] } = useQuery(channelsQuery(useWorkspaceId()))
  const news = useUnread()
  const titleOf = (channel: ChatChannel) => channelTitle(channel, userId, people)
  // An empty or blank query passes 4 to switcherItems, a typed one 8.
  usePaletteOffer({
    heading: t('conversations', 'Conversations'),
    items: switcherItems(channels, query, titleOf, news, query.trim() ? 8 : 4).map((channel) => {
      const count = news.unread(channel.id)
      // A mention changes the icon of a channel only: a direct conversation keeps its message
      // circle, however many mentions it has.
      const isCalled = news.mentions(channel.id) > 0
      return {
        id: channel.id,
        label: titleOf(channel),
        note: count > 0 ? t('unread', '{{count}} new', { count }) : undefined,
        icon: channel.type === 'direct' ? MessageCircle : isCalled ? AtSign : Hash,
        href: addressOf({ channelId: channel.id }),
      }
    }),
  })
  return null
}
