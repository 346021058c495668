import { Brush, Eraser, Minus, Plus, Redo2, Undo2 } from 'lucide-react'
import type { RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { SliderTrack } from '~/shared/ui/SliderTrack'
import type { RefineBrush } from './refineMask'
import type { RefineView } from './refineView'

type SettingProps = {
  label: string
  unit: string
  min: number
  max: number
  value: number
  onChange: (value: number) => void
}

const Setting = ({ label, unit, ...track }: SettingProps) => (
  <div className="grid min-w-0 flex-1 gap-1">
    <span className="flex justify-between gap-2 text-xs text-muted-foreground">
      <span className="truncate">{label}</span>
      <span className="tnum">{`${track.value}${unit}`}</span>
    </span>
    <SliderTrack label={label} {...track} />
  </div>
)

type Props = {
  brush: RefineBrush
  set: (part: Partial<RefineBrush>) => void
  steps: { done: number; undone: number }
  step: (way: 'undo' | 'redo') => void
  view: RefineView
  percent: RefObject<HTMLSpanElement | null>
  isReady: boolean
  isBusy: boolean
  onCancel: () => Promise<void>
  onApply: () => Promise<void>
}

/** The settings of the refining brush, below the picture. */
export function RefineBar({ brush, set, steps, step, view, percent, isReady, isBusy, onCancel, onApply }: Props) {
  const { t } = useTranslation('editor')
  return (
    <div
      role="toolbar"
      aria-label={t('backgroundRefine.settings', 'Brush settings')}
      className="on-ink absolute inset-x-2 bottom-2 mx-auto grid max-w-form gap-3 rounded-lg p-3 shadow-md md:bottom-4"
    >
      <div className="flex flex-wrap items-center gap-2">
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('backgroundRefine.mode', 'Brush')}
          value={brush.mode}
          onChange={(mode) => set({ mode })}
          options={[
            { value: 'erase', label: t('backgroundRefine.erase', 'Erase'), icon: Eraser },
            { value: 'restore', label: t('backgroundRefine.restore', 'Restore'), icon: Brush },
          ]}
        />
        <IconButton
          size="sm"
          icon={Undo2}
          label={t('backgroundRefine.undo', 'Undo the last stroke')}
          shortcut="⌘Z"
          disabled={steps.done === 0}
          onClick={() => step('undo')}
        />
        <IconButton
          size="sm"
          icon={Redo2}
          label={t('backgroundRefine.redo', 'Redo the stroke')}
          shortcut="⌘⇧Z"
          disabled={steps.undone === 0}
          onClick={() => step('redo')}
        />
        <IconButton size="sm" icon={Minus} label={t('zoom.out', 'Zoom out')} onClick={() => view.zoomBy(0.8)} />
        <button type="button" className="tnum h-7 w-12 rounded-sm text-xs hover:bg-hover" onClick={view.fit}>
          <span className="sr-only">{t('backgroundRefine.fit', 'Show the whole image')} </span>
          <span ref={percent} />
        </button>
        <IconButton size="sm" icon={Plus} label={t('zoom.in', 'Zoom in')} onClick={() => view.zoomBy(1.25)} />
        <span className="ms-auto flex gap-2">
          <Button size="sm" variant="ghost" onClick={() => void onCancel()}>
            {t('background.cancel', 'Cancel')}
          </Button>
          <Button size="sm" variant="primary" loading={isBusy} disabled={!isReady} onClick={onApply}>
            {t('backgroundRefine.apply', 'Apply')}
          </Button>
        </span>
      </div>
      <div className="flex gap-4">
        <Setting
          label={t('backgroundRefine.size', 'Size')}
          unit=" px"
          min={2}
          max={Math.max(400, brush.size)}
          value={brush.size}
          onChange={(size) => set({ size })}
        />
        <Setting
          label={t('backgroundRefine.softness', 'Softness')}
          unit=" px"
          min={0}
          max={100}
          value={brush.softness}
          onChange={(softness) => set({ softness })}
        />
        <Setting
          label={t('backgroundRefine.strength', 'Strength')}
          unit=" %"
          min={5}
          max={100}
          value={Math.round(brush.strength * 100)}
          onChange={(percent) => set({ strength: percent / 100 })}
        />
      </div>
    </div>
  )
}
