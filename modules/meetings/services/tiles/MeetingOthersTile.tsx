/*
 * Sums up the remaining participants in one tile: up to two avatars, a badge for the rest, and the
 * count in words.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'

/**
 * `count` decides the badge and the text, while `participants` only supplies the avatars. A count
 * of 5 shows two avatars and +3; a count of 2 shows no badge.
 */
type Props = { count: number; participants: { id: string; name: string }[] }

/** All who have no tile of their own. */
export function MeetingOthersTile({ count, participants }: Props) {
  const { t } = useTranslation('meeting')
  return (
    <div className="flex size-full min-h-0 flex-col items-center justify-center gap-2 overflow-hidden rounded-lg bg-card">
      <span className="flex -space-x-2" aria-hidden>
        {participants.slice(0, 2).map(({ id, name }) => (
          <Avatar key={id} name={name} size={36} />
        ))}
        {count > 2 && (
          <span className="tnum z-sticky flex size-9 items-center justify-center rounded-full bg-raised text-xs font-semibold">
            +{count - 2}
          </span>
        )}
      </span>
      <span className="text-sm text-muted-foreground">
        {t('others', { count, defaultValue_one: '{{count}} other', defaultValue_other: '{{count}} others' })}
      </span>
    </div>
  )
}
