/*
 * Two buttons side by side that switch between translating all texts and the selected ones, with
 * the number of texts on each. It holds no state: the parent passes the scope and both counts in,
 * and a press goes back through onScopeChange.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

export type TranslateScope = 'all' | 'selected'

type Props = {
  scope: TranslateScope
  onScopeChange: (scope: TranslateScope) => void
  allCount: number
  selectedCount: number
}

/** All texts, or only those of what is chosen, each with how many there are. */
export function TranslateScopeToggle({ scope, onScopeChange, allCount, selectedCount }: Props) {
  const { t } = useTranslation('common')
  // The const assertions keep the values within TranslateScope, so onScopeChange accepts them.
  // "Selected" is disabled at a count of 0, while "All" can be pressed even then.
  const segments = [
    { value: 'all' as const, label: t('panels.translate.all', 'All'), count: allCount },
    { value: 'selected' as const, label: t('panels.translate.selected', 'Selected'), count: selectedCount },
  ]
  return (
    <div className="grid grid-cols-2 gap-0.5 rounded-md bg-muted p-0.5">
      {segments.map(({ value, label, count }) => (
        <button
          key={value}
          type="button"
          aria-pressed={scope === value}
          disabled={value === 'selected' && count === 0}
          onClick={() => onScopeChange(value)}
          className={classes(
            'flex h-7 items-center justify-center gap-1.5 rounded-sm text-sm disabled:opacity-50',
            scope === value ? 'bg-card shadow-xs' : 'text-muted-foreground',
          )}
        >
          {label}
          <span className="tnum rounded-full bg-hover px-1.5 text-2xs">{count}</span>
        </button>
      ))}
    </div>
  )
}
