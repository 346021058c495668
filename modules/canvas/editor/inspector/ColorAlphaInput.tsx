import { useTranslation } from 'react-i18next'
import { splitRgbaColor } from '~/modules/create/services/paint/colors'
import { readColor } from '~/packages/core/brand/readColor'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'

type Props = {
  label: string
  /** A colour of CSS, of which nothing is known where several differ. */
  value: string | undefined
  placeholder?: string
  onChange: (color: string) => void
  onCommit?: () => void
  swatches?: Option[]
  disabled?: boolean
}

const alpha = (percent: number) =>
  percent >= 100
    ? ''
    : Math.round(percent * 2.55)
        .toString(16)
        .padStart(2, '0')

/** The colour with six digits, and its opacity in percent. */
export function readAlphaColor(value = ''): { hex: string; opacity: number } {
  if (value.startsWith('rgba(')) return splitRgbaColor(value)
  const color = readColor(value) ?? '#000000'
  return { hex: color.slice(0, 7), opacity: Math.round(Number.parseInt(color.slice(7) || 'ff', 16) / 2.55) }
}

/** A colour, and beside it how much of what lies below is seen through it. */
export function ColorAlphaInput({ label, value, placeholder, onChange, onCommit, swatches, disabled }: Props) {
  const { t } = useTranslation('common')
  const { hex, opacity } = readAlphaColor(value)
  return (
    <div className="flex gap-2">
      <div className="min-w-0 flex-1">
        <ColorPicker
          hideLabel
          size="sm"
          label={label}
          disabled={disabled}
          value={hex}
          placeholder={placeholder}
          swatches={swatches}
          onChange={(next) => onChange(next.slice(0, 7) + alpha(opacity))}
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
          value={placeholder ? null : opacity}
          onChange={(percent) => percent !== null && onChange(hex + alpha(percent))}
          onCommit={onCommit}
        />
      </div>
    </div>
  )
}
