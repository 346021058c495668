import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inChatWorkspace } from '~/modules/chat/hosts/chatWorkspace'
import { useUnread } from './useUnread'

/** How many messages speak to the person, on the rail. */
export const ChatCount = inChatWorkspace(function ChatCount() {
  const { t } = useTranslation('chat')
  const { total: count } = useUnread()
  if (count === 0) return null
  return (
    <span className="tnum flex h-4 min-w-4 items-center justify-center rounded-full bg-amber px-1 text-[10px] leading-none font-semibold text-frame ring-2 ring-frame">
      <span aria-hidden>{count > 99 ? '99+' : count}</span>
      <output className="sr-only">{t('unread', '{{count}} new', { count })}</output>
    </span>
  )
})
