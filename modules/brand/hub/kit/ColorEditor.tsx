/*
 * Edits one colour of a brand kit, either a plain one with its print values or a gradient with its
 * stops. The colour belongs to the parent: each change sends a whole new BrandColor through
 * onChange, and nothing is stored here. The only state is which stop of a gradient is selected.
 * Changes to stops go through withStops, which keeps `hex` in step with them.
 */
import { Plus, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BrandColor, GradientStop } from '~/packages/core/brand/brandKitEdits'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { ColorPanel } from '~/shared/ui/ColorPanel'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Slider } from '~/shared/ui/Slider'
import { TextField } from '~/shared/ui/TextField'
import { CmykField } from './CmykField'
import { GradientAngleSlider } from './GradientAngleSlider'

type Props = { color: BrandColor; onChange: (color: BrandColor) => void; onRemove: () => void }

/** Changes a colour of a kit beside its place. */
export function ColorEditor({ color, onChange, onRemove }: Props) {
  const { t } = useTranslation('brand')
  return (
    <div className="mx-auto grid w-60 gap-3">
      <TextField
        size="sm"
        label={t('name', 'Name')}
        maxLength={200}
        value={color.name}
        onChange={(name) => onChange({ ...color, name })}
      />
      {color.type === 'gradient' ? (
        <GradientEditor color={color} onChange={onChange} />
      ) : (
        <>
          <ColorPanel value={color.hex.toLowerCase()} onChange={(hex) => onChange({ ...color, hex })} />
          <CmykField value={color.cmyk} onChange={(cmyk) => onChange({ ...color, cmyk })} />
        </>
      )}
      <TextField
        size="sm"
        label={t('kit.usedFor', 'Used for')}
        maxLength={200}
        value={color.usage ?? ''}
        onChange={(usage) => onChange({ ...color, usage })}
      />
      <Button size="sm" variant="ghost" icon={Trash2} onClick={onRemove}>
        {t('kit.removeColor', 'Remove from the kit')}
      </Button>
    </div>
  )
}

/**
 * A gradient's `hex` is the colour of its first stop in the array, whatever the positions say.
 * With the stops #FF0000 and #0000FF, removing the first makes it #0000FF; without stops the
 * former `hex` stays.
 */
const withStops = (color: BrandColor, stops: GradientStop[]): BrandColor => ({
  ...color,
  stops,
  hex: stops[0]?.color ?? color.hex,
})

function GradientEditor({ color, onChange }: Omit<Props, 'onRemove'>) {
  const { t } = useTranslation('brand')
  // Index of the selected stop, not its position in percent.
  const [at, setAt] = useState(0)
  // These defaults only fill the controls; they aren't written into the colour until something is
  // changed. The angle stays in the colour while the gradient is radial, so going back to linear
  // brings it back.
  const { stops = [], gradientType = 'linear', angle = 90 } = color
  // The index can point past the end when the parent passes fewer stops; the first one is selected
  // then. Without stops this is undefined, and the controls for a single stop are hidden.
  const stop = stops[at] ?? stops[0]
  // Finds the stop by identity and not by its values, so a second stop with the same colour and
  // position is left alone. The order stays as it is, even when a position changes, so `at` goes
  // on pointing to the same stop.
  const change = (part: Partial<GradientStop>) =>
    onChange(
      withStops(
        color,
        stops.map((one) => (one === stop ? { ...one, ...part } : one)),
      ),
    )
  const add = () => {
    // The new stop copies the selected colour and goes to the end of the array, though its
    // position is 50. In a gradient with stops the first one stays first, and so `hex` stays too.
    onChange(withStops(color, [...stops, { color: stop?.color ?? color.hex, position: 50, opacity: 100 }]))
    // `stops` is still the array from before the addition, so its length is the index of the new
    // stop: with two stops, the third gets index 2.
    setAt(stops.length)
  }
  return (
    <>
      <SegmentedRadioGroup
        hideLabel
        label={t('kit.gradientType', 'Kind of gradient')}
        value={gradientType}
        onChange={(next) => onChange({ ...color, gradientType: next })}
        options={[
          { value: 'linear', label: t('kit.linear', 'Linear') },
          { value: 'radial', label: t('kit.radial', 'Radial') },
        ]}
      />
      {gradientType === 'linear' && (
        <GradientAngleSlider value={angle} onCommit={(next) => onChange({ ...color, angle: next })} />
      )}
      <fieldset aria-label={t('kit.stops', 'Colors of the gradient')} className="flex flex-wrap gap-1.5">
        {stops.map((one, index) => (
          <button
            // oxlint-disable-next-line react/no-array-index-key -- two may be alike
            key={index}
            type="button"
            aria-label={`${one.color.toUpperCase()}, ${one.position}%`}
            aria-pressed={one === stop}
            onClick={() => setAt(index)}
            style={{ background: one.color }}
            className={classes(
              'touch-target relative size-7 rounded-md ring-1 ring-foreground/15',
              one === stop && 'ring-2 ring-primary ring-offset-2 ring-offset-popover',
            )}
          />
        ))}
        <IconButton size="sm" icon={Plus} label={t('kit.addStop', 'Add a color to the gradient')} onClick={add} />
        {stops.length > 2 && (
          <IconButton
            size="sm"
            icon={X}
            label={t('kit.removeStop', 'Remove this color from the gradient')}
            onClick={() => {
              // The button shows only with more than two stops, so at least two are left after
              // this.
              onChange(
                withStops(
                  color,
                  stops.filter((one) => one !== stop),
                ),
              )
              // The former index would now mean the next stop, or none if the last was removed, so
              // the selection goes back to the first.
              setAt(0)
            }}
          />
        )}
      </fieldset>
      {stop && (
        <>
          <ColorPanel value={stop.color.toLowerCase()} onChange={(next) => change({ color: next })} />
          <Slider
            size="sm"
            label={t('kit.position', 'Position')}
            unit="%"
            value={stop.position}
            onChange={(position) => change({ position })}
          />
          <Slider
            size="sm"
            label={t('common:opacity', 'Opacity')}
            unit="%"
            value={stop.opacity ?? 100}
            onChange={(opacity) => change({ opacity })}
          />
        </>
      )}
    </>
  )
}
