import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Box } from '~/shared/drawing/vectors/geometry'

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

/** Where each page lies on the board: where it was put by hand, else where it was in its file, else in line. */
export function boardPlaces(pages: DesignPage[]): BoardPlacement[] {
  const { width = 1, height = 1 } = pages[0] ?? {}
  const [shorter, longer] = [Math.min(width, height), Math.max(width, height)]
  const placements = layoutBoardPages(pages, {
    pageIds: pages.map(({ id }) => id),
    direction: longer > long * shorter ? 'vertical' : 'horizontal',
    gutter: Math.round(longer / 12),
  })
  return placements.map((placement, index) => {
    const { spreadPosition, figmaSourceInfo: { originalX: x, originalY: y } = {} } = pages[index] ?? {}
    return { ...placement, ...(x !== undefined && y !== undefined && { x, y }), ...spreadPosition }
  })
}
