/*
 * Draws headphones and a few small faces for a conversation with a huddle, and nothing when the
 * list of participants is empty. facesOf leaves out ids that the chat doesn't know, so the icon
 * may stand beside fewer faces than there are participants.
 */
import { Headphones } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import type { People } from '~/modules/chat/channels/channel'
import { facesOf } from './facesOf'

const shown = 3

/** Who talks in a conversation, beside its name in the list. */
export function HuddleListAvatars({ participantIds, people }: { participantIds: string[]; people: People }) {
  const { t } = useTranslation('meeting')
  if (participantIds.length === 0) return null
  return (
    <span className="flex shrink-0 items-center gap-1.5 text-green-text">
      <Headphones size={14} aria-label={t('huddle.running', 'Huddle')} />
      <AvatarStack people={facesOf(participantIds, people)} max={shown} size={20} />
    </span>
  )
}
