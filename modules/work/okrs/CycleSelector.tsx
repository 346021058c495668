import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'

type Props = {
  cycles: { id: string; name: string; is_current: boolean }[]
  selectedCycleId: string | undefined
  onSelect: (id: string) => void
}

/** Chooses a quarter. */
export function CycleSelector({ cycles, selectedCycleId, onSelect }: Props) {
  const { t } = useTranslation('common')
  if (cycles.length === 0) return null
  const label = t('i18n.selectQuarter', 'Select quarter')
  return (
    <div className="w-[180px]">
      <Select
        hideLabel
        label={label}
        placeholder={label}
        options={cycles.map(({ id, name, is_current }) => ({
          value: id,
          label: is_current ? `${name} ${t('cycleSelector.current', '(current)')}` : name,
        }))}
        value={selectedCycleId}
        onChange={onSelect}
      />
    </div>
  )
}
