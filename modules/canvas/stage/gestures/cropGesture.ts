import { updateElements } from '~/modules/canvas/commands/changeElements'
import { pageMatrix } from '~/shared/drawing/page/elementGeometry'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { text } from '~/packages/core/text'
import { computeImageCropRect } from '~/shared/drawing/elements/image/imageCrop'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { CanvasElement, Point } from '~/shared/drawing/page/element'
import type { Crop } from '~/shared/drawing/page/pictureFields'
import { applyMatrix, invert } from '~/shared/drawing/vectors/geometry'
import type { Gesture } from './gesture'

const label = text('editor:history.crop', 'Section of the image')

/** A picture that was moved by so much. What it covers of its frame stays covered. */
export function movedCrop(crop: Crop | undefined, frame: CanvasElement, natural: Size, way: Point): Crop {
  const { width = 0, height = 0 } = frame
  const start: Crop = { ...crop, enabled: true, scale: crop?.enabled ? crop.scale : 100 }
  const rect = computeImageCropRect(start, { width, height }, natural)
  if (!rect) return start
  const within = (place: number, room: number) => Math.min(Math.max(place, Math.min(room, 0)), Math.max(room, 0))
  const rooms = { x: width - rect.width, y: height - rect.height }
  const [x, y] = [within(rect.x + way.x, rooms.x), within(rect.y + way.y, rooms.y)]
  if (start.usePixelOffset) return { ...start, offsetXPx: x, offsetYPx: y }
  const share = (place: number, room: number) => (Math.abs(room) < 0.01 ? 0 : 50 - (place / room) * 100)
  return { enabled: true, scale: start.scale, offsetX: share(x, rooms.x), offsetY: share(y, rooms.y) }
}

type Size = { width: number; height: number }

/** Moves a picture within its frame, which stays where it is. */
export function cropGesture({ design }: StageView, id: string, start: Point): Gesture | undefined {
  const { store, state } = design
  const element = store.find(id)
  if (!element) return undefined
  const { pageId } = state.get()
  const toOwn = { ...invert(pageMatrix(element, store.find)), e: 0, f: 0 }
  const picture = new Image()
  picture.src = resolveMediaSrc(element.imageSrc ?? element.src)
  const set = (imageCrop: Crop | undefined) => design.runLive(updateElements(store, pageId, [id], { imageCrop }, label))
  return {
    move({ world }) {
      const natural = { width: picture.naturalWidth, height: picture.naturalHeight }
      if (!natural.width) return
      const way = applyMatrix(toOwn, { x: world.x - start.x, y: world.y - start.y })
      set(movedCrop(element.imageCrop, element, natural, way))
    },
    end: design.settle,
    cancel() {
      set(element.imageCrop)
      design.settle()
    },
  }
}
