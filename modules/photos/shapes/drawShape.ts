import { addLayers } from '~/modules/photos/document/layerCommands'
import { rgbOf } from '~/modules/photos/model/layerColors'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { newShape } from './newShape'

/** A shape from where somebody presses to where they let go; a click gives one of a usual size. */
export function drawShape(editor: PhotoEditor, from: Point, nameOf: () => string): Partial<Press> {
  const { photo, view, shapeKind, colors, tool } = editor
  const content = photo.content.get()
  const start = toPhoto(view.get(), from)
  let id: string | undefined
  const draw = (to: Point, isEven: boolean, isLive: boolean) => {
    const made = newShape(shapeKind.get(), nameOf(), rgbOf(colors.get().front), start, to, isEven)
    const layer = { ...made, id: id ?? made.id }
    id = layer.id
    const change = addLayers(content, [layer])
    if (isLive) photo.runLive(change, new Set([id]))
    else photo.run(change)
  }
  return {
    move: (at, { shiftKey }) => draw(toPhoto(view.get(), at), shiftKey, true),
    end: (hasMoved) => {
      const size = Math.min(content.width, content.height) / 5
      if (hasMoved) photo.settle()
      else draw({ x: start.x + size, y: start.y + (shapeKind.get() === 'line' ? 0 : size) }, false, false)
      editor.tab.set('properties')
      tool.set('move')
    },
  }
}
