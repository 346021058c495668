import { NewsCount } from '~/shared/nav/NewsCount'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inChatWorkspace } from '~/modules/chat/hosts/chatWorkspace'
import { useUnread } from './useUnread'

/** How many messages speak to the person, on the rail. */
export const ChatCount = inChatWorkspace(function ChatCount() {
  const { t } = useTranslation('chat')
  const { total: count } = useUnread()
  return <NewsCount count={count} label={t('unread', '{{count}} new', { count })} />
})
