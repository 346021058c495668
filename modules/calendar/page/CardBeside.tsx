import { useCallback, useEffect, useEffectEvent, type ReactNode } from 'react'
import { OpenedPopover } from '~/shared/ui/OpenedPopover'
import { Sheet } from '~/shared/ui/Sheet'
import { useIsMobile } from '~/shared/ui/useMatchMedia'

type Props = {
  label: string
  /** Finds the box beside which it opens. */
  beside: string
  onClose: () => void
  children: ReactNode
}

/** A small card beside something of the grid; on phones a sheet from below. */
export function CardBeside({ label, beside, onClose, children }: Props) {
  const isPhone = useIsMobile()
  /** Lays the anchor over that box, which is drawn by now, and follows it while the page around it arrives. */
  const lay = useCallback(
    (anchor: HTMLElement | null) => {
      const box = document.querySelector(beside)
      box?.scrollIntoView({ block: 'nearest' })
      const middle = new DOMRect(window.innerWidth / 2, window.innerHeight / 3, 0, 0)
      const follow = () => {
        const { left, top, width, height } = box?.getBoundingClientRect() ?? middle
        const pixels = { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px` }
        if (anchor) Object.assign(anchor.style, pixels)
      }
      follow()
      const observer = new ResizeObserver(follow)
      if (box) observer.observe(box)
      return () => {
        observer.disconnect()
        // Whoever came by keyboard goes on from there.
        setTimeout(() => {
          if (document.activeElement === document.body) document.querySelector<HTMLElement>(beside)?.focus()
        })
      }
    },
    [beside],
  )
  // What scrolls away takes its card along.
  const scroll = useEffectEvent((event: Event) => {
    const isInside = event.target instanceof Element && event.target.closest('[role="dialog"], [role="listbox"]')
    if (!isInside && !isPhone) onClose()
  })
  useEffect(() => {
    window.addEventListener('wheel', scroll, { passive: true })
    return () => window.removeEventListener('wheel', scroll)
  }, [])
  if (isPhone) {
    return (
      <Sheet title={label} side="bottom" onClose={onClose}>
        <div className="p-4">{children}</div>
      </Sheet>
    )
  }
  return (
    <OpenedPopover
      isOpen
      label={label}
      side="end"
      onOpenChange={(isOpen) => !isOpen && onClose()}
      trigger={<span ref={lay} aria-hidden className="pointer-events-none fixed" />}
    >
      {children}
    </OpenedPopover>
  )
}
