import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type Box, type Point, unionOf } from '~/shared/drawing/vectors/geometry'
import { groupPagesByFigmaPage, ownGroup } from './pageGroups'

export type BoardPlacement = Box & { pageId: string }
type Layout = { pageIds: string[]; direction: 'horizontal' | 'vertical'; gutter: number }

/** Pages side by side, or one below the other. */
export function layoutBoardPages(pages: DesignPage[], { pageIds, direction, gutter }: Layout): BoardPlacement[] {
  const byId = new Map(pages.map((page) => [page.id, page]))
  let next = 0
  return pageIds.flatMap((pageId) => {
    const { width, height } = byId.get(pageId) ?? {}
    if (width === undefined || height === undefined) return []
    const isRow = direction === 'horizontal'
    const placement = { pageId, x: isRow ? next : 0, y: isRow ? 0 : next, width, height }
    next += (isRow ? width : height) + gutter
    return placement
  })
}

/** Longer than this many times their other side, pages stand below each other. */
const long = 2.5

const placeInFile = ({ figmaSourceInfo: { originalX: x, originalY: y } = {} }: DesignPage): Point | undefined =>
  x === undefined || y === undefined ? undefined : { x, y }

/** Where each page lies on the board: where it was put by hand, else where it was in its file, else in line below those. */
export function boardPlaces(pages: DesignPage[]): BoardPlacement[] {
  const { width = 1, height = 1 } = pages[0] ?? {}
  const [shorter, longer] = [Math.min(width, height), Math.max(width, height)]
  const gutter = Math.round(longer / 12)
  const fromFile = pages.flatMap((page) => {
    const place = placeInFile(page)
    return place ? { pageId: page.id, ...place, width: page.width, height: page.height } : []
  })
  const area = unionOf(fromFile)
  const line = layoutBoardPages(pages, {
    pageIds: pages.filter((page) => !placeInFile(page)).map(({ id }) => id),
    direction: longer > long * shorter ? 'vertical' : 'horizontal',
    gutter,
  }).map((place) => (area ? { ...place, x: area.x + place.x, y: area.y + area.height + gutter + place.y } : place))
  const places = new Map([...fromFile, ...line].map((place) => [place.pageId, place]))
  return pages.flatMap(({ id, spreadPosition }) => {
    const place = places.get(id)
    return place ? { ...place, ...spreadPosition } : []
  })
}

/** What a copy takes over of a page: not its place on the board, where it would lie on the first one. */
export function withoutPlace(page: DesignPage): DesignPage {
  const { spreadPosition: _place, figmaSourceInfo: { figmaPageId, figmaPageName } = {}, ...rest } = page
  return figmaPageId ? { ...rest, figmaSourceInfo: { figmaPageId, figmaPageName } } : rest
}

/** Around the pages that came from the first page of a Figma file, with some room; nothing where none did. */
export function getImportedPagesBounds(pages: DesignPage[]): Box | undefined {
  const group = groupPagesByFigmaPage(pages).find(({ id }) => id !== ownGroup)
  const area = group && unionOf(boardPlaces(pages).filter(({ pageId }) => group.pageIds.includes(pageId)))
  if (!area) return undefined
  const room = Math.max(area.width, area.height) / 10
  return { x: area.x - room, y: area.y - room, width: area.width + 2 * room, height: area.height + 2 * room }
}
