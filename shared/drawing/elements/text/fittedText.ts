import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { measureLine, measureText } from './measureText'
import { scaledText } from './scaledText'
import { textPathData } from './textPath'

const smallest = 8
const largest = 800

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
export function curveLength({
  textPath,
  width = 0,
  height = 0,
  textPathData: own,
  textPathCurvature,
}: CanvasElement): number {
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
