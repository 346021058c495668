import { MessageCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { ChatCount } from '~/modules/chat/unread/ChatCount'
import { openCentre } from './openCentre'

/** In editors, which leave no room for the dock: what is new, and the chat in a window beside them. */
export function EditorChatButton() {
  const { t } = useTranslation('chat')
  return (
    <span className="relative flex max-md:hidden">
      <IconButton icon={MessageCircle} iconSize={18} label={t('i18n.chat', 'Chat')} onClick={() => openCentre(t)} />
      <span className="pointer-events-none absolute -end-1 -top-1">
        <ChatCount />
      </span>
    </span>
  )
}
