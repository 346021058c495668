import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { Box, CanvasElement } from '~/modules/create/services/page/element'
import { membersByContainer } from '~/modules/create/services/page/elementTree'
import {
  boxAfter,
  elementMatrix,
  identity,
  type Matrix,
  multiply,
  overlaps,
  unionOf,
} from '~/modules/canvas/document/geometry'

export type PageBoxes = {
  /** Around an element on its page, without what reaches out of it. */
  boxOf: (id: string) => Box | undefined
  /** Elements that show something in an area, with the containers in which they lie. */
  within: (area: Box) => string[]
}

const cellsAcross = 32
/** An element over more cells than these is looked at every time. */
const mostCells = 64

type Cells = { left: number; right: number; top: number; bottom: number }

function cellsOf({ x, y, width, height }: Box, size: number): Cells {
  const cell = (value: number) => Math.floor(value / size)
  return { left: cell(x), right: cell(x + width), top: cell(y), bottom: cell(y + height) }
}

function forEachCell({ left, right, top, bottom }: Cells, visit: (key: string) => void): void {
  for (let column = left; column <= right; column += 1) {
    for (let row = top; row <= bottom; row += 1) visit(`${column},${row}`)
  }
}

const countOf = ({ left, right, top, bottom }: Cells) => (right - left + 1) * (bottom - top + 1)

/** The boxes of a page in a grid, so that a search looks only at what lies near. */
export function indexBoxes(elements: CanvasElement[], pageSize: number): PageBoxes {
  const members = membersByContainer(elements)
  const boxes = new Map<string, Box>()
  const reaches = new Map<string, Box>()
  const size = Math.max(pageSize / cellsAcross, 1)
  const grid = new Map<string, string[]>()
  const large: string[] = []

  function add(element: CanvasElement, container: Matrix): Box {
    const matrix = multiply(container, elementMatrix(element))
    const box = boxAfter(matrix, element.width ?? 0, element.height ?? 0)
    const inner = (members.get(element.id) ?? []).map((member) => add(member, matrix))
    const reach = inner.length ? (unionOf([box, ...inner]) ?? box) : box
    boxes.set(element.id, box)
    reaches.set(element.id, reach)
    const cells = cellsOf(reach, size)
    if (!(countOf(cells) <= mostCells)) large.push(element.id)
    else {
      forEachCell(cells, (key) => {
        const cell = grid.get(key)
        if (cell) cell.push(element.id)
        else grid.set(key, [element.id])
      })
    }
    return reach
  }
  for (const element of members.get('') ?? []) add(element, identity)

  function candidates(area: Box): Iterable<string> {
    const cells = cellsOf(area, size)
    if (countOf(cells) > grid.size) return reaches.keys()
    const found = new Set(large)
    forEachCell(cells, (key) => {
      for (const id of grid.get(key) ?? []) found.add(id)
    })
    return found
  }

  return {
    boxOf: (id) => boxes.get(id),
    within: (area) =>
      Array.from(candidates(area)).filter((id) => {
        const reach = reaches.get(id)
        return reach && overlaps(reach, area)
      }),
  }
}

/** The boxes of the pages as they are now; a page is looked through again after it changed. */
export function createElementBoxes(store: DesignStore): (pageId: string) => PageBoxes {
  let known: { elements: CanvasElement[]; boxes: PageBoxes } | undefined
  return (pageId) => {
    const { elements = [], width = 0, height = 0 } = store.page(pageId) ?? {}
    if (known?.elements !== elements) known = { elements, boxes: indexBoxes(elements, Math.max(width, height)) }
    return known.boxes
  }
}
