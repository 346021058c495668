import { useEffect, useEffectEvent } from 'react'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import type { ChatMessage } from '~/modules/chat/messages/chatMessage'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'
import { useMessageAlert } from './useMessageAlert'

export type Heard = { message: ChatMessage; channel: ChatChannel | undefined }

/** Tells of a message once, as soon as it is known what the person wants to hear of. */
export function MessageAlert({ message, channel }: Heard) {
  const { isLoading } = useChatPreferences()
  const alert = useMessageAlert()
  const tell = useEffectEvent(() => void alert(message, channel))
  useEffect(() => {
    if (!isLoading) tell()
  }, [isLoading])
  return null
}
