import { ChevronDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from './classes'
import { DropdownMenu } from './DropdownMenu'
import { moveByKeys, tabBars, tabLook, tabLooks, TabWords, type TabsProps } from './tabParts'
import { useTabOverflow } from './useTabOverflow'

/** Those that fit, and a menu with the others, which takes the name of the chosen one. */
export function OverflowTabs<Value extends string>({
  tabs,
  value,
  onChange,
  label,
  variant = 'line',
  isPageWide,
}: TabsProps<Value>) {
  const { t } = useTranslation('common')
  const { containerRef, measureRef, visibleCount } = useTabOverflow(tabs.length)
  const others = tabs.slice(visibleCount)
  const chosen = others.find((tab) => tab.value === value)
  const isChosenSeen = tabs.slice(0, visibleCount).some((tab) => tab.value === value)
  const more = (
    <>
      {chosen?.label ?? t('more', 'More')}
      <ChevronDown size={14} aria-hidden />
    </>
  )
  return (
    <div className="relative min-w-0 shrink-0">
      <div
        ref={containerRef}
        role="tablist"
        tabIndex={-1}
        aria-label={label}
        onKeyDown={moveByKeys}
        className={classes(
          'flex overflow-hidden',
          tabBars[variant],
          isPageWide && 'px-(--part-margin,1rem) md:px-(--part-margin,1.5rem)',
        )}
      >
        {tabs.slice(0, visibleCount).map((tab, index) => (
          <button
            key={tab.value}
            type="button"
            role="tab"
            aria-selected={tab.value === value}
            tabIndex={tab.value === value || (!isChosenSeen && index === 0) ? 0 : -1}
            onClick={() => onChange(tab.value)}
            className={classes(tabLook, tabLooks[variant])}
          >
            <TabWords tab={tab} />
          </button>
        ))}
        {others.length > 0 && (
          <DropdownMenu
            align="end"
            trigger={
              <button
                type="button"
                role="tab"
                aria-selected={Boolean(chosen)}
                className={classes(tabLook, tabLooks[variant])}
              >
                {more}
              </button>
            }
            entries={others.map((tab) => ({
              label: tab.label,
              icon: tab.icon,
              checked: tab.value === value,
              onSelect: () => onChange(tab.value),
            }))}
          />
        )}
      </div>
      <div ref={measureRef} aria-hidden className="invisible absolute top-0 flex h-0 w-max overflow-hidden">
        {tabs.map((tab) => (
          <span key={tab.value} data-tab-measure className={classes(tabLook, tabLooks[variant])}>
            <TabWords tab={tab} />
          </span>
        ))}
        <span data-more-measure className={classes(tabLook, tabLooks[variant])}>
          {more}
        </span>
      </div>
    </div>
  )
}
