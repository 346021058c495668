import { ImagePlus } from 'lucide-react'
import { changeChosen } from '~/modules/photos/document/layerCommands'
import type { LayerPattern } from '~/modules/photos/model/photoLayer'
import { pictureTypes } from '~/modules/photos/pixels/readPicture'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { addPatternFile, changePattern } from './patternTool'

/** Takes a picture that fills the photo, or what is selected of it. */
export function AddPattern() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const take = async (file: File | undefined) => {
    if (!file || (await addPatternFile(editor, file))) return
    const title = t('notRead', '{{name}} is not an image that can be opened here', { name: file.name })
    showToast({ kind: 'error', title })
  }
  return (
    <Button
      size="sm"
      variant="secondary"
      icon={ImagePlus}
      onClick={() => chooseFiles(pictureTypes, ([file]) => void take(file))}
    >
      {t('pattern.choose', 'Choose a tile')}
    </Button>
  )
}

/** How the tiles of the chosen layer lie. */
export function PatternToolOptions() {
  const { t } = useTranslation('common')
  const { photo, run } = usePhotoEditor()
  const layer = useChosenLayers().find(({ pattern }) => pattern)
  if (!layer?.pattern) return <AddPattern />
  const { id, pattern, visible, opacity } = layer
  const ids = new Set([id])
  const set = (next: Partial<LayerPattern>) => photo.runLive(changePattern(photo.content.get(), id, next), ids)
  const slider = (
    key: 'scale' | 'spacingX' | 'spacingY' | 'rotation',
    label: string,
    min: number,
    max: number,
    unit = '%',
  ) => (
    <Slider
      size="sm"
      label={label}
      min={min}
      max={max}
      unit={unit}
      value={pattern[key] ?? pattern.spacingX}
      onChange={(value) => set({ [key]: value })}
      onCommit={photo.settle}
    />
  )
  return (
    <>
      <Switch
        label={t('toolOptions.enablePattern', 'Enable pattern')}
        value={visible}
        onChange={(isOn) => {
          const label = text('photos:step.visible', 'Show or hide')
          run(changeChosen(photo.content.get(), ids, label, (one) => ({ ...one, visible: isOn })))
        }}
      />
      <SegmentedRadioGroup
        size="sm"
        label={t('photos:pattern.mode', 'Mirrored')}
        value={pattern.mode}
        onChange={(mode) => run(changePattern(photo.content.get(), id, { mode }))}
        options={[
          { value: 'tile', label: t('photos:pattern.tile', 'No') },
          { value: 'mirror-h', label: t('photos:pattern.mirrorH', 'Across') },
          { value: 'mirror-v', label: t('photos:pattern.mirrorV', 'Down') },
          { value: 'mirror-both', label: t('photos:pattern.mirrorBoth', 'Both') },
        ]}
      />
      {slider('scale', t('toolOptions.scale', 'Scale'), 10, 500)}
      <Slider
        size="sm"
        label={t('toolOptions.opacity', 'Opacity')}
        unit="%"
        value={Math.round(opacity * 100)}
        onChange={(value) => {
          const label = text('photos:step.opacity', 'Opacity')
          photo.runLive(
            changeChosen(photo.content.get(), ids, label, (one) => ({ ...one, opacity: value / 100 })),
            ids,
          )
        }}
        onCommit={photo.settle}
      />
      {slider('spacingX', t('photos:pattern.gapAcross', 'Gap across'), 0, 100)}
      {slider('spacingY', t('photos:pattern.gapDown', 'Gap down'), 0, 100)}
      {slider('rotation', t('photos:effect.angle', 'Angle'), -180, 180, '°')}
    </>
  )
}
