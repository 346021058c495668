import type { NewElement } from '~/shared/drawing/page/element'
import type { Box, Point } from '~/shared/drawing/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { boxOf, type MakeElement } from '~/modules/canvas/stage/gestures/drawGesture'
import { translations } from '~/packages/core/translations'
import { makeOnBoard } from '~/modules/canvas/whiteboard/makeOnBoard'
import { brushOf, nextColor } from './brush'
import { makeFrame } from './makeFrame'
import { newLine, newShape, newText, placedAt } from './newElements'

const shapes: Record<string, string> = { rectangle: 'rectangle', ellipse: 'ellipse', polygon: 'triangle', star: 'star' }

/** A click begins a line where it was made, as wide as its words. */
const lineFrom = (at: Point, { width = 0, height = 0 }: NewElement): Box => {
  return { x: at.x, y: at.y - height / 2, width, height }
}

/** Adds what a tool of the stage has drawn. A text is written at once. */
export function makeDrawn(editor: CanvasEditor): MakeElement {
  const { design } = editor
  return (tool, drawn, at) => {
    if ((editor.isWhiteboard || tool === 'section') && makeOnBoard(editor, tool, drawn, at)) return
    if (tool === 'frame') return makeFrame(editor, drawn && boxOf(drawn), at)
    const page = editor.pageBox()
    const { width, height } = page
    if (tool === 'line' || tool === 'arrow') {
      const side = Math.min(width, height) / 4
      const { from, to } = drawn ?? { from: at, to: { x: at.x + side, y: at.y } }
      editor.addElements([newLine(from, to, tool === 'arrow', brushOf(design))])
      return
    }
    const element =
      tool === 'text'
        ? newText(page, translations.t('editor:text.new', 'Text'), editor.isWhiteboard ? 0.022 : 0.04)
        : newShape(page, shapes[tool] ?? tool, nextColor(design))
    const box = drawn ? boxOf(drawn) : tool === 'text' ? lineFrom(at, element) : undefined
    const size = box && (tool === 'text' ? { width: box.width } : { width: box.width, height: box.height })
    // It grows from where somebody has pressed up to the edge of the page.
    const growing = tool === 'text' && !drawn && ({ textResize: 'auto-width', textAlign: 'left' } as const)
    const sized = { ...element, ...size, ...growing }
    const middle = box
      ? { x: box.x + box.width / 2, y: tool === 'text' ? box.y + (sized.height ?? 0) / 2 : box.y + box.height / 2 }
      : at
    // On a whiteboard it follows the ground, which may be dark.
    const placed = placedAt(editor.isWhiteboard ? { ...sized, fill: undefined } : sized, middle)
    if (tool === 'text') editor.addToWrite('text', placed)
    else editor.guardedAddElement(sized.type, placed)
  }
}
