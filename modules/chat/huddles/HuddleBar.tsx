import { Suspense, useEffect, useEffectEvent } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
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
  const begin = useEffectEvent(() => {
    showChatDialog(undefined)
    if (!isInside) void join()
  })
  useEffect(() => {
    if (isWished) begin()
  }, [isWished])
  if (isInside) {
    return (
      <Suspense fallback={null}>
        <HuddlePanel people={people} />
      </Suspense>
    )
  }
  if (!isOffered || present.length === 0) return null
  const room = { name: channel.type === 'direct' ? t('huddle.aHuddle', 'a huddle') : `#${title}` }
  return <JoinSuggestion room={room} userIds={present} people={people} isBusy={isJoining} onJoin={() => void join()} />
}
