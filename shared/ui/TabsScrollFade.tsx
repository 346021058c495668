import { useEffect, useRef, useState, type ReactNode } from 'react'
import { classes } from './classes'

type Props = {
  /** The colour of the ground below the tabs. */
  fadeColor?: string
  children: ReactNode
}

/** Shows by a fade at the edge that a tab bar goes on there. */
export function TabsScrollFade({ fadeColor = 'hsl(var(--muted))', children }: Props) {
  const frame = useRef<HTMLDivElement>(null)
  const [more, setMore] = useState({ left: false, right: false })

  useEffect(() => {
    const list = frame.current?.querySelector('[role="tablist"]')
    if (!list) return
    const measure = () => {
      // Read from right to left, a list counts its scrolling down from nought.
      const fromStart = Math.abs(list.scrollLeft)
      const toEnd = list.scrollWidth - list.clientWidth - fromStart
      const isRightToLeft = getComputedStyle(list).direction === 'rtl'
      const [left, right] = isRightToLeft ? [toEnd, fromStart] : [fromStart, toEnd]
      setMore({ left: left > 2, right: right > 2 })
    }
    measure()
    const sizes = new ResizeObserver(measure)
    for (const element of [list, ...list.querySelectorAll('[role="tab"]')]) sizes.observe(element)
    list.addEventListener('scroll', measure, { passive: true })
    return () => {
      sizes.disconnect()
      list.removeEventListener('scroll', measure)
    }
  }, [])

  return (
    <div ref={frame} className="relative min-w-0">
      {children}
      {(['left', 'right'] as const).map((side) => (
        <span
          key={side}
          aria-hidden
          data-tabs-scroll-fade={side}
          style={{ background: `linear-gradient(to ${side}, transparent, ${fadeColor})` }}
          className={classes(
            'pointer-events-none absolute inset-y-0 w-6 transition-opacity duration-base',
            side === 'left' ? 'left-0' : 'right-0',
            !more[side] && 'opacity-0',
          )}
        />
      ))}
    </div>
  )
}
