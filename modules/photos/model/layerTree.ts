import type { Box } from '~/shared/drawing/vectors/geometry'
import { layerId, type PhotoLayer } from './photoLayer'

/** A parent before its children. */
export const flattenLayers = (layers: PhotoLayer[]): PhotoLayer[] =>
  layers.flatMap((layer) => [layer, ...flattenLayers(layer.children ?? [])])

export function findLayer(layers: PhotoLayer[], id: string | undefined): PhotoLayer | undefined {
  for (const layer of layers) {
    const found = layer.id === id ? layer : findLayer(layer.children ?? [], id)
    if (found) return found
  }
  return undefined
}

/** The groups around a layer, the outermost first, and the layer itself at the end; empty where there is none. */
export function pathTo(layers: PhotoLayer[], id: string): PhotoLayer[] {
  for (const layer of layers) {
    if (layer.id === id) return [layer]
    const inner = pathTo(layer.children ?? [], id)
    if (inner.length > 0) return [layer, ...inner]
  }
  return []
}

/** A layer is locked when it or a group around it is. */
export const isLocked = (layers: PhotoLayer[], id: string): boolean =>
  pathTo(layers, id).some(({ locked }) => locked === true)

/** Without the ids of what lies in other chosen layers. */
export const outermost = (layers: PhotoLayer[], ids: ReadonlySet<string>): PhotoLayer[] =>
  layers.flatMap((layer) => (ids.has(layer.id) ? [layer] : outermost(layer.children ?? [], ids)))

/** Puts something else in the place of single layers. Layers and lists in which nothing changes stay the same object. */
export function replaceLayers(
  layers: PhotoLayer[],
  change: (layer: PhotoLayer) => PhotoLayer | PhotoLayer[],
): PhotoLayer[] {
  let isChanged = false
  const next = layers.flatMap((layer) => {
    const changed = change(layer)
    if (changed !== layer) {
      isChanged = true
      return changed
    }
    if (!layer.children) return layer
    const children = replaceLayers(layer.children, change)
    if (children === layer.children) return layer
    isChanged = true
    return { ...layer, children }
  })
  return isChanged ? next : layers
}

export const changeLayers = (
  layers: PhotoLayer[],
  ids: ReadonlySet<string>,
  change: (layer: PhotoLayer) => PhotoLayer,
) => replaceLayers(layers, (layer) => (ids.has(layer.id) ? change(layer) : layer))

const moved = (box: Box, dx: number, dy: number): Box => ({ ...box, x: box.x + dx, y: box.y + dy })

/** With all that is placed in pixels of the photo. */
export function moveLayer(layer: PhotoLayer, dx: number, dy: number): PhotoLayer {
  const { bounds, originalBounds, preWarpBounds, warpCorners, children } = layer
  return {
    ...layer,
    bounds: moved(bounds, dx, dy),
    ...(originalBounds && { originalBounds: moved(originalBounds, dx, dy) }),
    ...(preWarpBounds && { preWarpBounds: moved(preWarpBounds, dx, dy) }),
    ...(warpCorners && { warpCorners: warpCorners.map(([x, y]): [number, number] => [x + dx, y + dy]) }),
    ...(children && { children: children.map((child) => moveLayer(child, dx, dy)) }),
  }
}

/** Fits a layer into another box, with its children in proportion. */
export function resizeLayer(layer: PhotoLayer, to: Box): PhotoLayer {
  const from = layer.bounds
  const [scaleX, scaleY] = [to.width / (from.width || 1), to.height / (from.height || 1)]
  const place = (box: Box): Box => ({
    x: to.x + (box.x - from.x) * scaleX,
    y: to.y + (box.y - from.y) * scaleY,
    width: box.width * scaleX,
    height: box.height * scaleY,
  })
  const { originalBounds, preWarpBounds, warpCorners, children } = layer
  return {
    ...layer,
    bounds: to,
    ...(originalBounds && { originalBounds: place(originalBounds) }),
    ...(preWarpBounds && { preWarpBounds: place(preWarpBounds) }),
    ...(warpCorners && {
      warpCorners: warpCorners.map(([x, y]): [number, number] => [
        to.x + (x - from.x) * scaleX,
        to.y + (y - from.y) * scaleY,
      ]),
    }),
    ...(children && { children: children.map((child) => resizeLayer(child, place(child.bounds))) }),
  }
}

/** The smallest box around several. */
export function boxAround(boxes: Box[]): Box {
  const x = Math.min(...boxes.map((box) => box.x))
  const y = Math.min(...boxes.map((box) => box.y))
  return {
    x,
    y,
    width: Math.max(...boxes.map((box) => box.x + box.width)) - x,
    height: Math.max(...boxes.map((box) => box.y + box.height)) - y,
  }
}

/** A copy that shares nothing with the layer, with new ids throughout. */
export function duplicateLayerTree(layer: PhotoLayer, dx: number, dy: number, name: string) {
  const idMap = new Map<string, string>()
  const renew = (old: PhotoLayer): PhotoLayer => {
    const id = layerId()
    idMap.set(old.id, id)
    return { ...old, id, ...(old.children && { children: old.children.map(renew) }) }
  }
  return { layer: { ...renew(moveLayer(structuredClone(layer), dx, dy)), name }, idMap }
}
