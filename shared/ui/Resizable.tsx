import { useRef, type KeyboardEvent, type PointerEvent, type ReactNode } from 'react'

type Props = {
  /** What grows and shrinks, for screen readers: "Chat dock". */
  label: string
  width: number
  min: number
  max: number
  /** Told once the handle is let go. */
  onChange: (width: number) => void
  /** Where the handle is. A panel at the end of the page is drawn wider by its start. */
  handle?: 'start' | 'end'
  /** Takes all the room there is, as long as nothing stands beside it. */
  isAlone?: boolean
  children: ReactNode
}

/** A panel whose width the person sets, by pointer or by arrow keys. */
export function Resizable({ label, width, min, max, onChange, handle = 'end', isAlone = false, children }: Props) {
  const panel = useRef<HTMLDivElement>(null)
  const within = (value: number) => Math.round(Math.min(max, Math.max(min, value)))
  /** 1 where moving right makes the panel wider. */
  const growth = () => {
    const isRightToLeft = panel.current !== null && getComputedStyle(panel.current).direction === 'rtl'
    return (handle === 'end') === isRightToLeft ? -1 : 1
  }

  const drag = (event: PointerEvent<HTMLDivElement>) => {
    if (event.button !== 0 || !panel.current) return
    event.preventDefault()
    const { style } = panel.current
    const from = { x: event.clientX, width: panel.current.offsetWidth, growth: growth() }
    const grip = event.currentTarget
    grip.setPointerCapture(event.pointerId)
    let next = from.width
    const follow = (move: globalThis.PointerEvent) => {
      next = within(from.width + (move.clientX - from.x) * from.growth)
      style.width = `${next}px`
    }
    const letGo = () => {
      grip.removeEventListener('pointermove', follow)
      onChange(next)
    }
    grip.addEventListener('pointermove', follow)
    grip.addEventListener('lostpointercapture', letGo, { once: true })
  }

  const moveByKeys = (event: KeyboardEvent) => {
    const steps: Record<string, number> = {
      ArrowRight: width + 16 * growth(),
      ArrowLeft: width - 16 * growth(),
      Home: min,
      End: max,
    }
    const next = steps[event.key]
    if (next === undefined) return
    event.preventDefault()
    onChange(within(next))
  }

  return (
    <div
      ref={panel}
      style={{ width: isAlone ? '100%' : within(width) }}
      className="relative flex min-h-0 shrink-0 flex-col"
    >
      {children}
      <div
        role="separator"
        hidden={isAlone}
        aria-orientation="vertical"
        aria-label={label}
        aria-valuenow={within(width)}
        aria-valuemin={min}
        aria-valuemax={max}
        // A separator that can be moved is a control.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        onPointerDown={drag}
        onKeyDown={moveByKeys}
        className={`absolute inset-y-0 z-sticky w-1 cursor-col-resize touch-none transition-colors duration-fast hover:bg-primary/50 focus-visible:bg-primary active:bg-primary ${handle === 'end' ? '-end-0.5' : '-start-0.5'}`}
      />
    </div>
  )
}
