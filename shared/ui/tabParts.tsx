import type { LucideIcon } from 'lucide-react'
import type { KeyboardEvent, ReactNode } from 'react'
import { CountBadge } from './CountBadge'

export type Tab<Value extends string> = {
  value: Value
  label: string
  icon?: LucideIcon
  /** In place of an icon. */
  mark?: ReactNode
  count?: number
  /** Paints the count as news. */
  isUnread?: boolean
}

export type TabsProps<Value extends string> = {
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

export const tabBars = {
  line: 'gap-5 border-b',
  segmented: 'rounded-md bg-muted p-0.5',
}
export const tabLooks = {
  line: 'h-10 border-b-2 border-transparent text-muted-foreground hover:text-foreground aria-selected:border-primary aria-selected:text-foreground',
  segmented:
    'h-7 flex-1 justify-center rounded-sm px-2 text-muted-foreground hover:text-foreground aria-selected:bg-raised aria-selected:text-foreground aria-selected:shadow-sm',
}

/** What all tabs share. */
export const tabLook = 'ring-inset-focus flex shrink-0 items-center gap-1.5 text-sm font-medium whitespace-nowrap'

export const TabWords = ({ tab }: { tab: Tab<string> }) => (
  <>
    {tab.icon && <tab.icon size={16} aria-hidden />}
    {tab.mark}
    {tab.label}
    {tab.count !== undefined && <CountBadge count={tab.count} isUnread={tab.isUnread} />}
  </>
)

/** Arrow keys step through the tabs, as they are read. */
export function moveByKeys(event: KeyboardEvent<HTMLDivElement>) {
  const all = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')]
  const at = all.findIndex((tab) => tab === event.target)
  if (at === -1) return
  const forward = getComputedStyle(event.currentTarget).direction === 'rtl' ? 'ArrowLeft' : 'ArrowRight'
  const steps: Record<string, number> = { Home: 0, End: all.length - 1, ArrowLeft: at - 1, ArrowRight: at - 1 }
  if (!(event.key in steps)) return
  steps[forward] = at + 1
  event.preventDefault()
  const next = all.at((steps[event.key] ?? 0) % all.length)
  next?.focus()
  // A menu of further tabs opens by its own keys.
  if (!next?.ariaHasPopup) next?.click()
}
