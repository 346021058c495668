import { Ellipsis, X, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from './Button'
import { DropdownMenu } from './DropdownMenu'
import { IconButton } from './IconButton'
import { useMatchMedia } from './useMatchMedia'

export type SelectionAction = {
  label: string
  icon: LucideIcon
  onSelect: () => void
  loading?: boolean
  danger?: boolean
}

type Props = {
  count: number
  /** The first four stand in the bar, others behind its "…". */
  actions: SelectionAction[]
  onClear: () => void
  /** The list has little room, as beside what is open: only the signs of the actions are shown. */
  isNarrow?: boolean
}

const most = 4

/** What can be done with the chosen rows, floating over the foot of the list. */
export function SelectionBar({ count, actions, onClear, isNarrow = false }: Props) {
  const { t } = useTranslation('common')
  const isWide = useMatchMedia('(min-width: 48rem)')
  const hasWords = isWide && !isNarrow
  const others = actions.slice(most)
  return (
    // On phones the page scrolls as a whole, and the foot of the list may be far away.
    <div
      // News stands above it.
      data-save-bar={isWide ? 'tall' : ''}
      className="pointer-events-none absolute inset-x-0 bottom-16 z-sticky flex justify-center px-4 max-md:fixed max-md:bottom-[calc(.5rem+var(--shell-tabbar-h,0px))] md:short:sticky md:short:bottom-2"
    >
      <div
        role="toolbar"
        aria-label={t('selection', 'Selection')}
        className="on-ink pointer-events-auto flex max-w-full animate-pop items-center gap-1 overflow-x-auto rounded-lg p-1.5 shadow-lg [scrollbar-width:none]"
      >
        <output className="tnum px-2.5 text-sm font-medium whitespace-nowrap">
          {t('selected', '{{count}} selected', { count })}
        </output>
        <span className="h-5 w-px shrink-0 bg-border" />
        {actions.slice(0, most).map(({ label, icon, onSelect, loading = false }) => (
          <span key={label} className="[&>button]:text-foreground">
            {hasWords ? (
              <Button variant="ghost" icon={icon} loading={loading} onClick={onSelect}>
                {label}
              </Button>
            ) : (
              <IconButton icon={icon} label={label} loading={loading} onClick={onSelect} />
            )}
          </span>
        ))}
        {others.length > 0 && (
          <DropdownMenu
            side="top"
            align="end"
            trigger={<IconButton icon={Ellipsis} label={t('more', 'More')} />}
            entries={others}
          />
        )}
        <span className="h-5 w-px shrink-0 bg-border" />
        <IconButton icon={X} label={t('clearSelection', 'Clear selection')} onClick={onClear} />
      </div>
    </div>
  )
}
