import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { boxAfter, unionOf } from '~/shared/drawing/vectors/geometry'
import { drawPage } from '~/shared/drawing/page/drawPagePicture'
import { withoutEmptyPlaces } from '~/shared/drawing/page/emptyPlaces'
import { exportCanvasToPngBlob } from './exportCanvasToPngBlob'
import { trimmedCanvas } from './trimmedCanvas'

/** Sharp in print, and no larger than browsers can draw. */
const [sharpness, longestSide] = [2, 4096]

/** Elements as a PNG file without the page on which they lie, with all that reaches out of their boxes, as shadows do. */
export async function exportElements(elements: CanvasElement[]): Promise<Blob> {
  const ids = new Set(elements.map(({ id }) => id))
  const isRoot = ({ parentId }: CanvasElement) => !parentId || !ids.has(parentId)
  const roots = elements.filter(isRoot)
  const boxes = roots.map((root) => boxAfter(elementMatrix(root), root.width ?? 0, root.height ?? 0))
  const bounds = unionOf(boxes) ?? { x: 0, y: 0, width: 0, height: 0 }
  const room = Math.max(64, bounds.width / 4, bounds.height / 4)
  const size = { width: Math.ceil(bounds.width + 2 * room), height: Math.ceil(bounds.height + 2 * room) }
  const placed = elements.map((element) =>
    isRoot(element)
      ? { ...element, x: (element.x ?? 0) - bounds.x + room, y: (element.y ?? 0) - bounds.y + room }
      : element,
  )
  const scale = Math.min(sharpness, longestSide / Math.max(size.width, size.height))
  const ground = { type: 'color' as const, color: 'transparent' }
  const page = { id: '', name: '', ...size, background: ground, elements: placed }
  return exportCanvasToPngBlob(trimmedCanvas(await drawPage(withoutEmptyPlaces(page), Math.round(size.width * scale))))
}
