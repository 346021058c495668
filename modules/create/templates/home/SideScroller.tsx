import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = { label: string; className?: string; children: ReactNode }

/** A row that scrolls sideways where it does not fit, by touch and by round buttons at its ends. */
export function SideScroller({ label, className, children }: Props) {
  const { t } = useTranslation('studio')
  const row = useRef<HTMLUListElement>(null)
  const [more, setMore] = useState({ before: false, after: false })
  useEffect(() => {
    const { current: list } = row
    if (!list) return undefined
    const measure = () => {
      const passed = Math.abs(list.scrollLeft)
      const next = { before: passed > 2, after: list.scrollWidth - list.clientWidth - passed > 2 }
      setMore((last) => (last.before === next.before && last.after === next.after ? last : next))
    }
    const sizes = new ResizeObserver(measure)
    for (const element of [list, ...list.children]) sizes.observe(element)
    list.addEventListener('scroll', measure, { passive: true })
    return () => {
      sizes.disconnect()
      list.removeEventListener('scroll', measure)
    }
  }, [children])
  const turn = (direction: 1 | -1) => {
    const { current: list } = row
    if (!list) return
    const side = getComputedStyle(list).direction === 'rtl' ? -1 : 1
    list.scrollBy({ left: direction * side * list.clientWidth * 0.8, behavior: 'smooth' })
  }
  const end = (isShown: boolean, name: string, Icon: typeof ChevronLeft, direction: 1 | -1) =>
    isShown && (
      <button
        type="button"
        aria-label={name}
        onClick={() => turn(direction)}
        className={classes(
          'absolute top-1/2 z-sticky flex size-8 -translate-y-1/2 items-center justify-center rounded-full border bg-popover shadow-md hover:bg-muted max-md:hidden pointer-coarse:hidden',
          direction < 0 ? '-start-3' : '-end-3',
        )}
      >
        <Icon size={16} className="rtl:-scale-x-100" aria-hidden />
      </button>
    )
  return (
    <div className="relative">
      <ul
        ref={row}
        aria-label={label}
        className={classes(
          '-mx-4 flex snap-x scroll-px-4 overflow-x-auto px-4 py-0.5 [scrollbar-width:none] md:-mx-1 md:scroll-px-1 md:px-1',
          className,
        )}
      >
        {children}
      </ul>
      {end(more.before, t('templates.back', 'Back in the row'), ChevronLeft, -1)}
      {end(more.after, t('templates.further', 'Further in the row'), ChevronRight, 1)}
    </div>
  )
}
