import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Box } from '~/shared/drawing/page/element'
import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { contentBox, usualFontSize } from '~/shared/drawing/page/framedPage'
import type { Camera } from './Camera'

// How a page without an edge is looked at.

const isNarrow = ({ viewportWidth }: Camera) => viewportWidth < 640

/** The room between the bars, and how much smaller than itself an area is there; a single note is not enlarged. */
function fitted(camera: Camera, { width, height }: Box) {
  const [edge, bars] = isNarrow(camera) ? [16, 72] : [48, 76]
  const [wide, high] = [camera.viewportWidth - 2 * edge, camera.viewportHeight - 2 * bars]
  return { wide, high, zoom: camera.clampZoom(Math.min(1, wide / (width || 1), high / (height || 1))) }
}

function lookAt(camera: Camera, zoom: number, x: number, y: number): void {
  const { viewportWidth, viewportHeight } = camera
  camera.setState({ zoom, panX: viewportWidth / 2 / zoom - x, panY: viewportHeight / 2 / zoom - y })
}

const nowhere: Box = { x: 0, y: 0, width: 0, height: 0 }
const middleOf = ({ x, y, width, height }: Box) => ({ x: x + width / 2, y: y + height / 2 })

/** All that lies on the page. */
export function fitAll(camera: Camera, page: DesignPage): void {
  const area = contentBox(page) ?? nowhere
  const { x, y } = middleOf(area)
  lookAt(camera, fitted(camera, area).zoom, x, y)
}

/** The middles of all that has words. */
function writtenPlaces({ elements }: DesignPage) {
  const byId = new Map(elements.map((element) => [element.id, element]))
  const written = elements.filter(({ text, visible }) => text?.trim() && visible !== false)
  return written.map((element) => middleOf(pageBox(element, (id) => byId.get(id))))
}

/**
 * The first look: everything, as long as its words can be read. Else the words in the middle of it; where one side of it is
 * whole, nothing of that is given away.
 */
export function openAll(camera: Camera, page: DesignPage): void {
  const area = contentBox(page) ?? nowhere
  const { wide, high, zoom: whole } = fitted(camera, area)
  const places = writtenPlaces(page)
  const zoom = camera.clampZoom(Math.min(1, (isNarrow(camera) ? 10 : 5) / usualFontSize(page)))
  const middle = middleOf(area)
  if (whole >= zoom || !places.length) return fitAll(camera, page)
  const distance = ({ x, y }: { x: number; y: number }) => Math.hypot(x - middle.x, y - middle.y)
  const nearest = places.reduce((best, place) => (distance(place) < distance(best) ? place : best))
  const within = (at: number, start: number, size: number, room: number) =>
    size <= room ? start + size / 2 : Math.min(Math.max(at, start + room / 2), start + size - room / 2)
  return lookAt(
    camera,
    zoom,
    within(nearest.x, area.x, area.width, wide / zoom),
    within(nearest.y, area.y, area.height, high / zoom),
  )
}
