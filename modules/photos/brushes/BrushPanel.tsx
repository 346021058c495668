/*
 * Shows the settings of the brush and writes changes back to the observable that the photo editor
 * holds. BrushPanel reads the record and passes it down with `set`, which merges a partial record
 * into the current one; Tip, Texture and SecondBrush keep no state and send only the fields they
 * change. The merge goes one level deep, so whoever changes a nested object such as `texture`,
 * `dualBrush` or `controls` must spread the rest of it. The panel itself remembers only which
 * section is unfolded.
 */
import { Circle, Minus, Plus, Square } from 'lucide-react'
import { useState } from 'react'
import { section } from '~/modules/photos/inspector/section'
import { useBlendModeNames } from '~/modules/photos/layers/blendModeNames'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Checkbox } from '~/shared/ui/Checkbox'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { brushModes } from './blendColors'
import { type BrushRecord, brushPresets, type Controlled, controlSources } from './brushRecord'
import {
  BrushAngleDial,
  BrushPresetButton,
  BrushSectionRow,
  BrushSliderRow,
  BrushTextureSwatch,
  BrushTipPreview,
} from './brushControls'
import { brushTextures } from './brushTextures'

/**
 * Offered for size, opacity, flow and scatter; only the angle may also follow the direction.
 */
const withoutDirection = controlSources.filter((source) => source !== 'direction')

type PartProps = { brush: BrushRecord; set: (next: Partial<BrushRecord>) => void }

function Tip({ brush, set }: PartProps) {
  const { t } = useTranslation('photos')
  const { size, hardness, angle, roundness, shape, controls } = brush
  // The props that let a row choose what drives its value. follow('size') reads controls.size, and
  // its change handler replaces that entry and keeps the other ones.
  const follow = (part: Controlled) => ({
    control: controls[part],
    controls: part === 'angle' ? controlSources : withoutDirection,
    onControlChange: (source: BrushRecord['controls'][Controlled]) =>
      set({ controls: { ...controls, [part]: source } }),
  })
  // For rows that no source can drive, hence the empty `controls`. The end is 100 unless given:
  // roundness runs from 5 to 100, spacing from 1 to 200.
  const slider = (key: 'hardness' | 'roundness' | 'spacing', label: string, min: number, max = 100) => (
    <BrushSliderRow
      label={label}
      min={min}
      max={max}
      value={brush[key]}
      controls={[]}
      onChange={(value) => set({ [key]: value })}
    />
  )
  // The three rows at the end share their code but not their range: scatter goes from 0 to 500,
  // opacity and flow from 1 to 100.
  return (
    <>
      <div className="flex items-center gap-3">
        <BrushTipPreview {...{ size, hardness, angle, roundness, shape }} />
        <BrushAngleDial angle={angle} onChange={(next) => set({ angle: next })} />
        <SegmentedRadioGroup
          size="sm"
          label={t('brush.shape', 'Tip')}
          hideLabel
          isIconsOnly
          value={shape}
          onChange={(next) => set({ shape: next })}
          options={[
            { value: 'round', label: t('brush.round', 'Round'), icon: Circle },
            { value: 'square', label: t('brush.square', 'Square'), icon: Square },
            { value: 'cross', label: t('brush.cross', 'Cross'), icon: Plus },
            { value: 'line', label: t('brush.line', 'Line'), icon: Minus },
          ]}
        />
      </div>
      <BrushSliderRow
        label={t('common:toolOptions.size', 'Size')}
        suffix=""
        min={1}
        max={500}
        value={size}
        onChange={(next) => set({ size: next })}
        {...follow('size')}
      />
      {slider('hardness', t('common:toolOptions.hardness', 'Hardness'), 0)}
      {slider('roundness', t('brush.roundness', 'Roundness'), 5)}
      <BrushSliderRow
        label={t('effect.angle', 'Angle')}
        suffix="°"
        min={-180}
        max={180}
        value={angle}
        onChange={(next) => set({ angle: next })}
        {...follow('angle')}
      />
      {slider('spacing', t('brush.spacing', 'Spacing'), 1, 200)}
      {(['opacity', 'flow', 'scatter'] as const).map((part) => (
        <BrushSliderRow
          key={part}
          label={
            {
              opacity: t('common:toolOptions.opacity', 'Opacity'),
              flow: t('brush.flow', 'Flow'),
              scatter: t('brush.scatter', 'Scatter'),
            }[part]
          }
          min={part === 'scatter' ? 0 : 1}
          max={part === 'scatter' ? 500 : 100}
          value={brush[part]}
          onChange={(next) => set({ [part]: next })}
          {...follow(part)}
        />
      ))}
    </>
  )
}

/**
 * Can be open while the texture is off, so a click on a swatch also turns it on. While
 * `protectTexture` is set, the choice of a new place for each dab is locked but keeps its value.
 */
function Texture({ brush, set }: PartProps) {
  const { t } = useTranslation('photos')
  // The last two lie on the brush itself and are set directly; what is in `texture` has to be
  // spread.
  const { texture, textureDepth, protectTexture } = brush
  return (
    <div className="grid gap-2 ps-6 pb-1">
      <div className="flex flex-wrap gap-2">
        {brushTextures.map(({ name, label }) => (
          <BrushTextureSwatch
            key={name}
            name={name}
            label={t(label.key, label.english)}
            active={texture.pattern === name}
            onClick={() => set({ texture: { ...texture, pattern: name, enabled: true } })}
          />
        ))}
      </div>
      <BrushSliderRow
        label={t('brush.depth', 'Depth')}
        value={textureDepth}
        onChange={(next) => set({ textureDepth: next })}
      />
      <Checkbox
        label={t('brush.eachTip', 'New place for each dab')}
        value={texture.textureEachTip}
        disabled={protectTexture}
        onChange={(textureEachTip) => set({ texture: { ...texture, textureEachTip } })}
      />
      <Checkbox
        label={t('brush.protectTexture', 'The same part in each dab')}
        value={protectTexture}
        onChange={(next) => set({ protectTexture: next })}
      />
    </div>
  )
}

/**
 * Where a slider of the second brush starts if not at 1. The lookup uses ??, since || would turn
 * the 0 of hardness and scatter into 1.
 */
const least: Record<string, number | undefined> = { hardness: 0, scatter: 0, angle: -180 }

function SecondBrush({ brush, set }: PartProps) {
  const { t } = useTranslation('photos')
  const { dualBrush } = brush
  // Each change copies `dualBrush` with one key replaced, because `set` would otherwise drop its
  // other fields, `enabled` among them.
  const row = (
    key: 'size' | 'hardness' | 'angle' | 'roundness' | 'count' | 'scatter',
    label: string,
    max: number,
    suffix = '%',
  ) => (
    <BrushSliderRow
      label={label}
      min={least[key] ?? 1}
      max={max}
      suffix={suffix}
      value={dualBrush[key]}
      onChange={(value) => set({ dualBrush: { ...dualBrush, [key]: value } })}
    />
  )
  return (
    <div className="grid gap-2 ps-6 pb-1">
      {row('size', t('common:toolOptions.size', 'Size'), 500, '')}
      {row('hardness', t('common:toolOptions.hardness', 'Hardness'), 100)}
      {row('angle', t('effect.angle', 'Angle'), 180, '°')}
      {row('roundness', t('brush.roundness', 'Roundness'), 100)}
      {row('count', t('brush.count', 'Number'), 16, '')}
      {row('scatter', t('brush.scatter', 'Scatter'), 500)}
    </div>
  )
}

/** All that can be set of the brush, with a look at its tip. */
export function BrushPanel() {
  const { t } = useTranslation('photos')
  const { brush: kept } = usePhotoEditor()
  const brush = useObservable(kept)
  // A mode without an entry here is listed by its own identifier.
  const modeNames = useBlendModeNames()
  // One value for both sections, so opening one folds the other; undefined means both are folded.
  const [open, setOpen] = useState<'texture' | 'second'>()
  // Reads the current record at the moment of the call, not the `brush` of the last render, so two
  // changes in quick succession both stay.
  const set = (next: Partial<BrushRecord>) => kept.set({ ...kept.get(), ...next })
  const fold = (part: 'texture' | 'second') => setOpen(open === part ? undefined : part)
  const { texture, noise, wetEdges, dualBrush } = brush
  // A preset counts as active when each field it names equals that of the brush. They are compared
  // as JSON, since nested objects are copied on change and would fail ===; `id` and `label` are
  // split off first, so that they are neither compared nor written into the brush.
  return (
    <div className={section}>
      <div className="grid grid-cols-6 justify-items-center gap-2">
        {brushPresets.map(({ id, label, ...preset }) => (
          <BrushPresetButton
            key={id}
            preset={preset}
            label={t(label.key, label.english)}
            active={Object.entries(preset).every(
              ([key, value]) => JSON.stringify(brush[key as keyof BrushRecord]) === JSON.stringify(value),
            )}
            onClick={() => set(preset)}
          />
        ))}
      </div>
      <Tip brush={brush} set={set} />
      <Select
        label={t('step.blendMode', 'Blend mode')}
        inset
        size="sm"
        value={brush.blendMode}
        onChange={(blendMode) => set({ blendMode })}
        options={brushModes.map((mode) => ({ value: mode, label: modeNames[mode as keyof typeof modeNames] ?? mode }))}
      />
      <BrushSectionRow
        label={t('brush.texture', 'Texture')}
        checked={texture.enabled}
        onChange={(enabled) => {
          set({ texture: { ...texture, enabled } })
          // Switching on unfolds the section; switching off leaves it as it is, so the settings
          // stay in reach.
          if (enabled) setOpen('texture')
        }}
        expanded={open === 'texture'}
        onExpandClick={() => fold('texture')}
      />
      {open === 'texture' && <Texture brush={brush} set={set} />}
      <BrushSectionRow
        label={t('brush.second', 'Second brush')}
        checked={dualBrush.enabled}
        onChange={(enabled) => {
          // `enabled` is only a field of the second brush: its size, angle and the rest survive
          // being switched off.
          set({ dualBrush: { ...dualBrush, enabled } })
          if (enabled) setOpen('second')
        }}
        expanded={open === 'second'}
        onExpandClick={() => fold('second')}
      />
      {open === 'second' && <SecondBrush brush={brush} set={set} />}
      <BrushSectionRow
        label={t('brush.grain', 'Grain')}
        expandable={false}
        checked={noise}
        onChange={(next) => set({ noise: next })}
      />
      <BrushSectionRow
        label={t('brush.wetEdges', 'Wet edges')}
        expandable={false}
        checked={wetEdges}
        onChange={(next) => set({ wetEdges: next })}
      />
    </div>
  )
}
