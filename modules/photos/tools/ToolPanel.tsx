/*
 * Shows the settings that belong to the tool in hand. The tool, the brush and the options are
 * observables of the shared editor, so a change made elsewhere redraws this panel, and a change
 * made here is written straight back to them. The brush tool has a panel of its own; the other
 * tools combine smaller option components that are handed the two setters.
 */
import type { ReactNode } from 'react'
import { BrushPanel } from '~/modules/photos/brushes/BrushPanel'
import { section } from '~/modules/photos/inspector/section'
import { PatternToolOptions } from '~/modules/photos/patterns/PatternToolOptions'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { followWand } from '~/modules/photos/selections/wand'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { selectingBrushes, selectionTools } from './toolLayout'
import type { ToolOptions } from './toolOptions'
import {
  BrushToolOptions,
  CloneStampToolOptions,
  EffectsBrushToolOptions,
  MagicWandToolOptions,
  NoToolOptions,
  SelectionToolOptions,
} from './toolPanels'

/** Tools that are told nothing. Others show what they work on. */
const withoutOptions = new Set(['hand', 'zoom', 'eyedropper'])

/** All that can be set of the tool in hand. */
export function ToolPanel() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { tool, brush: kept, toolOptions } = editor
  const current = useObservable(tool)
  const brush = useObservable(kept)
  const options = useObservable(toolOptions)
  // Merges into what the observable holds now, not into the rendered value, so two changes before
  // the next render both last.
  const setBrush = (next: Partial<typeof brush>) => kept.set({ ...kept.get(), ...next })
  const set = (next: Partial<ToolOptions>) => {
    toolOptions.set({ ...toolOptions.get(), ...next })
    // Asks whether the key was passed, whatever its value: a tolerance of 0 counts too. The
    // options are set first, and nothing waits for the wand.
    if ('tolerance' in next || 'isContiguous' in next) void followWand(editor)
  }
  // Must stay below the hooks, as React needs the same ones at each render.
  if (current === 'brush') return <BrushPanel />
  const panels: Partial<Record<string, ReactNode>> = {
    eraser: <BrushToolOptions brush={brush} setBrush={setBrush} />,
    healing: <BrushToolOptions brush={brush} setBrush={setBrush} isPlain />,
    'clone-stamp': (
      <>
        <CloneStampToolOptions options={options} set={set} />
        <BrushToolOptions brush={brush} setBrush={setBrush} isNamed />
      </>
    ),
    pattern: <PatternToolOptions />,
    gradient: (
      <SegmentedRadioGroup
        size="sm"
        label={t('gradient.kind', 'Kind of gradient')}
        hideLabel
        value={options.gradient}
        onChange={(gradient) => set({ gradient })}
        options={[
          { value: 'linear', label: t('gradient.linear', 'Linear') },
          { value: 'radial', label: t('gradient.radial', 'Radial') },
        ]}
      />
    ),
  }
  const isEffect = current === 'effects-brush' || current === 'dodge' || current === 'burn'
  // The first case that fits wins. The table comes last, and a tool without an entry there gives
  // undefined.
  const shown = isEffect ? (
    <>
      <EffectsBrushToolOptions options={options} set={set} hasTypes={current === 'effects-brush'} />
      <BrushToolOptions brush={brush} setBrush={setBrush} isPlain isNamed />
    </>
  ) : selectionTools.has(current) ? (
    <>
      <SelectionToolOptions
        options={options}
        set={set}
        hasFeather={current !== 'magic-wand' && !selectingBrushes.has(current)}
      />
      {current === 'magic-wand' && <MagicWandToolOptions options={options} set={set} />}
      {selectingBrushes.has(current) && <BrushToolOptions brush={brush} setBrush={setBrush} isPlain />}
    </>
  ) : withoutOptions.has(current) ? (
    <NoToolOptions tool={current} />
  ) : (
    panels[current]
  )
  // Without settings there is no empty section either.
  return shown ? <div className={section}>{shown}</div> : null
}
