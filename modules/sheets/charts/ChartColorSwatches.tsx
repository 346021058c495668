/*
 * Offers round buttons for the first seven palette colours, an optional button that clears the
 * colour, and a picker for other ones. It holds no colour itself: `value` comes from the parent,
 * and a pressed button goes straight to `onChange`, while the picker reports to `onLive` on the
 * way and to `onChange` when it commits.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import type { Option } from '~/shared/ui/options'
import { chartPalette } from './renderChartSvg'

type Props = {
  value: string | undefined
  /**
   * The button that `allowNone` adds passes `undefined`.
   */
  onChange: (color: string | undefined) => void
  /** While somebody still looks for one. */
  onLive?: (color: string) => void
  allowNone?: boolean
  swatches?: Option[]
}

const swatch =
  'size-6 rounded-full aria-pressed:ring-2 aria-pressed:ring-primary aria-pressed:ring-offset-2 aria-pressed:ring-offset-card'

/** The colours of charts, and any other. */
export function ChartColorSwatches({ value, onChange, onLive = onChange, allowNone, swatches }: Props) {
  const { t } = useTranslation('sheets')
  return (
    <div className="flex flex-wrap items-center gap-3">
      {allowNone && (
        <button
          type="button"
          aria-pressed={!value}
          onClick={() => onChange(undefined)}
          className={classes(swatch, 'w-auto border px-2 text-xs')}
        >
          {t('chartEditor.none', 'None')}
        </button>
      )}
      {chartPalette.slice(0, 7).map((color) => (
        <button
          key={color}
          type="button"
          title={color}
          aria-label={color}
          aria-pressed={value?.toLowerCase() === color.toLowerCase()}
          onClick={() => onChange(color)}
          style={{ background: color }}
          className={swatch}
        />
      ))}
      <ColorPicker
        hideLabel
        onlySwatch
        label={t('chartEditor.custom', 'Custom color')}
        value={value ?? '#22c55e'}
        swatches={swatches}
        onChange={onLive}
        onCommit={onChange}
      />
    </div>
  )
}
