/*
 * Draws two buttons and binds two shortcuts that walk through the visited conversations. Both ways
 * take a channel id from the history and hand it to the chat host to open.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { useShortcut } from '~/shared/ui/useShortcut'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { useChatNavigationHistory } from '~/modules/chat/hosts/useChatNavigationHistory'

/** To the conversation that was open before, and back again. */
export function BackAndForward() {
  const { t } = useTranslation('chat')
  const { open } = useChatHost()
  const { canGoBack, canGoForward, goBack, goForward } = useChatNavigationHistory()
  // At either end of the history there may be no id, and then nothing is opened.
  const show = (channelId: string | undefined) => channelId && void open({ channelId })
  // The shortcuts stand above the early return because hooks must run in the same order at each
  // render.
  useShortcut('⌘[', () => show(goBack()))
  useShortcut('⌘]', () => show(goForward()))
  // With nowhere to go in either direction the buttons take no room; with one direction open, the
  // other button stays but is disabled.
  if (!canGoBack && !canGoForward) return null
  return (
    <span className="-ms-1.5 flex max-lg:hidden">
      <IconButton
        icon={ChevronLeft}
        size="sm"
        label={t('goBack', 'Previous conversation')}
        shortcut="⌘["
        disabled={!canGoBack}
        onClick={() => show(goBack())}
      />
      <IconButton
        icon={ChevronRight}
        size="sm"
        label={t('goForward', 'Next conversation')}
        shortcut="⌘]"
        disabled={!canGoForward}
        onClick={() => show(goForward())}
      />
    </span>
  )
}
