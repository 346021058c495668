import { useQuery } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { chatQuery } from './webchatData'

const LiveChatSheet = promptPart(() => import('./LiveChatSheet').then((file) => file.LiveChatSheet))

/** The chat that the address names, beside the page. */
export function OpenedChat() {
  const [params, setParams] = useSearchParams()
  const { data: chat } = useQuery(chatQuery(params.get('chat') ?? ''))
  const close = () =>
    setParams(
      (before) => {
        before.delete('chat')
        return before
      },
      { replace: true },
    )
  return chat && params.has('chat') && <LiveChatSheet key={chat.id} chat={chat} onClose={close} />
}
