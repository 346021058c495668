import type { Box, Point } from '~/shared/drawing/page/element'
import { pageBox, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix, type Matrix, multiply, unionOf } from '~/shared/drawing/vectors/geometry'
import type { PageBoxes } from '~/modules/canvas/stage/elementBoxes'
import type { StageView } from '~/modules/canvas/stage/stageView'

/** A box on the screen, perhaps turned: what its own corner, width and height become. */
export type Frame = { matrix: Matrix; width: number; height: number }

export function frameOf(view: StageView, id: string, { find } = view.preview): Frame | undefined {
  const element = find(id)
  if (!element) return undefined
  const { width = 0, height = 0 } = element
  return { matrix: multiply(view.design.camera.viewProjMatrix, pageMatrix(element, find)), width, height }
}

/** What is marked of an element on the screen: its frame, and of a connector its way. */
export function markOf(view: StageView, id: string): string {
  const element = view.preview.find(id)
  if (element?.type !== 'connector') return outlineOf(frameOf(view, id))
  const { x = 0, y = 0, connectorPoints = [] } = element
  return connectorPoints
    .map((point) => view.design.camera.worldToScreen(x + point.x, y + point.y))
    .map((point, index) => `${index ? 'L' : 'M'}${point.x.toFixed(1)} ${point.y.toFixed(1)}`)
    .join('')
}

export const frameOfBox = (view: StageView, { x, y, width, height }: Box): Frame => ({
  matrix: multiply(view.design.camera.viewProjMatrix, { a: 1, b: 0, c: 0, d: 1, e: x, f: y }),
  width,
  height,
})

const known = new WeakMap<string[], { boxes: PageBoxes; bounds?: Box }>()

/** Around elements of the page. Each frame asks while they are chosen. */
function boundsOf(boxes: PageBoxes, ids: string[]): Box | undefined {
  const kept = known.get(ids)
  if (kept?.boxes === boxes) return kept.bounds
  const bounds = unionOf(ids.flatMap((id) => boxes.boxOf(id) ?? []))
  known.set(ids, { boxes, bounds })
  return bounds
}

/** Around all that is chosen; one element alone keeps its own turned box. */
export function selectionFrame(view: StageView, ids: string[]): Frame | undefined {
  const [only] = ids
  if (only && ids.length === 1) return frameOf(view, only)
  const way = view.preview.wayOf(ids)
  const still = way && boundsOf(view.boxes(), ids)
  if (still) return frameOfBox(view, { ...still, x: still.x + way.x, y: still.y + way.y })
  const elements = ids.flatMap((id) => view.preview.find(id) ?? [])
  const bounds = unionOf(elements.map((element) => pageBox(element, view.preview.find)))
  return bounds && frameOfBox(view, bounds)
}

export const pointOf = ({ matrix, width, height }: Frame, share: Point): Point =>
  applyMatrix(matrix, { x: width * share.x, y: height * share.y })

const corners = [
  { x: 0, y: 0 },
  { x: 1, y: 0 },
  { x: 1, y: 1 },
  { x: 0, y: 1 },
]

/** The corner that is seen furthest down and to the right, however the frame is turned or mirrored. */
export const lastCorner = (frame: Frame): Point =>
  corners
    .map((corner) => pointOf(frame, corner))
    .reduce((last, corner) => (corner.x + corner.y > last.x + last.y ? corner : last))

export const outlineOf = (frame: Frame | undefined): string =>
  frame
    ? `M${corners
        .map((corner) => pointOf(frame, corner))
        .map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`)
        .join('L')}Z`
    : ''
