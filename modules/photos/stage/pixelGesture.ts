import { brushEffect } from '~/modules/photos/painting/brushEffect'
import { paintStroke } from '~/modules/photos/painting/paintStroke'
import { drawGradient } from '~/modules/photos/painting/drawGradient'
import { dragPattern } from '~/modules/photos/patterns/patternTool'
import { drawPen } from '~/modules/photos/pen/penGesture'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import {
  brushArea,
  brushOverThing,
  drawLasso,
  drawMarquee,
  drawPolygon,
} from '~/modules/photos/selections/drawSelection'
import { clickWand } from '~/modules/photos/selections/wand'
import type { PhotoToolId } from '~/modules/photos/tools/toolLayout'
import type { Point } from '~/shared/drawing/vectors/geometry'
import type { Press } from './useStageGestures'

type Begin = (editor: PhotoEditor, from: Point, event: PointerEvent) => Partial<Press>

const gestures: Partial<Record<PhotoToolId, Begin>> = {
  'marquee-rect': (editor, from, event) => drawMarquee(editor, 'rectangle', from, event),
  'marquee-ellipse': (editor, from, event) => drawMarquee(editor, 'ellipse', from, event),
  lasso: drawLasso,
  'polygon-lasso': (editor, _, event) => drawPolygon(editor, event),
  'magic-wand': (editor, _, event) => clickWand(editor, event),
  'quick-select': brushOverThing,
  'selection-brush': brushArea,
  brush: (editor, from, event) => paintStroke(editor, 'brush', from, event),
  eraser: (editor, from, event) => paintStroke(editor, 'eraser', from, event),
  healing: (editor, from, event) => paintStroke(editor, 'healing', from, event),
  'clone-stamp': (editor, from, event) => paintStroke(editor, 'clone-stamp', from, event),
  dodge: (editor, from) => brushEffect(editor, from, 'brighten'),
  burn: (editor, from) => brushEffect(editor, from, 'darken'),
  'effects-brush': (editor, from, event) => {
    const { effect } = editor.toolOptions.get()
    return effect === 'liquify' ? paintStroke(editor, 'liquify', from, event) : brushEffect(editor, from, effect)
  },
  pattern: dragPattern,
  pen: drawPen,
  gradient: (editor, from) => drawGradient(editor, from),
}

/** What tools do that select, paint, retouch or draw paths. */
export const pixelGesture = (editor: PhotoEditor, tool: PhotoToolId, from: Point, event: PointerEvent) =>
  gestures[tool]?.(editor, from, event)
