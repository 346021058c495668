/*
 * Shows the settings for the order and the totals of a pivot result and holds no state itself.
 * Each control reads its value from the configuration and reports only the setting it changes,
 * which the caller merges and passes back in.
 */
import { SideRow } from '~/modules/sheets/side/SideRow'
import { SideSection } from '~/modules/sheets/side/SideSection'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import type { PivotConfig } from './pivotConfig'

/**
 * An undefined sort in the changes means that sorting is to be dropped, so it must not be mistaken
 * for a setting left alone.
 */
type Props = {
  config: PivotConfig
  /** By which the result can be sorted. */
  columns: { value: string; label: string }[]
  onChange: (changes: Partial<PivotConfig>) => void
}

/** The order of the result, and its sums. */
export function PivotResultFields({ config, columns, onChange }: Props) {
  const { t } = useTranslation('sheets')
  // Without a sort the rows stay in the order of their names, and the switch for the direction is
  // hidden. The first column chosen starts with the largest; choosing another one keeps the
  // direction.
  const { sort } = config
  return (
    <SideSection title={t('pivot.result', 'Result')}>
      <SideRow label={t('pivot.sortedBy', 'Sorted by')}>
        <Select
          hideLabel
          inset
          size="sm"
          label={t('pivot.sortedBy', 'Sorted by')}
          value={sort?.field ?? ''}
          onChange={(field) => onChange({ sort: field ? { field, direction: sort?.direction ?? 'desc' } : undefined })}
          options={[{ value: '', label: t('pivot.byName', 'Name') }, ...columns]}
        />
      </SideRow>
      {sort && (
        <Switch
          label={t('pivot.largestFirst', 'Largest first')}
          value={sort.direction === 'desc'}
          onChange={(isOn) => onChange({ sort: { ...sort, direction: isOn ? 'desc' : 'asc' } })}
        />
      )}
      <Switch
        label={t('pivot.subtotals', 'Subtotals')}
        value={config.showSubtotals === true}
        onChange={(showSubtotals) => onChange({ showSubtotals })}
      />
      <Switch
        label={t('pivot.grandTotal', 'Grand Total')}
        value={config.showColumnTotals === true}
        onChange={(showColumnTotals) => onChange({ showColumnTotals })}
      />
    </SideSection>
  )
}
