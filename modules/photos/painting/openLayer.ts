import type { LayerOrder, Placing, ShownPicture } from '~/modules/photos/desk/deskOrders'
import { isLocked } from '~/modules/photos/model/layerTree'
import { clearPixel, type Painted } from '~/modules/photos/model/painted'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { middleOf } from '~/modules/photos/model/turned'
import { unpackPixels } from '~/modules/photos/pixels/pictureWork'
import { readPixels } from '~/modules/photos/pixels/pixelFiles'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Size } from '~/modules/photos/stage/view'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'

const all: Box = { x: 0, y: 0, width: 1, height: 1 }

/** Whether a layer has pixels of its own that can be worked on where they lie. */
export const hasPixels = ({ type, src, children, warpCorners, pattern }: PhotoLayer): boolean =>
  type === 'raster-layer' && Boolean(src) && !children && !warpCorners && !pattern

export const canPaintOn = ({ photo }: PhotoEditor, layer: PhotoLayer | undefined): layer is PhotoLayer =>
  layer !== undefined && hasPixels(layer) && !isLocked(photo.content.get().layers, layer.id)

/** Whether a layer was begun empty: what is retouched on it is what is seen through it. */
export const holdsOnlyPaint = ({ src }: PhotoLayer): boolean => src === clearPixel

/** The layer that somebody has chosen. Without one, and where that only changes colours, the one that is seen there. */
export function layerForTool({ photo, painter, chosenLayers }: PhotoEditor, at: Point): PhotoLayer | undefined {
  const [chosen] = chosenLayers()
  if (chosen && chosen.type !== 'adjustment-layer' && !photo.isFirstChoice()) return chosen
  return painter.get()?.layerAt(photo.content.get().layers, at.x, at.y) ?? chosen
}

/** The layer that the worker holds just now, as far as it knows it. */
type Held = { id: string; src?: string; painted?: Painted; raster: Size }
const held = new WeakMap<PhotoEditor, Held>()

/** How the raster of a layer lies in the photo. */
export function placingOf({ bounds, srcCrop = all, rotation = 0 }: PhotoLayer, raster: Size): Placing {
  const [scaleX, scaleY] = [bounds.width / srcCrop.width / raster.width, bounds.height / srcCrop.height / raster.height]
  const middle = middleOf(bounds)
  const x = bounds.x - (srcCrop.x / srcCrop.width) * bounds.width - middle.x
  const y = bounds.y - (srcCrop.y / srcCrop.height) * bounds.height - middle.y
  const angle = (rotation * Math.PI) / 180
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)]
  return [
    scaleX * cosine,
    scaleX * sine,
    -scaleY * sine,
    scaleY * cosine,
    middle.x + x * cosine - y * sine,
    middle.y + x * sine + y * cosine,
  ]
}

/** Where a point of the photo lies in the raster of a layer. */
export function placeOnLayer([a, b, c, d, e, f]: Placing, { x, y }: Point): Point {
  const size = a * d - b * c
  return { x: (d * (x - e) - c * (y - f)) / size, y: (a * (y - f) - b * (x - e)) / size }
}

/** How many pixels of the layer one of the photo is. */
export const scaleOnLayer = ([a, b, c, d]: Placing): number => 1 / Math.sqrt(Math.abs(a * d - b * c))

export const bitmapOf = async (src: string) => {
  const { image } = await unpackPixels(src, Infinity)
  return image instanceof ImageBitmap ? image : createImageBitmap(image as HTMLCanvasElement)
}

/** A picture that is drawn much larger than it is gets finer pixels for the paint. */
function rasterOf({ bounds, srcCrop = all, painted }: PhotoLayer, picture: Size): Size {
  if (painted) return { width: painted.width, height: painted.height }
  const wanted = Math.min(12_000, Math.round(bounds.width / srcCrop.width))
  if (picture.width >= wanted * 0.9) return { width: picture.width, height: picture.height }
  const high = Math.round((wanted * (bounds.height / srcCrop.height)) / (bounds.width / srcCrop.width))
  return { width: wanted, height: Math.max(1, high) }
}

/** Tiles in which two states differ. */
async function changedTiles(before: Painted | undefined, after: Painted | undefined): Promise<LayerOrder['tiles']> {
  const [old, now] = [before?.tiles ?? {}, after?.tiles ?? {}]
  const keys = [...new Set([...Object.keys(old), ...Object.keys(now)])].filter((key) => old[key] !== now[key])
  return Promise.all(
    keys.map(async (key) => {
      const address = now[key]
      return { key, image: address ? await createImageBitmap(await readPixels(address)) : undefined }
    }),
  )
}

/** Gives the worker the pixels of a layer, as far as it doesn't hold them yet. */
export async function openLayer(editor: PhotoEditor, layer: PhotoLayer): Promise<{ raster: Size; placing: Placing }> {
  const { desk } = editor
  const known = held.get(editor)
  const isKnown = known?.id === layer.id && known.src === layer.src && desk.isOpen()
  const base = isKnown || !layer.src ? undefined : await bitmapOf(layer.src)
  const raster = isKnown ? known.raster : rasterOf(layer, base ?? { width: 1, height: 1 })
  const placing = placingOf(layer, raster)
  const tiles = await changedTiles(isKnown ? known.painted : undefined, layer.painted)
  const images = [base, ...tiles.map(({ image }) => image)].filter((image) => image !== undefined)
  held.set(editor, { id: layer.id, src: layer.src, painted: layer.painted, raster })
  void desk.ask({ kind: 'layer', layer: { ...raster, base, tiles, placing } }, images)
  return { raster, placing }
}

/** The worker has made this state itself. */
export function noteHeld(editor: PhotoEditor, id: string, painted: Painted): void {
  const known = held.get(editor)
  if (known?.id === id) held.set(editor, { ...known, painted })
}

const patience = 15_000

/** Gets the stage ready to show what changes on a layer. Just after the opening its picture may still be on the way. */
export async function showOnStage(
  { painter, drawn }: PhotoEditor,
  id: string,
  raster: Size,
): Promise<ShownPicture | undefined> {
  const began = performance.now()
  let shown = painter.get()?.startPainting(id, raster)
  while (!shown && performance.now() - began < patience) {
    await new Promise<void>((resolve) => {
      const waiting = setTimeout(resolve, 500)
      const stop = drawn.subscribe(() => {
        clearTimeout(waiting)
        stop()
        resolve()
      })
    })
    shown = painter.get()?.startPainting(id, raster)
  }
  return shown
}
