import { changeChosen } from '~/modules/photos/document/layerCommands'
import { findLayer, isLocked } from '~/modules/photos/model/layerTree'
import type { PhotoContent, PhotoLayer } from '~/modules/photos/model/photoLayer'
import { packPixels, unpackPixels } from '~/modules/photos/pixels/pictureWork'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import { text } from '~/packages/core/text'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import { type MaskBrush, paintLayerMaskDab, placeInLayer } from './maskBrush'

const label = text('photos:step.mask', 'Mask')
const all: Box = { x: 0, y: 0, width: 1, height: 1 }

/** Masks are soft, so this many pixels along the longer side serve for any layer. */
const longest = 2400

/** Members of a group move apart: its mask lies on the photo. */
const isOnLayer = ({ children }: PhotoLayer) => !children

type Mask = NonNullable<PhotoLayer['psdLayerMask']>

const placed = (layer: PhotoLayer, { width, height }: PhotoContent, mask: Partial<Mask> = {}): Mask => ({
  ...layer.psdLayerMask,
  ...mask,
  enabled: true,
  isOnLayer: isOnLayer(layer),
  bounds: isOnLayer(layer) ? undefined : (layer.psdLayerMask?.bounds ?? { x: 0, y: 0, width, height }),
})

type OpenMask = { src: string | undefined; canvas: HTMLCanvasElement; scale: number }
const open = new WeakMap<PhotoEditor, Map<string, OpenMask>>()

/** The mask of a layer, ready to be painted on. Without one yet all of the layer shows. */
async function openMask(editor: PhotoEditor, layer: PhotoLayer): Promise<OpenMask> {
  const masks = open.get(editor) ?? new Map<string, OpenMask>()
  open.set(editor, masks)
  const src = layer.psdLayerMask?.src
  const known = masks.get(layer.id)
  if (known && known.src === src) return known
  const { srcCrop = all, bounds, preWarpBounds = bounds } = layer
  const { width, height } = isOnLayer(layer)
    ? { width: preWarpBounds.width / srcCrop.width, height: preWarpBounds.height / srcCrop.height }
    : (layer.psdLayerMask?.bounds ?? editor.photo.content.get())
  const scale = Math.min(1, longest / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width * scale))
  canvas.height = Math.max(1, Math.round(height * scale))
  const context = canvas.getContext('2d')
  if (src) {
    const { image } = await unpackPixels(src, longest)
    context?.drawImage(image, 0, 0, canvas.width, canvas.height)
  } else if (context) {
    context.fillStyle = '#ffffff'
    context.fillRect(0, 0, canvas.width, canvas.height)
  }
  const mask = { src, canvas, scale }
  masks.set(layer.id, mask)
  return mask
}

function placeOnMask(editor: PhotoEditor, layer: PhotoLayer, { canvas, scale }: OpenMask, at: Point): Point {
  const point = toPhoto(editor.view.get(), at)
  if (!isOnLayer(layer)) {
    const { x, y } = layer.psdLayerMask?.bounds ?? { x: 0, y: 0 }
    return { x: (point.x - x) * scale, y: (point.y - y) * scale }
  }
  const { srcCrop = all } = layer
  const { x, y } = placeInLayer(layer, point)
  return {
    x: (srcCrop.x + x * srcCrop.width) * canvas.width,
    y: (srcCrop.y + y * srcCrop.height) * canvas.height,
  }
}

/** Keeps what was painted, and shows it without a break. */
async function keepMask(editor: PhotoEditor, id: string, mask: OpenMask): Promise<void> {
  const { photo, painter, drawn } = editor
  const src = await keepPixels(await packPixels(mask.canvas), photo.workspaceId)
  mask.src = src
  const change = changeChosen(photo.content.get(), new Set([id]), label, (layer) => ({
    ...layer,
    psdLayerMask: placed(layer, photo.content.get(), { src }),
  }))
  const isNew = findLayer(photo.content.get().layers, id)?.psdLayerMask?.src !== src
  const stop = drawn.subscribe(() => {
    stop()
    painter.get()?.showMask(id, undefined)
  })
  photo.run(change)
  photo.settle()
  // Nothing is fetched, and so drawn, where the brush has changed nothing.
  if (!isNew) drawn.set(drawn.get() + 1)
}

/** The brush paints on the mask of the chosen layer. */
export function paintMask(editor: PhotoEditor, from: Point): Partial<Press> {
  const { photo, painter, maskBrush } = editor
  const { layers } = photo.content.get()
  const [id] = photo.chosen.get()
  const layer = findLayer(layers, id)
  if (!layer || isLocked(layers, layer.id)) return {}
  let last = from
  let mask: OpenMask | undefined
  const waiting: Point[] = [from]
  const paint = (opened: OpenMask) => {
    const brush = maskBrush.get()
    const size = brush.size * opened.scale
    const step = Math.max(1, brush.size * editor.view.get().zoom * 0.15)
    for (const to of waiting.splice(0)) {
      const count = Math.max(1, Math.ceil(Math.hypot(to.x - last.x, to.y - last.y) / step))
      for (let at = 1; at <= count; at++) {
        const share = at / count
        const point = { x: last.x + (to.x - last.x) * share, y: last.y + (to.y - last.y) * share }
        const { x, y } = placeOnMask(editor, layer, opened, point)
        const dab: MaskBrush = { ...brush, size }
        paintLayerMaskDab(opened.canvas, x, y, dab)
      }
      last = to
    }
    painter.get()?.showMask(layer.id, opened.canvas)
  }
  const begun = openMask(editor, layer).then((opened) => {
    mask = opened
    if (!layer.psdLayerMask?.enabled)
      photo.runLive(
        changeChosen(photo.content.get(), new Set([layer.id]), label, (one) => ({
          ...one,
          psdLayerMask: placed(one, photo.content.get()),
        })),
        new Set([layer.id]),
      )
    paint(opened)
  })
  return {
    move: (at) => {
      waiting.push(at)
      if (mask) paint(mask)
    },
    end: () => void begun.then(() => mask && keepMask(editor, layer.id, mask)),
  }
}
