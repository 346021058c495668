import { useState } from 'react'
import { digitsOf, measurementUnits } from '~/packages/core/documents/measurementUnit'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { inUnit, type PageSize } from './pageSize'

type Props = {
  /** As it was typed or chosen. */
  size: PageSize
  onChange: (size: PageSize) => void
  unit: PageSize['unit']
  onUnit: (unit: PageSize['unit']) => void
  /** Answers what is wrong with it. Absent where nothing can be kept. */
  onSave?: (size: PageSize, name: string) => string | undefined
  isSaving: boolean
}

/** A size of one's own, in any unit. Another unit shows the same page; what was typed stays as it is. */
export function SizeFields({ size, onChange, unit, onUnit, onSave, isSaving }: Props) {
  const { t } = useTranslation('projects')
  const [name, setName] = useState('')
  const [problem, setProblem] = useState<string>()
  const shown = inUnit(size, unit)
  const field = (side: 'width' | 'height', label: string) => (
    <NumberField
      label={label}
      value={shown[side] || null}
      min={0}
      decimals={digitsOf[unit] + (unit === 'px' ? 0 : 1)}
      onChange={(value) => {
        setProblem(undefined)
        onChange({ ...shown, [side]: value ?? 0 })
      }}
    />
  )
  return (
    <div className="grid gap-3">
      <div className="grid grid-cols-2 gap-3 sm:grid-cols-[1fr_1fr_auto]">
        {field('width', t('sizes.width', 'Width'))}
        {field('height', t('sizes.height', 'Height'))}
        <div className="max-sm:col-span-2">
          <SegmentedRadioGroup
            label={t('sizes.unit', 'Unit')}
            value={unit}
            onChange={onUnit}
            options={measurementUnits.map((value) => ({ value, label: value }))}
          />
        </div>
      </div>
      {onSave && (
        <div className="flex items-end gap-3">
          <div className="min-w-0 flex-1">
            <TextField
              label={t('sizes.name', 'Name, to keep this size')}
              value={name}
              maxLength={120}
              onChange={setName}
              problem={problem}
            />
          </div>
          <Button
            loading={isSaving}
            onClick={() => {
              const wrong = onSave(shown, name)
              setProblem(wrong)
              if (!wrong) setName('')
            }}
          >
            {t('sizes.save', 'Save size')}
          </Button>
        </div>
      )}
    </div>
  )
}
