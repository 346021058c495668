import { useImperativeHandle, useState, type Ref } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { hourHeight, minutesOfDay, timeAt, writeBesideHours } from '~/modules/calendar/services/grid/gridTimes'

/** What is dragged, in minutes after the beginning of the first day. */
export type Dragged = { title?: string; tone?: Tone; start: number; end: number }
export type DragBoxHandle = { show: (dragged: Dragged | undefined) => void }

type Props = { ref: Ref<DragBoxHandle>; firstDay: string; dayCount: number }

/** The only thing that is drawn again while something is dragged. */
export function DragBox({ ref, firstDay, dayCount }: Props) {
  const [dragged, setDragged] = useState<Dragged>()
  useImperativeHandle(ref, () => ({ show: setDragged }), [])
  if (!dragged) return null
  const { start, end, title, tone } = dragged
  const first = Math.floor(start / minutesOfDay)
  const days = Array.from({ length: Math.ceil(end / minutesOfDay) - first }, (_, after) => first + after)
  return days.map((day) => {
    if (day < 0 || day >= dayCount) return null
    const from = day * minutesOfDay
    const [startMin, endMin] = [Math.max(start - from, 0), Math.min(end - from, minutesOfDay)]
    return (
      <div key={day} style={{ gridRow: 1, gridColumn: day + 2 }} className="pointer-events-none relative z-sticky">
        <DragCreatePreview {...{ startMin, endMin, hourHeight, title, tone }} span={{ firstDay, start, end }} />
      </div>
    )
  })
}

type PreviewProps = {
  /** After midnight. */
  startMin: number
  endMin: number
  hourHeight: number
  title?: string
  /** Of the event that is moved; something new is in the colour of the brand. */
  tone?: Tone
  span: { firstDay: string; start: number; end: number }
}

function DragCreatePreview({ startMin, endMin, hourHeight: height, title, tone, span }: PreviewProps) {
  const { i18n } = useTranslation()
  const times = [span.start, span.end].map((minutes) => timeAt(span.firstDay, minutes))
  return (
    <div
      style={{ top: (startMin / 60) * height, height: Math.max(16, ((endMin - startMin) / 60) * height) }}
      className={classes(
        'absolute inset-x-0.5 overflow-hidden rounded-sm px-1.5 py-0.5 text-xs shadow-md',
        tone ? `border border-current/40 ${toneClasses[tone].soft}` : 'bg-primary text-primary-foreground',
      )}
    >
      {title && <span className="block truncate font-medium">{title}</span>}
      <span className="tnum block truncate text-2xs">{writeBesideHours(i18n.language, ...times)}</span>
    </div>
  )
}
