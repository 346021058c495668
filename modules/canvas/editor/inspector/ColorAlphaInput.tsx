import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'

type Props = {
  label: string
  /** With six digits; nothing where several differ. */
  color: string | undefined
  /** In percent; nothing where several differ. */
  opacity: number | undefined
  onColor: (color: string) => void
  onOpacity: (percent: number) => void
  onCommit?: () => void
  swatches?: Option[]
  disabled?: boolean
}

/** A colour, and beside it how much of what lies below is covered. */
export function ColorAlphaInput(props: Props) {
  const { label, color, opacity, onColor, onOpacity, onCommit, swatches, disabled } = props
  const { t } = useTranslation('common')
  const mixed = t('link.mixed', 'Mixed')
  return (
    <div className="flex gap-2">
      <div className="min-w-0 flex-1">
        <ColorPicker
          hideLabel
          size="sm"
          label={label}
          disabled={disabled}
          value={color ?? '#000000'}
          placeholder={color === undefined ? mixed : undefined}
          swatches={swatches}
          onChange={onColor}
          onCommit={onCommit}
        />
      </div>
      <div className="w-16 shrink-0">
        <NumberField
          hideLabel
          inset
          label={t('opacityOf', 'Opacity: {{name}}', { name: label })}
          unit="%"
          min={0}
          max={100}
          decimals={0}
          disabled={disabled}
          value={opacity ?? null}
          placeholder={opacity === undefined ? mixed : undefined}
          onChange={(percent) => percent !== null && onOpacity(percent)}
          onCommit={onCommit}
        />
      </div>
    </div>
  )
}
