import { addLayers } from '~/modules/photos/document/layerCommands'
import { rgbOf } from '~/modules/photos/model/layerColors'
import { whitePixel } from '~/modules/photos/model/painted'
import { newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { selectionAsMask } from '~/modules/photos/selections/selectionAsMask'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { Point } from '~/shared/drawing/vectors/geometry'

const label = text('photos:step.gradient', 'Gradient')

/** From the front colour to the back one, on a layer of its own that shows where something is selected. */
export function drawGradient(editor: PhotoEditor, from: Point): Partial<Press> {
  const { photo, view, colors, toolOptions } = editor
  const content = photo.content.get()
  const { width, height } = content
  const start = toPhoto(view.get(), from)
  const [above] = photo.chosen.get()
  const mask = selectionAsMask(editor)
  const { front, back } = colors.get()
  const stops = [front, back].map((color, offset) => {
    const [r, g, b] = rgbOf(color)
    return { offset, r, g, b }
  })
  const name = translations.t(label.key, label.english)
  const made = newLayer(name, { x: 0, y: 0, width, height }, { src: whitePixel })
  let drawn: PhotoLayer | undefined
  async function finish(): Promise<void> {
    if (!drawn) return
    const psdLayerMask = await mask.catch(() => undefined)
    if (psdLayerMask)
      photo.runLive({ ...addLayers(content, [{ ...drawn, psdLayerMask }], above), label }, new Set([made.id]))
    photo.settle()
  }
  return {
    move(at) {
      const to = toPhoto(view.get(), at)
      const gradientOverlay = {
        enabled: true,
        gradientType: toolOptions.get().gradient,
        stops,
        x1: start.x / width,
        y1: start.y / height,
        x2: to.x / width,
        y2: to.y / height,
      }
      drawn = { ...made, effects: { gradientOverlay } }
      photo.runLive({ ...addLayers(content, [drawn], above), label }, new Set([made.id]))
    },
    giveUp: () => photo.settle(),
    end: () => photo.strokes.add({ kept: finish() }),
  }
}
