/*
 * Shows at most one of three things above a conversation: the lazily loaded call panel for
 * somebody inside, a prompt to start when a huddle is wished for and nobody talks yet, or a
 * suggestion to join those who do. useHuddle supplies who is present and the join action. The wish
 * is copied into local state and then cleared from the chat dialog, so the prompt outlives it
 * until it is used, closed or the person is inside.
 */
import { Headphones, X } from 'lucide-react'
import { Suspense, useEffect, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { ChatChannel, People } from '~/modules/chat/channels/channel'
import { showChatDialog, useChatDialog } from '~/modules/chat/page/chatDialog'
import { JoinSuggestion } from './JoinSuggestion'
import { useHuddle } from './useHuddle'

const HuddlePanel = lazyPart(() => import('./HuddlePanel').then((file) => file.HuddlePanel))

type Props = { channel: ChatChannel; title: string; people: People }

/** The huddle above its conversation: the call for those in it, and a word to all others. */
export function HuddleBar({ channel, title, people }: Props) {
  const { t } = useTranslation('meeting')
  const { people: present, isInside, isJoining, join, isOffered } = useHuddle(channel, title)
  const isWished = useChatDialog() === 'huddle'
  /** Somebody came by a link that wants a huddle. Anybody may have sent it, so nobody is called before a press. */
  const [isReady, setReady] = useState(false)
  // Set while rendering, so the wish is already noted when the effect below clears it. The test of
  // isReady keeps this from setting state on each render.
  if (isWished && !isInside && !isReady) setReady(true)
  if (isInside && isReady) setReady(false)
  useEffect(() => {
    if (isWished) showChatDialog(undefined)
  }, [isWished])
  // Without a role in the channel, or in an archived one, no prompt appears even if a link asked
  // for it.
  const mayBegin = channel.role !== null && !channel.is_archived
  if (isInside) {
    return (
      <Suspense fallback={null}>
        <HuddlePanel channel={channel} people={people} />
      </Suspense>
    )
  }
  if (!isOffered) return null
  if (present.length === 0)
    return (
      isReady &&
      mayBegin && (
        <div className="flex shrink-0 items-center gap-2.5 border-b bg-green-soft px-4 py-1.5 text-sm text-green-text md:px-6">
          <Headphones size={16} className="shrink-0" aria-hidden />
          <span className="min-w-0 flex-1 truncate font-medium">
            {t('huddle.ready', 'Talk with {{title}}?', { title: channel.type === 'direct' ? title : `#${title}` })}
          </span>
          <Button
            size="sm"
            variant="primary"
            loading={false}
            onClick={async () => {
              // The prompt stays until join has settled, and goes only after that.
              await join()
              setReady(false)
            }}
          >
            {t('huddle.start', 'Start a huddle')}
          </Button>
          <IconButton icon={X} size="sm" label={t('common:close', 'Close')} onClick={() => setReady(false)} />
        </div>
      )
    )
  const room = { name: channel.type === 'direct' ? t('huddle.aHuddle', 'a huddle') : `#${title}` }
  return <JoinSuggestion room={room} userIds={present} people={people} isBusy={isJoining} onJoin={() => void join()} />
}
