/*
 * Offers one headphones button that calls join from useHuddle, labelled as joining when somebody
 * is already present and as starting when nobody is. It is absent when no huddle is offered or the
 * person is inside one already.
 */
import { Headphones } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import type { ChatChannel } from '~/modules/chat/channels/channel'
import { useHuddle } from './useHuddle'

/** Starts to talk in a conversation, or joins those who do. */
export function HuddleButton({ channel, title }: { channel: ChatChannel; title: string }) {
  const { t } = useTranslation('meeting')
  const { people, isInside, join, isOffered } = useHuddle(channel, title)
  if (!isOffered || isInside) return null
  const label = people.length > 0 ? t('huddle.join', 'Join the huddle') : t('huddle.start', 'Start a huddle')
  return <IconButton icon={Headphones} label={label} loading={false} onClick={join} />
}
