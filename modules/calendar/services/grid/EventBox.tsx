import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import type { CalendarItem } from './calendarItems'
import { writeBesideHours, writeSpan } from './gridTimes'

/** What screen readers say of it, and what stands under the pointer. */
export function useItemLabel() {
  const { t, i18n } = useTranslation('comms')
  return ({ title, owner, start, end, isAllDay, event }: CalendarItem) =>
    [
      title,
      !isAllDay && writeSpan(i18n.language, { start, end }),
      owner,
      event?.myInviteStatus === 'pending' && t('calendar.notAnsweredYet', 'not answered yet'),
    ]
      .filter(Boolean)
      .join(comma())
}

/** An invitation without an answer is only outlined. */
export const itemLook = ({ tone, event, isPlanned }: CalendarItem): string =>
  isPlanned
    ? 'border-primary bg-primary text-primary-foreground shadow-md'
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
  const label = labelOf(item)
  const time = writeBesideHours(i18n.language, ...(cols > 1 ? [item.start] : [item.start, item.end]))
  const more = item.owner ?? item.event?.location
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
        '@container absolute scroll-mt-32 scroll-mb-4 overflow-hidden rounded-sm border px-1.5 text-start text-xs select-none focus-visible:z-sticky',
        isShort ? 'flex items-center gap-2' : 'flex flex-col py-0.5',
        itemLook(item),
      )}
    >
      <span className="sr-only">{label}</span>
      <span
        aria-hidden
        className={classes('font-medium', isShort || height < 58 ? 'truncate-title' : 'line-clamp-2 wrap-break-word')}
      >
        {item.title}
      </span>
      <span aria-hidden className={classes('tnum truncate text-2xs', isShort && 'hidden shrink-0 @min-[16rem]:inline')}>
        {time}
        {/* Where one day has the whole width. */}
        {more && <span className="hidden @min-[16rem]:inline">, {more}</span>}
      </span>
      {canMove && <span data-end className="absolute inset-x-0 bottom-0 h-1.5 cursor-ns-resize" />}
    </button>
  )
}
