/*
 * Draws the settings of the photo tools as controls that keep no state of their own. Values come
 * in through props, and each change goes out through set or setBrush as an object with just the
 * changed field. The parent has to merge that into what it holds and render again, or the control
 * keeps showing the old value. Flags from the parent decide which controls a tool gets; hiding one
 * does not reset its value.
 */
import { SlidersHorizontal } from 'lucide-react'
import { brushEffects } from '~/modules/photos/compositor/brushEffects'
import type { BrushRecord } from '~/modules/photos/brushes/brushRecord'
import { liquifyModes, type LiquifyMode } from '~/modules/photos/retouching/liquify'
import type { SelectionMode } from '~/modules/photos/selections/photoSelection'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import type { ToolOptions } from './toolOptions'

type SliderProps = {
  label: string
  value: number
  minimum: number
  maximum: number
  step?: number
  unit?: string
  onChange: (value: number) => void
}

/**
 * Rounds what is shown, not what is kept: a size of 12.6 reads 13 but stays 12.6 until the slider
 * reports a change. The onChange value passes through unrounded, and fractional steps would not
 * show.
 */
export const ToolOptionSlider = ({ minimum, maximum, value, ...rest }: SliderProps) => (
  <Slider size="sm" min={minimum} max={maximum} value={Math.round(value)} {...rest} />
)

/**
 * Because setBrush takes a partial record, a slider need not know the brush's other fields, and
 * its caller must not treat the argument as a whole brush.
 */
type BrushProps = {
  brush: BrushRecord
  setBrush: (next: Partial<BrushRecord>) => void
  /** Tools that work the same everywhere have no edge to set. */
  isPlain?: boolean
  /** Where other things have a size, too. */
  isNamed?: boolean
}

/**
 * A plain tool loses both opacity and hardness, though the brush still carries them. Size starts
 * at 1, since at 0 toolCursor would give up the hidden pointer for a crosshair.
 */
export function BrushToolOptions({ brush, setBrush, isPlain = false, isNamed = false }: BrushProps) {
  const { t } = useTranslation('common')
  return (
    <>
      <ToolOptionSlider
        label={isNamed ? t('toolOptions.brushSize', 'Brush size') : t('toolOptions.size', 'Size')}
        value={brush.size}
        minimum={1}
        maximum={500}
        onChange={(size) => setBrush({ size })}
      />
      {!isPlain && (
        <>
          <ToolOptionSlider
            label={t('toolOptions.opacity', 'Opacity')}
            value={brush.opacity}
            minimum={0}
            maximum={100}
            unit="%"
            onChange={(opacity) => setBrush({ opacity })}
          />
          <ToolOptionSlider
            label={t('toolOptions.hardness', 'Hardness')}
            value={brush.hardness}
            minimum={0}
            maximum={100}
            unit="%"
            onChange={(hardness) => setBrush({ hardness })}
          />
        </>
      )}
    </>
  )
}

/**
 * As with setBrush, set receives only what changed; replacing the options with it would lose the
 * rest.
 */
type Props = { options: ToolOptions; set: (next: Partial<ToolOptions>) => void }

/**
 * The caller says whether feathering applies. Without it the slider is gone, but options.feather
 * keeps its last value.
 */
export function SelectionToolOptions({ options, set, hasFeather }: Props & { hasFeather: boolean }) {
  const { t } = useTranslation('common')
  // Built inside the component because the labels need t. The type rejects a value that is no
  // SelectionMode, but it does not notice a mode missing from this list.
  const modes: { value: SelectionMode; label: string }[] = [
    { value: 'new', label: t('toolOptions.new', 'New') },
    { value: 'add', label: t('toolOptions.add', 'Add') },
    { value: 'subtract', label: t('toolOptions.subtract', 'Subtract') },
  ]
  return (
    <>
      <SegmentedRadioGroup
        size="sm"
        label={t('toolOptions.mode', 'Mode')}
        value={options.selectionMode}
        onChange={(selectionMode) => set({ selectionMode })}
        options={modes}
      />
      {hasFeather && (
        <ToolOptionSlider
          label={t('toolOptions.feather', 'Feather')}
          value={options.feather}
          minimum={0}
          maximum={100}
          unit="px"
          onChange={(feather) => set({ feather })}
        />
      )}
    </>
  )
}

/**
 * Tolerance uses the 0 to 255 range given in ToolOptions rather than percent, so it has no unit.
 */
export function MagicWandToolOptions({ options, set }: Props) {
  const { t } = useTranslation('common')
  return (
    <>
      <ToolOptionSlider
        label={t('toolOptions.tolerance', 'Tolerance')}
        value={options.tolerance}
        minimum={0}
        maximum={255}
        onChange={(tolerance) => set({ tolerance })}
      />
      <Switch
        label={t('toolOptions.contiguous', 'Contiguous')}
        value={options.isContiguous}
        onChange={(isContiguous) => set({ isContiguous })}
      />
    </>
  )
}

/**
 * The two switches are independent: turning on matching leaves isAligned as it was.
 */
export function CloneStampToolOptions({ options, set }: Props) {
  const { t } = useTranslation('common')
  return (
    <>
      <Switch
        label={t('toolOptions.aligned', 'Aligned')}
        value={options.isAligned}
        onChange={(isAligned) => set({ isAligned })}
      />
      <Switch
        label={t('photos:clone.match', 'Find the best match')}
        value={options.isMatching}
        onChange={(isMatching) => set({ isMatching })}
      />
    </>
  )
}

/**
 * The Record type demands a name for every effect, so adding one to BrushEffect fails to compile
 * until it is named here. Key and English text are kept apart, as t exists only while rendering.
 */
const effectNames: Record<ToolOptions['effect'], Text> = {
  blur: text('common:toolOptions.effectsBrushType.blur', 'Blur'),
  brighten: text('common:toolOptions.effectsBrushType.brighten', 'Brighten'),
  darken: text('common:toolOptions.effectsBrushType.darken', 'Darken'),
  saturate: text('common:toolOptions.effectsBrushType.saturate', 'Saturate'),
  desaturate: text('common:toolOptions.effectsBrushType.desaturate', 'Desaturate'),
  contrast: text('common:toolOptions.effectsBrushType.contrast', 'Contrast'),
  sharpen: text('common:toolOptions.effectsBrushType.sharpen', 'Sharpen'),
  noise: text('common:toolOptions.effectsBrushType.noise', 'Noise'),
  distort: text('common:toolOptions.effectsBrushType.distort', 'Distort'),
  halftone: text('common:toolOptions.effectsBrushType.halftone', 'Halftone'),
  liquify: text('common:toolOptions.effectsBrushType.liquify', 'Liquify'),
}

/**
 * Complete by type in the same way: a new LiquifyMode needs its entry here.
 */
const liquifyNames: Record<LiquifyMode, Text> = {
  forward: text('photos:liquify.forward', 'Push'),
  twirl: text('photos:liquify.twirl', 'Twirl'),
  pinch: text('photos:liquify.pinch', 'Pinch'),
  bloat: text('photos:liquify.bloat', 'Bloat'),
}

/**
 * Without hasTypes only the strength is left. The liquify modes test hasTypes as well, because
 * options.effect may still be liquify from another tool that shares these options. With types
 * shown, pressing Liquify sends that effect, and the modes appear once the parent passes it back.
 * Choosing another effect hides them but keeps liquifyMode for next time.
 */
export function EffectsBrushToolOptions({ options, set, hasTypes }: Props & { hasTypes: boolean }) {
  const { t } = useTranslation('common')
  return (
    <>
      {hasTypes && (
        <fieldset className="grid grid-cols-2 gap-1">
          <legend className="pb-1 text-sm text-muted-foreground">{t('toolOptions.type', 'Type')}</legend>
          {([...brushEffects, 'liquify'] as const).map((effect) => (
            <Button
              key={effect}
              size="sm"
              variant={options.effect === effect ? 'primary' : 'secondary'}
              aria-pressed={options.effect === effect}
              onClick={() => set({ effect })}
            >
              {t(effectNames[effect].key, effectNames[effect].english)}
            </Button>
          ))}
        </fieldset>
      )}
      {hasTypes && options.effect === 'liquify' && (
        <SegmentedRadioGroup
          size="sm"
          label={t('photos:liquify.mode', 'How pixels move')}
          hideLabel
          value={options.liquifyMode}
          onChange={(liquifyMode) => set({ liquifyMode })}
          options={liquifyModes.map((mode) => ({
            value: mode,
            label: t(liquifyNames[mode].key, liquifyNames[mode].english),
          }))}
        />
      )}
      <ToolOptionSlider
        label={t('toolOptions.strength', 'Strength')}
        value={options.strength}
        minimum={1}
        maximum={100}
        unit="%"
        onChange={(strength) => set({ strength })}
      />
    </>
  )
}

export function NoToolOptions({ tool }: { tool: string }) {
  const { t } = useTranslation('common')
  // Derived from the id: clone-stamp becomes clone stamp, then Clone Stamp. It does not go through
  // t, so it stays the same in every language, and ai-fix reads Ai Fix.
  const name = tool.replaceAll('-', ' ').replace(/\b\w/g, (letter) => letter.toUpperCase())
  return (
    <div className="grid justify-items-center gap-2 py-4 text-center text-sm text-muted-foreground">
      <SlidersHorizontal size={20} aria-hidden />
      <p>
        {t('toolOptions.noOptionsAvailable', 'No options available for')}
        <br />
        {name}
      </p>
    </div>
  )
}
