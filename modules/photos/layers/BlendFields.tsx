/*
 * Renders the blend mode select and the opacity field for the chosen layers. While a mode is being
 * tried, the photo changes live, and the layers from before the first try wait in a ref so they
 * can be put back. A picked mode goes through `run` as a step, whereas opacity changes run live
 * and are settled when the field commits.
 */
import { useRef, useState } from 'react'
import { changeChosen } from '~/modules/photos/document/layerCommands'
import { type BlendMode, canvasModes, computedModes, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { useBlendModeNames } from './blendModeNames'

const order: BlendMode[] = [...canvasModes, ...computedModes]

/** How the chosen layers mix with what lies below them. */
export function BlendFields() {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const layers = useChosenLayers()
  const names = useBlendModeNames()
  // A ref, not state: keeping the old layers needs no redraw, and they must outlast the redraws
  // that each live change causes.
  const before = useRef<PhotoLayer[]>(undefined)
  const [shown, setShown] = useState<BlendMode>()
  const [first] = layers
  const isOff = !first || photo.isReadOnly
  const ids = new Set(layers.map(({ id }) => id))
  const mixed = (blendMode: BlendMode) =>
    changeChosen(photo.content.get(), ids, text('photos:step.blendMode', 'Blend mode'), (layer) => ({
      ...layer,
      blendMode,
    }))

  /** Each mode shows at once; without a choice all is as before. */
  const attempt = (mode: BlendMode | undefined) => {
    if (mode) {
      // `??=` keeps the layers from the first try; a second mode tried in a row must not store the
      // first preview as the state to return to.
      before.current ??= photo.content.get().layers
      // Holds the select on the mode it had before trying, since `first.blendMode` already follows
      // the preview.
      setShown((now) => now ?? first?.blendMode)
      photo.runLive(mixed(mode), ids)
    } else if (before.current) {
      photo.runLive({ label: text('photos:step.blendMode', 'Blend mode'), layers: before.current }, ids)
      photo.settle()
      before.current = undefined
      setShown(undefined)
    }
  }
  const fade = (value: number | null) => {
    // An emptied field gives null, which leaves the opacity as it is.
    if (value === null) return
    const label = text('photos:step.opacity', 'Opacity')
    // The field counts in percent, the layer from 0 to 1: 45 is stored as 0.45.
    const change = changeChosen(photo.content.get(), ids, label, (layer) => ({ ...layer, opacity: value / 100 }))
    photo.runLive(change, ids)
  }
  return (
    <div className="grid grid-cols-2 gap-2 px-4 pb-2">
      <Select
        label={t('blendMode', 'Blend mode')}
        hideLabel
        inset
        size="sm"
        disabled={isOff}
        options={order.map((value) => ({ value, label: names[value] }))}
        value={shown ?? first?.blendMode ?? 'normal'}
        onTry={attempt}
        onChange={(mode) => run(mixed(mode))}
      />
      <NumberField
        label={t('opacity', 'Opacity')}
        inset
        unit="%"
        size="sm"
        min={0}
        max={100}
        decimals={0}
        disabled={isOff}
        value={first ? Math.round(first.opacity * 100) : 100}
        onChange={fade}
        onCommit={photo.settle}
      />
    </div>
  )
}
