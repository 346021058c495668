import type { Box, Point } from '~/modules/create/services/page/element'
import { applyMatrix, type Matrix, multiply, pageBox, pageMatrix, unionOf } from '~/modules/canvas/document/geometry'
import type { StageView } from '~/modules/canvas/stage/stageView'

/** A box on the screen, perhaps turned: what its own corner, width and height become. */
export type Frame = { matrix: Matrix; width: number; height: number }

export function frameOf(view: StageView, id: string): Frame | undefined {
  const element = view.preview.find(id)
  if (!element) return undefined
  const { width = 0, height = 0 } = element
  return { matrix: multiply(view.design.camera.viewProjMatrix, pageMatrix(element, view.preview.find)), width, height }
}

export const frameOfBox = (view: StageView, { x, y, width, height }: Box): Frame => ({
  matrix: multiply(view.design.camera.viewProjMatrix, { a: 1, b: 0, c: 0, d: 1, e: x, f: y }),
  width,
  height,
})

/** Around all that is chosen; one element alone keeps its own turned box. */
export function selectionFrame(view: StageView, ids: string[]): Frame | undefined {
  const [only] = ids
  if (only && ids.length === 1) return frameOf(view, only)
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

export const outlineOf = (frame: Frame | undefined): string =>
  frame
    ? `M${corners
        .map((corner) => pointOf(frame, corner))
        .map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`)
        .join('L')}Z`
    : ''
