import type { LucideIcon } from 'lucide-react'
import { useEffect, useRef, type KeyboardEvent } from 'react'
import { classes } from './classes'
import { CountBadge } from './CountBadge'
import { TabsScrollFade } from './TabsScrollFade'

export type Tab<Value extends string> = {
  value: Value
  label: string
  icon?: LucideIcon
  count?: number
  /** Paints the count as news. */
  isUnread?: boolean
}

type Props<Value extends string> = {
  tabs: Tab<Value>[]
  value: Value
  onChange: (value: Value) => void
  /** What the tabs choose between, for screen readers. */
  label: string
  /** Lines for pages, segments for panels. */
  variant?: 'line' | 'segmented'
  /** Over the whole width of a page, whose edges its line then reaches. */
  isPageWide?: boolean
}

const bars = {
  line: 'gap-5 border-b',
  segmented: 'rounded-md bg-muted p-0.5',
}
const looks = {
  line: 'h-10 border-b-2 border-transparent text-muted-foreground hover:text-foreground aria-selected:border-primary aria-selected:text-foreground',
  segmented:
    'h-7 flex-1 justify-center rounded-sm px-2.5 text-muted-foreground hover:text-foreground aria-selected:bg-raised aria-selected:text-foreground aria-selected:shadow-sm',
}

/** The bar alone: the page draws what belongs to the chosen value. */
export function Tabs<Value extends string>({
  tabs,
  value,
  onChange,
  label,
  variant = 'line',
  isPageWide,
}: Props<Value>) {
  const bar = useRef<HTMLDivElement>(null)
  // Counts that arrive later push the tabs aside.
  const counts = tabs.map(({ count }) => count).join()
  useEffect(() => {
    const current = bar.current?.querySelector('[aria-selected="true"]')
    if (!bar.current || !current) return
    // Beyond the fading edge. Not by `scrollIntoView`, which would move the page as well.
    const edge = 24
    const [room, tab] = [bar.current.getBoundingClientRect(), current.getBoundingClientRect()]
    bar.current.scrollLeft += Math.min(0, tab.left - edge - room.left) + Math.max(0, tab.right + edge - room.right)
  }, [value, counts])

  const moveByKeys = (event: KeyboardEvent<HTMLDivElement>) => {
    const all = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')]
    const at = all.findIndex((tab) => tab === event.target)
    const forward = getComputedStyle(event.currentTarget).direction === 'rtl' ? 'ArrowLeft' : 'ArrowRight'
    const steps: Record<string, number> = { Home: 0, End: all.length - 1, ArrowLeft: at - 1, ArrowRight: at - 1 }
    if (!(event.key in steps)) return
    steps[forward] = at + 1
    event.preventDefault()
    const next = all.at((steps[event.key] ?? 0) % all.length)
    next?.focus()
    next?.click()
  }

  return (
    <TabsScrollFade fadeColor={variant === 'line' ? 'var(--ground, hsl(var(--background)))' : undefined}>
      <div
        ref={bar}
        role="tablist"
        tabIndex={-1}
        aria-label={label}
        onKeyDown={moveByKeys}
        className={classes('flex overflow-x-auto [scrollbar-width:none]', bars[variant], isPageWide && 'px-4 md:px-6')}
      >
        {tabs.map((tab) => (
          <button
            key={tab.value}
            type="button"
            role="tab"
            aria-selected={tab.value === value}
            tabIndex={tab.value === value ? 0 : -1}
            onClick={() => onChange(tab.value)}
            className={classes(
              'ring-inset-focus flex shrink-0 items-center gap-1.5 text-sm font-medium whitespace-nowrap',
              looks[variant],
            )}
          >
            {tab.icon && <tab.icon size={16} aria-hidden />}
            {tab.label}
            {tab.count !== undefined && <CountBadge count={tab.count} isUnread={tab.isUnread} />}
          </button>
        ))}
      </div>
    </TabsScrollFade>
  )
}
