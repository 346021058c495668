/*
 * Makes copies of layer trees for drawing at another size or from another starting point.
 * Positions are moved and scaled, while lengths such as radii, stroke widths and feathers are only
 * scaled. Each scaler remembers its copies by layer object, at every depth of the tree, so layers
 * must be replaced and not changed in place: a changed object would still give its old copy.
 */
import type { LayerEffects, PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { Box } from '~/shared/drawing/vectors/geometry'

/** How a photo is drawn smaller, or only a part of it: points are moved first, then scaled. */
export type Scaling = { scale: number; x: number; y: number }

/**
 * Effects that are absent stay absent. Where an effect is there but a length is missing, the
 * fallback is scaled and written out: an inner shadow without blur gets 12 * 0.5 = 6 at half size.
 */
function scaleEffects(effects: LayerEffects, scale: number): LayerEffects {
  const { blur, shadow, innerShadow, stroke, noise, halftone, spotBlur, spotBlurs, linearBlur, linearBlurs } = effects
  // Keeps the type of the blur it is given, so one helper serves spot and linear blurs, single or
  // in lists.
  const directed = <Blur extends { blurStrength: number }>(one: Blur): Blur => ({
    ...one,
    blurStrength: one.blurStrength * scale,
  })
  return {
    ...effects,
    ...(blur && { blur: { ...blur, radius: blur.radius * scale } }),
    ...(shadow && {
      shadow: {
        ...shadow,
        offsetX: shadow.offsetX * scale,
        offsetY: shadow.offsetY * scale,
        blur: shadow.blur * scale,
        spread: (shadow.spread ?? 0) * scale,
      },
    }),
    ...(innerShadow && {
      innerShadow: {
        ...innerShadow,
        offsetX: (innerShadow.offsetX ?? 0) * scale,
        offsetY: (innerShadow.offsetY ?? 4) * scale,
        blur: (innerShadow.blur ?? 12) * scale,
      },
    }),
    ...(stroke && { stroke: { ...stroke, width: stroke.width * scale } }),
    // Grain evens out where several pixels become one.
    ...(noise && { noise: { ...noise, amount: (noise.amount ?? 20) * scale } }),
    ...(halftone && { halftone: { ...halftone, size: (halftone.size ?? 12) * scale } }),
    ...(spotBlur && { spotBlur: directed(spotBlur) }),
    ...(spotBlurs && { spotBlurs: spotBlurs.map(directed) }),
    ...(linearBlur && { linearBlur: directed(linearBlur) }),
    ...(linearBlurs && { linearBlurs: linearBlurs.map(directed) }),
  }
}

/**
 * Moving comes before scaling, so the offset is in unscaled units: x 100 with an offset of 40 at
 * scale 0.5 becomes 30.
 */
export const scaleBox = ({ x, y, width, height }: Box, { scale, ...by }: Scaling): Box => ({
  x: (x - by.x) * scale,
  y: (y - by.y) * scale,
  width: width * scale,
  height: height * scale,
})

/**
 * Children go through the scaleAll that is handed in, so they share the memory of the whole tree.
 * Path data is left as it is, since outlineOf stretches it to the scaled bounds.
 */
function scaleLayer(layer: PhotoLayer, scaling: Scaling, scaleAll: (layers: PhotoLayer[]) => PhotoLayer[]): PhotoLayer {
  const { scale } = scaling
  const { bounds, cornerRadius, effects, warpCorners, preWarpBounds, psdLayerMask, shapeData, children } = layer
  // Scales multiply over repeated scaling: a copy at 0.5 that is scaled by 0.5 again carries 0.25.
  const { drawnScale = 1 } = layer
  return {
    ...layer,
    bounds: scaleBox(bounds, scaling),
    drawnScale: drawnScale * scale,
    ...(preWarpBounds && { preWarpBounds: scaleBox(preWarpBounds, scaling) }),
    ...(shapeData && { shapeData: { ...shapeData, strokeWidth: shapeData.strokeWidth * scale } }),
    ...(cornerRadius !== undefined && {
      cornerRadius: Array.isArray(cornerRadius) ? cornerRadius.map((one) => one * scale) : cornerRadius * scale,
    }),
    ...(effects && { effects: scaleEffects(effects, scale) }),
    ...(warpCorners && {
      warpCorners: warpCorners.map(([x, y]): [number, number] => [(x - scaling.x) * scale, (y - scaling.y) * scale]),
    }),
    ...(psdLayerMask && {
      psdLayerMask: {
        ...psdLayerMask,
        feather: (psdLayerMask.feather ?? 0) * scale,
        ...(psdLayerMask.bounds && { bounds: scaleBox(psdLayerMask.bounds, scaling) }),
      },
    }),
    ...(children && { children: scaleAll(children) }),
  }
}

/** Draws trees smaller. A layer that is still the same gives the same one again, so that nothing of it is drawn anew. */
export function layerScaler(scaling: Scaling): (layers: PhotoLayer[]) => PhotoLayer[] {
  // Nothing to change, so even the array stays the same one.
  if (scaling.scale === 1 && scaling.x === 0 && scaling.y === 0) return (layers) => layers
  // Belongs to this one scaling; another scaling needs its own scaler. The weak keys let entries
  // go once a layer is no longer used elsewhere.
  const known = new WeakMap<PhotoLayer, PhotoLayer>()
  const scaleAll = (layers: PhotoLayer[]): PhotoLayer[] =>
    layers.map((layer) => {
      // The array around the layers is new with each call; only the layers in it keep their
      // identity.
      const scaled = known.get(layer) ?? scaleLayer(layer, scaling, scaleAll)
      known.set(layer, scaled)
      return scaled
    })
  return scaleAll
}
