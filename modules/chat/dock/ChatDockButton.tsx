import { PanelRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import { IconButton } from '~/shared/ui/IconButton'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { isTyping, useShortcut } from '~/shared/ui/useShortcut'
import { toggleChatDock, useChatDock } from './chatDockStore'

/** Opens the chat beside the page. The chat's own page has no use for it. */
export function ChatDockButton() {
  const { t } = useTranslation('chat')
  const { open } = useChatDock()
  const isAway = useIsMobile()
  const isInChat = useLocation().pathname.startsWith('/chat')
  useShortcut('⌘⇧C', () => !isTyping(document.activeElement) && !isInChat && toggleChatDock())
  if (isAway || isInChat) return null
  return (
    <IconButton
      icon={PanelRight}
      iconSize={18}
      label={t('i18n.chatDock', 'Chat dock')}
      shortcut="⌘⇧C"
      aria-pressed={open}
      onClick={toggleChatDock}
    />
  )
}
