import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { text } from '~/packages/core/text'
import { textPathData } from '~/shared/drawing/elements/text/textPath'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'

import { measureLine, measureText } from '~/shared/drawing/elements/text/measureText'
import { scaledText } from './scaledText'

const smallest = 8
const largest = 800
const label = text('editor:history.fitText', 'Fit text')

/** The largest whole size at which a text is no higher than its box; the smallest where none fits. */
export function fitFontSizeToBox(
  heightAt: (fontSize: number) => number,
  height: number,
  maximum = largest,
  minimum = smallest,
): number {
  let [low, high, best] = [minimum, maximum, minimum]
  while (low <= high) {
    const middle = Math.floor((low + high) / 2)
    if (heightAt(middle) <= height) {
      best = middle
      low = middle + 1
    } else high = middle - 1
  }
  return best
}

/** How much of a line has room on the curve of a text. */
function curveLength({ textPath, width = 0, height = 0, textPathData: own, textPathCurvature }: CanvasElement): number {
  const path = document.createElementNS('http://www.w3.org/2000/svg', 'path')
  path.setAttribute('d', textPathData(textPath, width, height, own, textPathCurvature))
  return path.getTotalLength() * 0.98
}

/** A text at the largest size at which its lines fit its box, or its one line the curve; if asked, only where it is too large. */
export function fittedText(element: CanvasElement, onlySmaller = false): ElementPatch | undefined {
  const { height = 0, fontSize: now = 16, text, textPath } = element
  if (!height || !text?.trim()) return undefined
  const [measure, room] = textPath ? [measureLine, curveLength(element)] : [measureText, height]
  if (onlySmaller && measure(element) <= room) return undefined
  const sized = (fontSize: number) => ({ ...element, ...scaledText(element, fontSize / now) })
  const fontSize = fitFontSizeToBox((size) => measure(sized(size)), room)
  return scaledText(element, fontSize / now)
}

/** Gives texts the largest size at which they fit their boxes. The boxes stay as they are. */
export async function fitTextToBox({ design }: Pick<CanvasEditor, 'design'>, ids: string[]): Promise<void> {
  // In a typeface that is still on its way every size would be wrong.
  await document.fonts.ready
  const { store, state } = design
  design.run(
    updateElements(
      store,
      state.get().pageId,
      ids,
      (element) => {
        const fitted = fittedText(element)
        return fitted && { ...fitted, autoHeight: false }
      },
      label,
    ),
  )
}
