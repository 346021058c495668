import { unionOf } from '~/shared/drawing/vectors/geometry'
import type { DesignPage } from './designPage'
import type { Box, CanvasElement } from './element'
import { pageBox } from './elementGeometry'

/** Around everything, so that nothing touches the edge of a picture. */
const room = 48
/** The ground of a page without an edge, wherever it is not that of the theme. */
export const paper = '#f7f7f5'

/** What an element covers; a connector may lead beyond its box. */
function boxesOf(element: CanvasElement, find: (id: string) => CanvasElement | undefined): Box[] {
  const { x = 0, y = 0, connectorPoints = [] } = element
  const points = connectorPoints.map((point) => ({ x: point.x + x, y: point.y + y, width: 0, height: 0 }))
  return points.length ? points : [pageBox(element, find)]
}

/** Around all that lies on a page, members of containers included; nothing for an empty one. */
export function contentBox({ elements }: DesignPage): Box | undefined {
  const byId = new Map(elements.map((element) => [element.id, element]))
  const find = (id: string) => byId.get(id)
  const isShown = ({ visible, parentId = '' }: CanvasElement): boolean => {
    const container = find(parentId)
    return visible !== false && (!container || isShown(container))
  }
  return unionOf(elements.filter(isShown).flatMap((element) => boxesOf(element, find)))
}

/** On an open canvas a section only holds things together: its title is for those who work there. */
export const withoutTitles = (page: DesignPage): DesignPage => ({
  ...page,
  elements: page.elements.map((element) => (element.type === 'section' ? { ...element, name: '' } : element)),
})

const known = new WeakMap<DesignPage, DesignPage>()

function framed(page: DesignPage): DesignPage {
  const box = contentBox(page)
  const background = { ...page.background, type: 'color', color: paper } as const
  if (!box) return { ...page, background }
  const ids = new Set(page.elements.map(({ id }) => id))
  const [x, y] = [Math.round(room - box.x), Math.round(room - box.y)]
  const shown = page.elements.some(({ type }) => type === 'frame') ? withoutTitles(page) : page
  const elements = shown.elements.map((element) =>
    element.parentId && ids.has(element.parentId)
      ? element
      : { ...element, x: (element.x ?? 0) + x, y: (element.y ?? 0) + y },
  )
  const size = { width: Math.ceil(box.width + 2 * room), height: Math.ceil(box.height + 2 * room) }
  return { ...page, ...size, background, elements, origin: { x: -x, y: -y } }
}

/**
 * A page as pictures, files and visitors have it. One without an edge gets one around all that lies on it; others are the
 * very same.
 */
export function framedPage(page: DesignPage): DesignPage {
  if (!page.isEndless || page.origin) return page
  const next = known.get(page) ?? framed(page)
  known.set(page, next)
  return next
}

/** How large most words of a page are. */
export function usualFontSize({ elements }: DesignPage): number {
  const sizes = elements.flatMap(({ text, fontSize = 16, visible }) =>
    text?.trim() && visible !== false ? fontSize : [],
  )
  return sizes.toSorted((first, second) => first - second)[Math.floor(sizes.length / 2)] ?? 16
}
