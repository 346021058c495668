import { MoveHorizontal, MoveVertical, Ruler, Shrink } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SizeMode } from '~/shared/drawing/vectors/layout/autoLayout'
import type { Option } from '~/shared/ui/options'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'

type Props = {
  axis: 'x' | 'y'
  value: SizeMode | undefined
  onChange: (mode: SizeMode) => void
  /** Only what lies in a layout has room to fill. */
  canFill?: boolean
  /** Only a frame with a layout has something to hug. */
  canHug?: boolean
  disabled?: boolean
}

/** Whether an element keeps a side, hugs what lies in it there, or fills the room that is left. */
export function SizeModeRow({ axis, value = 'FIXED', onChange, canFill, canHug, disabled }: Props) {
  const { t } = useTranslation('editor')
  const label = axis === 'x' ? t('layout.width', 'Width') : t('layout.height', 'Height')
  const options: Option<SizeMode>[] = [
    { value: 'FIXED', label: t('layout.sizeFix', 'Fix'), icon: Ruler },
    { value: 'HUG', label: t('layout.sizeHug', 'Hug'), icon: Shrink },
    { value: 'FILL', label: t('layout.sizeFill', 'Fill'), icon: axis === 'x' ? MoveHorizontal : MoveVertical },
  ]
  return (
    <div className="flex items-center justify-between gap-2 text-sm">
      <span aria-hidden="true">{label}</span>
      <SegmentedRadioGroup
        hideLabel
        size="sm"
        label={label}
        disabled={disabled}
        value={value}
        onChange={onChange}
        options={options.filter(({ value: mode }) => (mode === 'HUG' ? canHug : mode === 'FILL' ? canFill : true))}
      />
    </div>
  )
}
