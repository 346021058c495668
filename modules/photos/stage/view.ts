import type { Box, Point } from '~/shared/drawing/vectors/geometry'

/** Where the corner of the photo lies on the stage, and how large one of its pixels is there. */
export type View = { zoom: number; x: number; y: number }
export type Size = { width: number; height: number }

const [smallest, largest] = [0.02, 32]
const withinZoom = (zoom: number) => Math.min(largest, Math.max(smallest, zoom))

/** All of it in the middle, never larger than it is. */
export function fitView(room: Size, photo: Size): View {
  const edge = room.width < 600 ? 16 : 48
  const zoom = withinZoom(Math.min((room.width - 2 * edge) / photo.width, (room.height - 2 * edge) / photo.height, 1))
  return { zoom, x: (room.width - photo.width * zoom) / 2, y: (room.height - photo.height * zoom) / 2 }
}

export const isSameView = (one: View, other: View) =>
  Math.abs(one.zoom - other.zoom) < 0.0001 && Math.abs(one.x - other.x) < 1 && Math.abs(one.y - other.y) < 1

/** The point of the photo under `at` stays where it is. */
export function zoomAround(view: View, zoom: number, at: Point): View {
  const next = withinZoom(zoom)
  const factor = next / view.zoom
  return { zoom: next, x: at.x - (at.x - view.x) * factor, y: at.y - (at.y - view.y) * factor }
}

export const toPhoto = ({ zoom, x, y }: View, point: Point): Point => ({
  x: (point.x - x) / zoom,
  y: (point.y - y) / zoom,
})

export const toStage = ({ zoom, x, y }: View, box: Box): Box => ({
  x: box.x * zoom + x,
  y: box.y * zoom + y,
  width: box.width * zoom,
  height: box.height * zoom,
})

const steps = [0.02, 0.05, 0.1, 0.16, 0.25, 0.33, 0.5, 0.67, 1, 1.5, 2, 3, 4, 6, 8, 12, 16, 24, 32]

/** The next zoom of the usual ones. */
export const zoomStep = (zoom: number, direction: 1 | -1): number =>
  (direction === 1 ? steps.find((step) => step > zoom * 1.01) : steps.findLast((step) => step < zoom * 0.99)) ?? zoom
