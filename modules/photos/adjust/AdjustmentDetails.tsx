/*
 * Shows the settings of one adjustment, with a way to remove it and, for an adjustment layer, to
 * limit it to the layer below. While a setting is being moved, its part of the config is merged
 * into the present one and shown through `photo.runLive`; `photo.settle` then ends the move.
 * Clipping and removing go through `run` instead.
 */
import { Trash2 } from 'lucide-react'
import { changeChosen, removeLayers } from '~/modules/photos/document/layerCommands'
import type { AdjustmentKind } from '~/modules/photos/model/adjustments'
import { isLocked } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { Switch } from '~/shared/ui/Switch'
import { adjustmentOf, removeAdjustment, setAdjustment } from './adjustCommands'
import { AdjustmentSettings } from './AdjustmentSettings'

type Props = { kind: AdjustmentKind; layer: PhotoLayer; name: string }

/** What an adjustment does, and to what. */
export function AdjustmentDetails({ kind, layer, name }: Props) {
  const { t } = useTranslation('photos')
  const { photo, run } = usePhotoEditor()
  const { layers } = useObservable(photo.content)
  const adjustment = adjustmentOf(layer, kind)
  // Locked layers and photos that can only be read still show their values, but nothing can be
  // changed or removed.
  const isOff = photo.isReadOnly || isLocked(layers, layer.id)
  // The adjustment is either the layer itself or something that a picture carries. Clipping exists
  // only for the former.
  const isLayer = layer.type === 'adjustment-layer'
  const ids = new Set([layer.id])
  // Gives the change its own words, as `changeChosen` works on any layers and cannot name it.
  const clip = (clippingMask: boolean) => {
    const words = text('photos:step.clip', 'Clip to layer below')
    run(changeChosen(photo.content.get(), ids, words, (one) => ({ ...one, clippingMask })))
  }
  // An adjustment layer goes as a whole. A picture stays and loses only this kind, so mixing up
  // the two would delete the picture.
  const remove = () => {
    const content = photo.content.get()
    run(isLayer ? removeLayers(content, ids) : removeAdjustment(content, layer.id, kind))
  }
  // Stands behind the hooks, which have to run in the same order each time. The layer may no
  // longer hold this kind.
  if (!adjustment) return null
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-2 px-4 pt-1 pb-3">
      <AdjustmentSettings
        kind={kind}
        layer={layer}
        adjustment={adjustment}
        isOff={isOff}
        onChange={(config) =>
          photo.runLive(
            setAdjustment(photo.content.get(), layer.id, kind, (one) => ({
              ...one,
              config: { ...one.config, ...config },
            })),
            ids,
          )
        }
        onCommit={photo.settle}
      />
      <div className="flex items-center justify-between gap-2">
        {isLayer ? (
          <Switch
            label={t('adjust.onlyBelow', 'Only the layer below')}
            disabled={isOff}
            value={layer.clippingMask === true}
            onChange={clip}
          />
        ) : (
          <span />
        )}
        {!isOff && (
          <IconButton
            size="sm"
            icon={Trash2}
            label={t('adjust.remove', 'Remove {{name}}', { name })}
            onClick={remove}
          />
        )}
      </div>
    </div>
  )
}
