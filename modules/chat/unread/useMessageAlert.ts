import { useUserId } from '~/packages/core/identity/useUserId'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { isQuietHoursActive } from '~/modules/chat/preferences/chatPreferences'
import { playMessageSound } from '~/modules/chat/preferences/messageSound'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'
import { isLookedAt } from './openConversations'

/** Whether a message speaks to somebody by itself. */
export const names = (message: ChatMessage, userId: string): boolean =>
  message.mentions.includes(userId) || message.broadcast_mention_types.includes('channel')

/** Lets a message be heard that speaks to the person, unless they look at it or want to be left alone. */
export function useMessageAlert() {
  const userId = useUserId()
  const { sounds, quietHours } = useChatPreferences().preferences
  return (message: ChatMessage, channel: ChatChannel | undefined) => {
    const isForMe = channel?.type === 'direct' || names(message, userId)
    const isWanted = channel !== undefined && channel.notification_preference !== 'none'
    if (!isForMe || !isWanted || message.user_id === userId || isLookedAt(message.channel_id)) return
    if (sounds.isOn && !isQuietHoursActive(quietHours)) playMessageSound(sounds.volume)
  }
}
