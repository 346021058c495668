import { layerInFitting, layersOnStage } from '~/modules/photos/fitting/openFitting'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { PhotoPainter } from './PhotoPainter'
import { followWheel } from './useStageGestures'

/** Draws the open photo on the stage and follows it, its view and the room there is. Gives back how to stop. */
export function mountPainter(
  editor: PhotoEditor,
  stage: HTMLElement,
  host: HTMLElement,
  ground: HTMLCanvasElement,
): () => void {
  const { photo, view, room, missing, drawn, painter, fit, tool, fitting } = editor
  const content = () => ({ ...photo.content.get(), layers: layersOnStage(editor) })
  const made = new PhotoPainter(host, ground, content(), view.get(), {
    onPicture: (src, isThere) => {
      if (missing.get().has(src) !== isThere) return
      const next = new Set(missing.get())
      if (isThere) next.delete(src)
      else next.add(src)
      missing.set(next)
    },
    onDrawn: () => drawn.set(drawn.get() + 1),
  })
  painter.set(made)
  const measure = () => {
    const [before, now] = [room.get(), { width: stage.clientWidth, height: stage.clientHeight }]
    const { zoom, x, y } = view.get()
    const isFitted = before.width === 0 || editor.isFitted()
    room.set(now)
    // What was seen in the middle stays there.
    if (isFitted) fit()
    else view.set({ zoom, x: x + (now.width - before.width) / 2, y: y + (now.height - before.height) / 2 })
    made.setView(view.get(), room.get())
  }
  const sizes = new ResizeObserver(measure)
  sizes.observe(stage)
  const theme = new MutationObserver(() => made.redrawGround())
  theme.observe(document.documentElement, { attributeFilter: ['class'] })
  let hidden = layerInFitting(editor)
  const showFitted = () => {
    const next = layerInFitting(editor)
    if (next !== hidden) made.setContent(content())
    hidden = next
  }
  const stops = [
    photo.content.subscribe(() => made.setContent(content())),
    tool.subscribe(showFitted),
    fitting.subscribe(showFitted),
    photo.changing.subscribe(() => made.setChanging(photo.changing.get())),
    view.subscribe(() => made.setView(view.get(), room.get())),
    followWheel(stage, editor),
    () => sizes.disconnect(),
    () => theme.disconnect(),
  ]
  return () => {
    stops.forEach((stop) => stop())
    painter.set(undefined)
    made.destroy()
  }
}
