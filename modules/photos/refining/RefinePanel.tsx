import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { RefineSettings } from '~/modules/photos/selections/refineEdge'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { finishRefining, firstRefining } from './refining'

/** Draws the edge of the selection anew, beside the picture in which it shows at once. */
export function RefinePanel() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { refining, selection } = editor
  const hasSelection = useObservable(selection) !== undefined
  const { settings, ground } = useObservable(refining) ?? firstRefining
  const set = (next: Partial<RefineSettings>) => refining.set({ ground, settings: { ...settings, ...next } })
  const slider = (
    key: Exclude<keyof RefineSettings, 'smartRadius'>,
    label: string,
    max: number,
    min = 0,
    unit = '%',
  ) => (
    <Slider
      size="sm"
      label={label}
      min={min}
      max={max}
      unit={unit}
      initial={firstRefining.settings[key]}
      value={settings[key]}
      onChange={(value) => set({ [key]: value })}
    />
  )
  const finish = (into: 'selection' | 'mask' | 'layer') => () => finishRefining(editor, settings, into)
  if (!hasSelection)
    return <p className="px-4 text-sm text-muted-foreground">{t('refine.select', 'Select something first')}</p>
  return (
    <div className="grid min-h-0 flex-1 grid-cols-[minmax(0,1fr)] content-start gap-2 overflow-y-auto px-4 pb-4">
      <SegmentedRadioGroup
        size="sm"
        isWide
        label={t('refine.ground', 'Show it on')}
        value={ground}
        onChange={(next) => refining.set({ settings, ground: next })}
        options={[
          { value: 'white', label: t('refine.white', 'White') },
          { value: 'black', label: t('refine.black', 'Black') },
          { value: 'layers', label: t('refine.layers', 'Layers') },
        ]}
      />
      {slider('radius', t('refine.radius', 'Radius'), 100, 0, 'px')}
      <Switch
        label={t('refine.smart', 'Smart radius, for hair and grass')}
        value={settings.smartRadius}
        onChange={(smartRadius) => set({ smartRadius })}
      />
      {slider('smooth', t('selection.smooth', 'Smooth'), 100)}
      {slider('feather', t('selection.feather', 'Feather'), 12, 0, 'px')}
      {slider('contrast', t('refine.contrast', 'Contrast'), 100)}
      {slider('shiftEdge', t('refine.shift', 'Shift edge'), 100, -100)}
      <div className="grid gap-2 pt-2">
        <Button size="sm" variant="primary" loading={false} onClick={finish('selection')}>
          {t('refine.toSelection', 'New selection')}
        </Button>
        <div className="grid grid-cols-2 gap-2">
          <Button size="sm" loading={false} onClick={finish('mask')}>
            {t('tool.mask', 'Mask')}
          </Button>
          <Button size="sm" loading={false} onClick={finish('layer')}>
            {t('refine.toLayer', 'New layer')}
          </Button>
        </div>
      </div>
    </div>
  )
}
