import { addLayers, changeChosen, type LayerChange } from '~/modules/photos/document/layerCommands'
import { type AdjustmentKind, defaultAdjustmentConfig } from '~/modules/photos/model/adjustments'
import { siblingsOf } from '~/modules/photos/model/layerTree'
import { newLayer, type PhotoAdjustment, type PhotoContent, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { text } from '~/packages/core/text'

const label = text('photos:step.adjust', 'Adjust colors')

const newAdjustment = (type: AdjustmentKind): PhotoAdjustment => ({
  type,
  enabled: true,
  config: defaultAdjustmentConfig(type),
})

/** A layer that changes the colours of all below it. */
export function addAdjustmentLayer(
  content: PhotoContent,
  kind: AdjustmentKind,
  name: string,
  above?: string,
): LayerChange {
  const { width, height } = content
  const layer = newLayer(
    name,
    { x: 0, y: 0, width, height },
    {
      type: 'adjustment-layer',
      adjustmentType: kind,
      adjustments: [newAdjustment(kind)],
    },
  )
  return { ...addLayers(content, [layer], above), label }
}

const isAdjustment = (layer: PhotoLayer | undefined) => layer?.type === 'adjustment-layer'

/** The adjustments that lie on a layer: clipped to it, or directly above. Without a layer, those of the whole photo. */
export function adjustmentsOn(layers: PhotoLayer[], chosen: PhotoLayer | undefined): PhotoLayer[] {
  if (!chosen) return layers.filter((layer) => isAdjustment(layer) && !layer.clippingMask)
  const siblings = siblingsOf(layers, chosen.id)
  const belongs = (layer: PhotoLayer | undefined) => isAdjustment(layer) || layer?.clippingMask === true
  let bottom = siblings.findIndex(({ id }) => id === chosen.id)
  while (belongs(siblings[bottom]) && siblings[bottom + 1]) bottom++
  let top = bottom
  while (belongs(siblings[top - 1])) top--
  return siblings.slice(top, bottom + 1).filter(isAdjustment)
}

/** Changes one adjustment of a layer, or gives it to the layer. */
export function setAdjustment(
  content: PhotoContent,
  id: string,
  kind: AdjustmentKind,
  change: (adjustment: PhotoAdjustment) => PhotoAdjustment = (same) => same,
): LayerChange {
  return changeChosen(content, new Set([id]), label, (layer) => {
    const adjustments = layer.adjustments ?? []
    const has = adjustments.some(({ type }) => type === kind)
    return {
      ...layer,
      adjustments: has
        ? adjustments.map((one) => (one.type === kind ? change(one) : one))
        : [...adjustments, change(newAdjustment(kind))],
    }
  })
}

export const removeAdjustment = (content: PhotoContent, id: string, kind: AdjustmentKind): LayerChange =>
  changeChosen(content, new Set([id]), label, (layer) => {
    const adjustments = layer.adjustments?.filter(({ type }) => type !== kind)
    return { ...layer, adjustments: adjustments?.length ? adjustments : undefined }
  })

/** Layers that came from elsewhere may name their kind alone: they are set as a new one is. */
export const adjustmentOf = (layer: PhotoLayer | undefined, kind: AdjustmentKind): PhotoAdjustment | undefined =>
  layer?.adjustments?.find(({ type }) => type === kind) ??
  (layer?.adjustmentType === kind ? newAdjustment(kind) : undefined)
