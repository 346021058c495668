import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

/** A leaf of the calendar. */
export function DateBadge({ date, isAllDay }: { date: Date; isAllDay: boolean }) {
  const { i18n } = useTranslation()
  return (
    <span
      className={classes(
        'flex size-9 shrink-0 flex-col items-center justify-center rounded-md',
        isAllDay ? 'bg-primary-soft text-primary-text' : 'bg-muted',
      )}
    >
      <span className="text-[9px] leading-none font-semibold tracking-wider uppercase opacity-75">
        {date.toLocaleDateString(i18n.language, { month: 'short' })}
      </span>
      <span className="heading mt-0.5 text-base leading-none">{date.getDate()}</span>
    </span>
  )
}
