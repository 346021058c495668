import { useEffect, useRef } from 'react'
import { classes } from './classes'
import { moveByKeys, tabBars, tabLook, tabLooks, TabWords, type TabsProps } from './tabParts'
import { TabsScrollFade } from './TabsScrollFade'

/** The bar of `Tabs` where it never has a menu, for pages that have to stay small. */
export function ScrollingTabs<Value extends string>({
  tabs,
  value,
  onChange,
  label,
  variant = 'line',
  isPageWide,
}: TabsProps<Value>) {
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

  return (
    <TabsScrollFade fadeColor={variant === 'line' ? 'var(--ground, hsl(var(--background)))' : undefined}>
      <div
        ref={bar}
        role="tablist"
        tabIndex={-1}
        aria-label={label}
        onKeyDown={moveByKeys}
        className={classes(
          'flex overflow-x-auto [scrollbar-width:none]',
          tabBars[variant],
          isPageWide && 'px-(--part-margin,1rem) md:px-(--part-margin,1.5rem)',
        )}
      >
        {tabs.map((tab) => (
          <button
            key={tab.value}
            type="button"
            role="tab"
            aria-selected={tab.value === value}
            tabIndex={tab.value === value ? 0 : -1}
            onClick={() => onChange(tab.value)}
            className={classes(tabLook, tabLooks[variant])}
          >
            <TabWords tab={tab} />
          </button>
        ))}
      </div>
    </TabsScrollFade>
  )
}
