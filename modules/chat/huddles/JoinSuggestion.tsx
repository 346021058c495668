/*
 * Draws one wide button that names the first colleague present, the room and how many others are
 * there, and calls onJoin when pressed. The joining itself is left to the parent, which also sets
 * isBusy to disable the button meanwhile.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import type { People } from '~/modules/chat/channels/channel'
import { facesOf } from './facesOf'

type Props = { room: { name: string }; userIds: string[]; people: People; isBusy: boolean; onJoin: () => void }

/** Colleagues talk. One press, and one is with them. */
export function JoinSuggestion({ room, userIds, people, isBusy, onJoin }: Props) {
  const { t } = useTranslation('chat')
  const faces = facesOf(userIds, people)
  const [first] = faces
  // With no ids, or only ids that the chat doesn't know, there is nobody to name, so nothing is
  // drawn.
  if (!first) return null
  // count leaves out the one who is named: three faces give the name and +2, while a single face
  // takes the sentence without a number.
  const names = { name: first.shortName, room: room.name, count: faces.length - 1 }
  return (
    <button
      type="button"
      disabled={isBusy}
      onClick={onJoin}
      className="ring-inset-focus flex min-h-10 shrink-0 items-center gap-2.5 border-b bg-green-soft px-4 py-1.5 text-start text-sm font-medium text-green-text hover:brightness-98 md:px-6 pointer-coarse:min-h-11"
    >
      <span className="size-2 shrink-0 animate-skeleton rounded-full bg-green" aria-hidden />
      <span className="min-w-0 flex-1 truncate">
        {faces.length === 1
          ? t('i18n.virtualOfficeJoinSuggestion', '{{name}} is in {{room}} — join them', names)
          : t('i18n.virtualOfficeJoinSuggestionMany', '{{name}} +{{count}} are in {{room}} — join them', names)}
      </span>
      <span className="flex" aria-hidden>
        <AvatarStack people={faces} size={24} />
      </span>
    </button>
  )
}
