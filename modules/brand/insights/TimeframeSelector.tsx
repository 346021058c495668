import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import type { Timeframe } from './insights'

type Props = { value: Timeframe; onChange: (value: Timeframe) => void }

export function TimeframeSelector({ value, onChange }: Props) {
  const { t } = useTranslation('insights')
  return (
    <SegmentedRadioGroup
      label={t('time', 'Time')}
      hideLabel
      value={value}
      onChange={onChange}
      options={[
        { value: '7d', label: t('analytics.timeframeSelector.sevenDays', '7 days') },
        { value: '30d', label: t('analytics.timeframeSelector.thirtyDays', '30 days') },
        { value: '90d', label: t('analytics.timeframeSelector.ninetyDays', '90 days') },
      ]}
    />
  )
}

/** Sets each figure against the same number of days before. */
export function CompareToggle({ value, onChange }: { value: boolean; onChange: (value: boolean) => void }) {
  const { t } = useTranslation('insights')
  return <Switch label={t('analytics.compareToggle.compare', 'Compare')} value={value} onChange={onChange} />
}
