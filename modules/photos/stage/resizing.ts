import type { Handle } from '~/modules/photos/grids/layoutGrids'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'

export const handles: Handle[] = ['nw', 'n', 'ne', 'e', 'se', 's', 'sw', 'w']

const angles: Record<Handle, number> = { e: 0, se: 45, s: 90, sw: 135, w: 180, nw: 225, n: 270, ne: 315 }
const oneWay = ['e', 'se', 's', 'sw', 'w', 'nw', 'n', 'ne']
const twoWay = ['ew', 'nwse', 'ns', 'nesw']

/** The pointer shows where a handle leads, also on a layer that is turned. */
export function resizeCursor(handle: Handle, rotation: number): string {
  const angle = (((angles[handle] + rotation) % 360) + 360) % 360
  const index = Math.round(angle / 45) % 8
  return handle.length === 2 ? `${oneWay[index]}-resize` : `${twoWay[index % 4]}-resize`
}

/** Where a handle lies on its box, in shares of it. */
export const placeOfHandle = (handle: Handle): Point => ({
  x: handle.endsWith('w') ? 0 : handle.endsWith('e') ? 1 : 0.5,
  y: handle.startsWith('n') ? 0 : handle.startsWith('s') ? 1 : 0.5,
})

export type Resizing = { isEven: boolean; isFromMiddle: boolean }

/** A box of which one handle was dragged so far, measured in its own frame. */
export function dragHandle(box: Box, handle: Handle, dx: number, dy: number, { isEven, isFromMiddle }: Resizing): Box {
  const { x, y } = placeOfHandle(handle)
  const [across, down] = [x * 2 - 1, y * 2 - 1]
  const factor = isFromMiddle ? 2 : 1
  let width = box.width + across * dx * factor
  let height = box.height + down * dy * factor
  if (isEven) {
    const shares = [...(across ? [width / box.width] : []), ...(down ? [height / box.height] : [])]
    // The side that was dragged further leads.
    const share = shares.reduce((one, other) => (Math.abs(other - 1) > Math.abs(one - 1) ? other : one))
    width = box.width * share
    height = box.height * share
  }
  width = Math.max(1, Math.round(width))
  height = Math.max(1, Math.round(height))
  const start = (from: number, before: number, after: number, side: number) =>
    from + (before - after) * (isFromMiddle || side === 0 ? 0.5 : side < 0 ? 1 : 0)
  return { x: start(box.x, box.width, width, across), y: start(box.y, box.height, height, down), width, height }
}
