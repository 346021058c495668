import { useLayoutEffect, useState, type ReactNode } from 'react'
import { Popover } from '~/shared/ui/Popover'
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
  const [place, setPlace] = useState<DOMRect>()
  useLayoutEffect(() => {
    const box = document.querySelector(beside)
    box?.scrollIntoView({ block: 'nearest' })
    const middle = new DOMRect(window.innerWidth / 2, window.innerHeight / 3, 0, 0)
    setPlace(box?.getBoundingClientRect() ?? middle)
  }, [beside])
  useLayoutEffect(() => {
    if (isPhone) return undefined
    // What scrolls away takes its card along.
    const close = (event: Event) => {
      const isInside = event.target instanceof Element && event.target.closest('[role="dialog"], [role="listbox"]')
      if (!isInside) onClose()
    }
    window.addEventListener('wheel', close, { passive: true })
    return () => window.removeEventListener('wheel', close)
  }, [isPhone, onClose])
  if (isPhone) {
    return (
      <Sheet title={label} side="bottom" onClose={onClose}>
        <div className="p-4">{children}</div>
      </Sheet>
    )
  }
  if (!place) return null
  const { left, top, width, height } = place
  return (
    <Popover
      isOpen
      label={label}
      side="end"
      onOpenChange={(isOpen) => !isOpen && onClose()}
      trigger={<span aria-hidden style={{ position: 'fixed', left, top, width, height, pointerEvents: 'none' }} />}
    >
      {children}
    </Popover>
  )
}
