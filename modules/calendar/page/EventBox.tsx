import { useTranslation } from 'react-i18next'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import type { CalendarItem } from './calendarItems'
import { writeSpan } from './gridTimes'

/** What screen readers say of it, and what stands under the pointer. */
export function useItemLabel() {
  const { t, i18n } = useTranslation('comms')
  const time = new Intl.DateTimeFormat(i18n.language, { timeStyle: 'short' })
  return ({ title, owner, start, end, isAllDay, event }: CalendarItem) =>
    [
      title,
      !isAllDay && writeSpan(time, { start, end }),
      owner,
      event?.myInviteStatus === 'pending' && t('calendar.notAnsweredYet', 'not answered yet'),
    ]
      .filter(Boolean)
      .join(', ')
}

/** An invitation without an answer is only outlined. */
export const itemLook = ({ tone, event, isPlanned }: CalendarItem): string =>
  isPlanned
    ? 'border-primary bg-primary text-primary-foreground'
    : event?.myInviteStatus === 'pending'
      ? `border-dashed border-current/60 bg-card ${toneClasses[tone].text}`
      : `border-current/25 ${toneClasses[tone].soft}`

type Props = {
  item: CalendarItem
  /** In minutes after midnight of the column's day. */
  top: number
  height: number
  slot: { col: number; cols: number }
  canMove: boolean
}

/** An event among the hours. */
export function EventBox({ item, top, height, slot: { col, cols }, canMove }: Props) {
  const { i18n } = useTranslation()
  const labelOf = useItemLabel()
  const isShort = height < 45
  const time = new Intl.DateTimeFormat(i18n.language, { timeStyle: 'short' })
  const label = labelOf(item)
  return (
    <button
      type="button"
      data-event={item.id}
      title={label}
      style={{
        top: top + 1,
        height: Math.max(height - 2, 14),
        insetInlineStart: `calc(${(100 / cols) * col}% + 2px)`,
        width: `calc(${100 / cols}% - 4px)`,
      }}
      className={classes(
        'absolute overflow-hidden rounded-sm border px-1.5 text-start text-xs select-none focus-visible:z-sticky',
        isShort ? 'flex items-center' : 'flex flex-col py-0.5',
        itemLook(item),
      )}
    >
      <span className="sr-only">{label}</span>
      <span
        aria-hidden
        className={classes('font-medium', isShort || height < 58 ? 'truncate' : 'line-clamp-2 wrap-break-word')}
      >
        {item.title}
      </span>
      {!isShort && (
        <span aria-hidden className="tnum truncate text-2xs">
          {cols > 1 ? time.format(item.start) : writeSpan(time, item)}
        </span>
      )}
      {canMove && <span data-end className="absolute inset-x-0 bottom-0 h-1.5 cursor-ns-resize" />}
    </button>
  )
}
