import { useQueryClient } from '@tanstack/react-query'
import { languageToBe, textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useNavigate } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { profileQuery } from '~/packages/core/people/profilesData'
import { showToast } from '~/shared/ui/showToast'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import { openInChatDock, useChatDock } from '~/modules/chat/dock/chatDockStore'
import { addressOf, placeOfMessage } from '~/modules/chat/hosts/chatPlace'
import { followingQuery } from '~/modules/chat/conversation/threadsData'
import { type ChatMessage, names } from '~/modules/chat/messages/chatMessage'
import { isQuietHoursActive } from '~/modules/chat/preferences/chatPreferences'
import { playMessageSound } from '~/modules/chat/preferences/messageSound'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'
import { plainMessage } from '~/modules/chat/services/messageBlocks'
import { isLookedAt } from './openConversations'
import { editorKindForPath, shouldQuietTriageAlert } from './shouldQuietTriageAlert'

/** Tells of a message that speaks to the person, unless they see it anyway or want to be left alone. */
export function useMessageAlert() {
  const { t } = useTranslation('chat')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const { open: isDockOpen, place, activeDockPanel } = useChatDock()
  const hasDock = useMatchMedia('(min-width: 48rem)') && !pathname.startsWith('/chat') && !editorKindForPath(pathname)
  const { sounds, quietHours, editors } = useChatPreferences().preferences
  return async (message: ChatMessage, channel: ChatChannel | undefined) => {
    const wish = channel?.notification_preference
    const isForMe = channel?.type === 'direct' || names(message, userId) || (wish === 'all' && !message.parent_id)
    if (!channel || !isForMe || wish === 'none' || channel.is_muted || message.user_id === userId) return
    const { channel_id: channelId, parent_id: threadId } = message
    if (
      threadId &&
      (isLookedAt(threadId) || (await queryClient.fetchQuery(followingQuery(threadId, userId)))?.is_muted)
    )
      return
    const isQuiet = shouldQuietTriageAlert({
      channelId,
      pathname,
      tabVisible: document.visibilityState === 'visible',
      isDND: isQuietHoursActive(quietHours),
      editorPrefs: editors,
      // An answer is not in view where its conversation is.
      activeChannelId: !threadId && isLookedAt(channelId) ? channelId : undefined,
      dockOpenChannelId: !threadId && isDockOpen && hasDock && !activeDockPanel ? place.channelId : undefined,
    })
    if (isQuiet) return
    if (sounds.isOn) playMessageSound(sounds.volume)
    const name = (await queryClient.fetchQuery(profileQuery(message.user_id)))?.display_name ?? ''
    const found = placeOfMessage(message)
    // No page that is open may have brought them.
    await textsHere(languageToBe(), 'chat')
    showToast({
      // The latest of a conversation takes the place of the one before.
      id: `chat ${channelId}`,
      kind: 'info',
      title:
        channel.type === 'direct' ? name : t('alertIn', '{{name}} in #{{channel}}', { name, channel: channel.name }),
      text: plainMessage(message.content).slice(0, 120) || message.attachments[0]?.name,
      action: {
        label: t('open', 'Open'),
        onClick: () => (hasDock ? openInChatDock(found) : void navigate(addressOf(found))),
      },
    })
  }
}
