import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { columnEdges, type Handle, layoutSnapTargets, snapMoveOffset, snapResizeToColumnEdges } from './layoutGrids'

/** Things catch from so many pixels on the screen, whatever the zoom. */
export const catching = 6

const isClose = (one: number, other: number) => Math.abs(one - other) < 0.5
const guideAt = (start: number, size: number, targets: number[]) =>
  targets.find((target) => [start, start + size / 2, start + size].some((place) => isClose(place, target)))

/** How far a box moves that is dragged so far, and shows where it has caught. */
export function snapMove({ photo, view, guides }: PhotoEditor, box: Box, dx: number, dy: number) {
  const { width, height, grids = [], snapMode = 'auto' } = photo.content.get()
  const targets = layoutSnapTargets(grids, width, height, snapMode)
  const snapped = snapMoveOffset(box, dx, dy, targets, catching / view.get().zoom, snapMode)
  // What has caught may lie between two pixels; all else lies on one.
  const offset = {
    dx: snapped.dx === dx ? Math.round(dx) : snapped.dx,
    dy: snapped.dy === dy ? Math.round(dy) : snapped.dy,
  }
  guides.set({
    x: snapped.dx === dx ? undefined : guideAt(box.x + offset.dx, box.width, targets.x),
    y: snapped.dy === dy ? undefined : guideAt(box.y + offset.dy, box.height, targets.y),
  })
  return offset
}

/** The box whose side is dragged, caught on the columns. */
export function snapResize({ photo, view }: PhotoEditor, start: Box, proposed: Box, handle: Handle): Box {
  const { width, grids = [], snapMode = 'auto' } = photo.content.get()
  const edges = grids.some(({ enabled }) => enabled) ? columnEdges(grids, width, snapMode) : []
  return snapResizeToColumnEdges(start, proposed, handle, edges, catching / view.get().zoom)
}
