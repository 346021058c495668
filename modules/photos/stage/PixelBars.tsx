/*
 * Shows the few settings that belong to the current tool, one bar each for selecting, brushes and
 * patterns. The bars keep no state of their own: they read the editor's observables, or the chosen
 * layers, and write each change straight back, so that other users of the same observables see it.
 * Numbers pass through Field, which rounds and limits them, and some handlers raise the lower
 * limit further. Every bar ends with the same DoneButton.
 */
import { Crosshair, Eraser, Paintbrush, Sparkles, SquareCheck } from 'lucide-react'
import { AddPattern } from '~/modules/photos/patterns/PatternToolOptions'
import { changePattern } from '~/modules/photos/patterns/patternTool'
import { useChosenLayers, useHasWords, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { Act } from '~/modules/photos/selections/SelectionBar'
import { select } from '~/modules/photos/selections/selectionCommands'
import { selectSubject } from '~/modules/photos/selections/selectSubject'
import { followWand } from '~/modules/photos/selections/wand'
import { selectingBrushes } from '~/modules/photos/tools/toolLayout'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import { DoneButton } from './ToolBars'

/**
 * The unit is more than a label: '%' also raises the smallest value that can be entered from 0 to
 * 1.
 */
type FieldProps = { label: string; value: number; most: number; unit?: string; onChange: (value: number) => void }

/**
 * Stored values may have fractions, but whole numbers are shown: 41.6 appears as 42, and the
 * stored value stays as it is until somebody changes the field. An emptied field gives null, which
 * is dropped here, so onChange only ever gets a number.
 */
const Field = ({ label, value, most, unit, onChange }: FieldProps) => (
  <div className="w-28">
    <NumberField
      label={label}
      inset
      size="sm"
      min={unit === '%' ? 1 : 0}
      max={most}
      decimals={0}
      unit={unit}
      value={Math.round(value)}
      onChange={(next) => next !== null && onChange(next)}
    />
  </div>
)

/** While nothing is selected yet: how the tool selects. */
export function SelectingBar() {
  const { t } = useTranslation('common')
  const editor = usePhotoEditor()
  const { tool, toolOptions, brush } = editor
  const current = useObservable(tool)
  const options = useObservable(toolOptions)
  // The size belongs to the brush, not to the tool options, so it is the same one that BrushBar
  // shows. Changing it goes straight to the brush and doesn't pass through set below, so
  // followWand isn't called for it.
  const { size } = useObservable(brush)
  const hasWords = useHasWords()
  // The options must be stored before followWand runs, because it is given nothing but the editor
  // and no new values. It is called for each option changed here, feather included, and isn't
  // awaited, so the field stays responsive while it works.
  const set = (next: Partial<typeof options>) => {
    toolOptions.set({ ...options, ...next })
    void followWand(editor)
  }
  // The tool decides which fields appear: tolerance and contiguous for the wand, size for the
  // selecting brushes, feather for all others. A new selecting tool gets feather unless it is
  // added to selectingBrushes. The size field has no '%' and so accepts 0, which the handler turns
  // into 1.
  return (
    <>
      {current === 'magic-wand' && (
        <>
          <Field
            label={t('toolOptions.tolerance', 'Tolerance')}
            value={options.tolerance}
            most={255}
            onChange={(tolerance) => set({ tolerance })}
          />
          <span className="px-2">
            <Switch
              label={t('toolOptions.contiguous', 'Contiguous')}
              value={options.isContiguous}
              onChange={(isContiguous) => set({ isContiguous })}
            />
          </span>
        </>
      )}
      {selectingBrushes.has(current) && (
        <Field
          label={t('toolOptions.size', 'Size')}
          value={size}
          most={500}
          onChange={(next) => brush.set({ ...brush.get(), size: Math.max(1, next) })}
        />
      )}
      {current !== 'magic-wand' && !selectingBrushes.has(current) && (
        <Field
          label={t('toolOptions.feather', 'Feather')}
          value={options.feather}
          most={100}
          onChange={(feather) => set({ feather })}
        />
      )}
      <Act
        icon={SquareCheck}
        label={t('photos:selection.all', 'Select all')}
        hasWords={hasWords}
        onClick={() => void select(editor, { by: 'all' })}
      />
      <Act
        icon={Sparkles}
        label={t('photos:tool.subject', 'Select subject')}
        hasWords={hasWords}
        onClick={() => void selectSubject(editor)}
      />
      <DoneButton />
    </>
  )
}

/** The two or three settings of a brush that change most often. */
export function BrushBar() {
  const { t } = useTranslation('common')
  const { tool, brush, toolOptions, copySource } = usePhotoEditor()
  const current = useObservable(tool)
  const now = useObservable(brush)
  const options = useObservable(toolOptions)
  // The source may not say whether it is being picked, which counts as no. The button below reads
  // the source afresh when it is pressed, so that its other values are kept.
  const { isPicking = false } = useObservable(copySource)
  // These three tools take their strength from the tool options, where other brushes take their
  // opacity from the brush itself. A tool that is missing here shows opacity, and no choice
  // between painting and erasing.
  const isEffect = current === 'dodge' || current === 'burn' || current === 'effects-brush'
  // Merges into the brush as it was last rendered, so a change of hardness keeps size and opacity.
  // Strength and erasing live in toolOptions and can't be set through this.
  const set = (next: Partial<typeof now>) => brush.set({ ...now, ...next })
  // Two cases leave fields out: liquify has no erasing, and healing has nothing but its size. So
  // the effects brush on liquify shows size, hardness and strength, while the clone stamp shows
  // size, hardness, opacity and the button for its source. On narrow screens the span hides all
  // but the size; elsewhere its 'contents' class gives it no box, so its fields line up with the
  // rest of the bar.
  return (
    <>
      {isEffect && !(current === 'effects-brush' && options.effect === 'liquify') && (
        <SegmentedRadioGroup
          size="sm"
          label={t('photos:mask.mode', 'What the brush does')}
          hideLabel
          isShortOnPhones
          value={options.isErasing ? 'erase' : 'paint'}
          onChange={(mode) => toolOptions.set({ ...options, isErasing: mode === 'erase' })}
          options={[
            { value: 'paint', label: t('photos:effectsBrush.paint', 'Paint'), icon: Paintbrush },
            { value: 'erase', label: t('photos:effectsBrush.erase', 'Erase'), icon: Eraser },
          ]}
        />
      )}
      <Field
        label={t('toolOptions.size', 'Size')}
        value={now.size}
        most={500}
        onChange={(size) => set({ size: Math.max(1, size) })}
      />
      {current !== 'healing' && (
        <span className="contents max-md:hidden">
          <Field
            label={t('toolOptions.hardness', 'Hardness')}
            value={now.hardness}
            most={100}
            unit="%"
            onChange={(hardness) => set({ hardness })}
          />
          {isEffect ? (
            <Field
              label={t('toolOptions.strength', 'Strength')}
              value={options.strength}
              most={100}
              unit="%"
              onChange={(strength) => toolOptions.set({ ...options, strength })}
            />
          ) : (
            <Field
              label={t('toolOptions.opacity', 'Opacity')}
              value={now.opacity}
              most={100}
              unit="%"
              onChange={(opacity) => set({ opacity })}
            />
          )}
        </span>
      )}
      {current === 'clone-stamp' && (
        <IconButton
          icon={Crosshair}
          label={t('photos:clone.pick', 'Choose what to copy')}
          shortcut="Alt"
          tooltipSide="top"
          aria-pressed={isPicking}
          onClick={() => copySource.set({ ...copySource.get(), isPicking: !isPicking })}
        />
      )}
      <DoneButton />
    </>
  )
}

/** Which picture fills the photo, and how large its tiles are. */
export function PatternBar() {
  const { t } = useTranslation('common')
  const { photo } = usePhotoEditor()
  // If several chosen layers have a pattern, the first one found is shown and changed, and the
  // others stay as they are. With none, the scale field is left out but a pattern can still be
  // added.
  const layer = useChosenLayers().find(({ pattern }) => pattern)
  // The field lets through anything from 1 to 500, but the handler raises it to at least 10: 4 is
  // stored as 10. The content is read at the moment of the change, so the command is built on the
  // newest layers and not on those last rendered.
  return (
    <>
      {layer?.pattern && (
        <Field
          label={t('toolOptions.scale', 'Scale')}
          unit="%"
          value={layer.pattern.scale}
          most={500}
          onChange={(scale) => photo.run(changePattern(photo.content.get(), layer.id, { scale: Math.max(10, scale) }))}
        />
      )}
      <AddPattern />
      <DoneButton />
    </>
  )
}
