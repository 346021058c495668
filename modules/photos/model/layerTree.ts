import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { layerId, type PhotoLayer, type TextData } from './photoLayer'
import { middleOf, turn } from './turned'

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

/** The layers among which one lies, the topmost first. */
export const siblingsOf = (layers: PhotoLayer[], id: string): PhotoLayer[] =>
  pathTo(layers, id).at(-2)?.children ?? layers

/** What lies right on a layer and shows only where that one does, the topmost first. */
export function clippedTo(layers: PhotoLayer[], id: string): PhotoLayer[] {
  const siblings = siblingsOf(layers, id)
  const at = siblings.findIndex((layer) => layer.id === id)
  let first = at
  while (siblings[first - 1]?.clippingMask) first--
  return siblings.slice(Math.max(0, first), Math.max(0, at))
}

/** A layer with all that lies below it, in its groups, too; or only what lies below it. */
export function layersDownFrom(layers: PhotoLayer[], id: string, isWithout = false): PhotoLayer[] {
  const at = layers.findIndex((layer) => layer.id === id || findLayer(layer.children ?? [], id))
  const layer = layers[at]
  if (!layer) return layers
  const below = layers.slice(at + 1)
  if (layer.id === id) return isWithout ? below : [layer, ...below]
  return [{ ...layer, children: layersDownFrom(layer.children ?? [], id, isWithout) }, ...below]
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
  const { bounds, originalBounds, preWarpBounds, warpCorners, psdLayerMask, children } = layer
  const mask = psdLayerMask?.bounds
  return {
    ...layer,
    bounds: moved(bounds, dx, dy),
    ...(mask && { psdLayerMask: { ...psdLayerMask, bounds: moved(mask, dx, dy) } }),
    ...(originalBounds && { originalBounds: moved(originalBounds, dx, dy) }),
    ...(preWarpBounds && { preWarpBounds: moved(preWarpBounds, dx, dy) }),
    ...(warpCorners && { warpCorners: warpCorners.map(([x, y]): [number, number] => [x + dx, y + dy]) }),
    ...(children && { children: children.map((child) => moveLayer(child, dx, dy)) }),
  }
}

/** Letters of another size, with all that goes by it. */
export function scaleText(data: TextData, factor: number): TextData {
  const { fontSize, letterSpacing, glyphOffsets, runs } = data
  const size = (value: number) => Math.max(1, Math.round(value * factor * 10) / 10)
  const offsets = Object.entries(glyphOffsets ?? {}).map(([at, { x, y }]) => [at, { x: x * factor, y: y * factor }])
  return {
    ...data,
    fontSize: size(fontSize),
    ...(letterSpacing && { letterSpacing: letterSpacing * factor }),
    ...(glyphOffsets && { glyphOffsets: Object.fromEntries(offsets) }),
    ...(runs && { runs: runs.map((run) => ({ ...run, ...(run.fontSize && { fontSize: size(run.fontSize) }) })) }),
  }
}

/** Turns a layer, with all that lies in it, about a point of the photo. */
export function turnLayer(layer: PhotoLayer, about: Point, degrees: number): PhotoLayer {
  const { bounds, rotation = 0, originalBounds, preWarpBounds, warpCorners, children } = layer
  if (children) return { ...layer, children: children.map((child) => turnLayer(child, about, degrees)) }
  const middle = turn(middleOf(bounds), about, degrees)
  const [dx, dy] = [middle.x - middleOf(bounds).x, middle.y - middleOf(bounds).y]
  const corners = warpCorners?.map(([x, y]): [number, number] => {
    const at = turn({ x, y }, about, degrees)
    return [at.x, at.y]
  })
  return {
    ...layer,
    bounds: corners ? boxAround(corners.map(([x, y]) => ({ x, y, width: 0, height: 0 }))) : moved(bounds, dx, dy),
    rotation: ((((rotation + degrees + 180) % 360) + 360) % 360) - 180,
    ...(originalBounds && { originalBounds: moved(originalBounds, dx, dy) }),
    ...(preWarpBounds && { preWarpBounds: moved(preWarpBounds, dx, dy) }),
    ...(corners && { warpCorners: corners }),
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
  const { originalBounds, preWarpBounds, warpCorners, textData, psdLayerMask, children } = layer
  const mask = psdLayerMask?.bounds
  const factor = Math.min(scaleX, scaleY)
  return {
    ...layer,
    bounds: to,
    ...(mask && { psdLayerMask: { ...psdLayerMask, bounds: place(mask) } }),
    ...(textData && factor !== 1 && { textData: scaleText(textData, factor) }),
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
