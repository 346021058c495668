import { hexOf } from './layerColors'
import type { BlendMode, LayerEffects, LayerType, PhotoLayer } from './photoLayer'

export type LayerPaint = { fill: string | null; stroke: string | null }

export type LayerPanelRow = {
  id: string
  name: string
  type: LayerType
  visible: boolean
  locked: boolean
  opacity: number
  blendMode: BlendMode
  hasEffects: boolean
  hasAdjustments: boolean
  clippingMask: boolean
  adjustmentType?: string
  isMaskFrame: boolean
  isCropped: boolean
  hasPsdMask: boolean
  isFitted: boolean
  fillColor?: string
  /** Of what is drawn with a fill and a line around it. */
  paint?: LayerPaint
  thumbnail?: string
  children?: LayerPanelRow[]
}

/** Whether any effect of a layer is on. */
export const hasEffects = (effects: LayerEffects = {}): boolean =>
  Object.values(effects).some((effect) => [effect].flat().some((one) => one?.enabled === true))

/** What the list of layers shows, nested like the layers. What lies in a locked group is locked, too. */
export function toLayerPanelRows(layers: PhotoLayer[], isTopLevel = true, isWithinLocked = false): LayerPanelRow[] {
  return layers.map((layer) => {
    const { id, name, type, visible, opacity, blendMode, adjustments = [], adjustmentType, src, children } = layer
    const locked = layer.locked === true || (!isTopLevel && isWithinLocked)
    return {
      id,
      name,
      type,
      visible,
      opacity,
      blendMode,
      adjustmentType,
      locked,
      hasEffects: hasEffects(layer.effects),
      hasAdjustments:
        adjustments.some(({ enabled }) => enabled) || (type === 'adjustment-layer' && adjustmentType !== undefined),
      clippingMask: layer.clippingMask === true,
      isMaskFrame: layer.isMaskFrame === true,
      isCropped: layer.originalBounds !== undefined,
      hasPsdMask: layer.psdLayerMask?.enabled === true || Boolean(layer.psdMaskSrc),
      isFitted: layer.fitted !== undefined,
      fillColor: /^(#[\dA-Fa-f]{6})\s+Fill$/.exec(name)?.[1],
      paint: type === 'text' || type === 'shape' || type === 'path' ? layerPaintColors(layer) : undefined,
      thumbnail: src || undefined,
      children: children && toLayerPanelRows(children, false, locked),
    }
  })
}

/** The colours with which a layer is painted, for the swatch that shows them. */
export function layerPaintColors(layer?: PhotoLayer): LayerPaint {
  const { type, textData, shapeData, pathData } = layer ?? {}
  if (type === 'text') {
    const color = (textData?.color ?? '').replace('#', '').trim().slice(0, 6)
    return { fill: `#${color || '000000'}`, stroke: null }
  }
  const paint = type === 'shape' ? shapeData : type === 'path' ? pathData : undefined
  if (!paint) return { fill: null, stroke: null }
  const hasStroke = paint.strokeColor && (paint.strokeWidth ?? 0) > 0
  return { fill: hexOf(paint.fillColor), stroke: hasStroke ? hexOf(paint.strokeColor) : null }
}
