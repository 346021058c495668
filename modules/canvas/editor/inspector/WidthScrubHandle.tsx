import { type PointerEvent, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = {
  value: number
  onChange: (value: number) => void
  /** The pointer has let go: all of the way was one change. */
  onCommit?: () => void
  min?: number
  max?: number
  disabled?: boolean
}

const pixelsPerUnit = 4

/** A grip beside a width, which drags it. The arrow keys do the same in the field. */
export function WidthScrubHandle({ value, onChange, onCommit, min = 0, max = 50, disabled }: Props) {
  const { t } = useTranslation('editor')
  const start = useRef<{ x: number; value: number }>(undefined)
  const begin = (event: PointerEvent) => {
    if (disabled) return
    event.preventDefault()
    event.currentTarget.setPointerCapture(event.pointerId)
    start.current = { x: event.clientX, value }
  }
  const move = ({ clientX }: PointerEvent) => {
    if (!start.current) return
    const next = start.current.value + (clientX - start.current.x) / pixelsPerUnit
    onChange(Math.round(Math.min(max, Math.max(min, next))))
  }
  const end = () => {
    if (start.current) onCommit?.()
    start.current = undefined
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- a comfort of the mouse
    <span
      title={t('canvas.properties.sectionTitles.dragToAdjustWidth', 'Drag to adjust width')}
      onPointerDown={begin}
      onPointerMove={move}
      onPointerUp={end}
      onLostPointerCapture={end}
      className={classes(
        'flex h-7 w-5 shrink-0 touch-none items-center justify-center gap-0.5 rounded-sm',
        disabled ? 'opacity-50' : 'cursor-ew-resize hover:bg-hover',
      )}
    >
      <i className="h-3 w-px bg-muted-foreground" />
      <i className="h-3 w-px bg-muted-foreground" />
    </span>
  )
}
