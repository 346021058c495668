/*
 * Shows the list of conversations to those who use the full chat, and to others a short note with
 * a button that switches to it. Which one appears follows from useExperience on each render.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseExperience, useExperience } from '~/modules/chat/page/experience'
import { inChatWorkspace } from '~/modules/chat/hosts/chatWorkspace'
import { useBrandLook } from '~/modules/chat/preferences/brandLook'
import { Button } from '~/shared/ui/Button'
import { ChannelList } from './ChannelList'

/** The list beside the page. The simple chat has it in the page itself. */
export const ChatPanel = inChatWorkspace(function ChatPanel() {
  const { t } = useTranslation('chat')
  const isFull = useExperience() === 'classic'
  // Both branches attach this ref to their outer element, and the hook stands before the branch so
  // that it runs in either case.
  const look = useBrandLook<HTMLDivElement>('list', 'aside')
  if (isFull) {
    return (
      <div ref={look} className="flex min-h-0 flex-1 flex-col">
        <ChannelList />
      </div>
    )
  }
  return (
    <div ref={look} className="grid flex-1 content-start justify-items-start gap-3 px-4 text-sm text-muted-foreground">
      <p>{t('isSimple', 'You are using the simple chat.')}</p>
      <Button size="sm" onClick={() => chooseExperience('classic')}>
        {t('useFull', 'Use the full chat')}
      </Button>
    </div>
  )
})
