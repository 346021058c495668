import type { DesignStore } from '~/modules/canvas/document/designStore'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'
import type { Box, CanvasElement } from '~/shared/drawing/page/element'
import { membersByContainer } from '~/shared/drawing/page/elementTree'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { boxAfter, identity, type Matrix, multiply, overlaps, unionOf } from '~/shared/drawing/vectors/geometry'

export type PageBoxes = {
  /** Around an element on its page, without what reaches out of it. */
  boxOf: (id: string) => Box | undefined
  /** Elements that show something in an area, with the containers in which they lie. */
  within: (area: Box) => string[]
}

const cellsAcross = 32
/** An element over more cells than these is looked at every time. */
const mostCells = 64
/** So far apart are the numbers of columns. */
const mostRows = 1e6

type Cells = { left: number; right: number; top: number; bottom: number }

function cellsOf({ x, y, width, height }: Box, size: number): Cells {
  const cell = (value: number) => Math.floor(value / size)
  return { left: cell(x), right: cell(x + width), top: cell(y), bottom: cell(y + height) }
}

function forEachCell({ left, right, top, bottom }: Cells, visit: (key: number) => void): void {
  for (let column = left; column <= right; column += 1) {
    for (let row = top; row <= bottom; row += 1) visit(column * mostRows + row)
  }
}

const countOf = ({ left, right, top, bottom }: Cells) => (right - left + 1) * (bottom - top + 1)

type Replaced = NonNullable<ReturnType<typeof replacedElements>>

/** The boxes of a page in a grid, so that a search looks only at what lies near. */
export function indexBoxes(elements: CanvasElement[], pageSize: number) {
  const members = new Map(
    Array.from(membersByContainer(elements), ([id, inner]) => [id, inner.map((member) => member.id)]),
  )
  const byId = new Map(elements.map((element) => [element.id, element]))
  const boxes = new Map<string, Box>()
  const reaches = new Map<string, Box>()
  const size = Math.max(pageSize / cellsAcross, 1)
  const grid = new Map<number, Set<string>>()
  const large = new Set<string>()

  function add(id: string, container: Matrix): Box | undefined {
    const element = byId.get(id)
    if (!element) return undefined
    const matrix = multiply(container, elementMatrix(element))
    const box = boxAfter(matrix, element.width ?? 0, element.height ?? 0)
    const inner = (members.get(id) ?? []).flatMap((member) => add(member, matrix) ?? [])
    const reach = inner.length ? (unionOf([box, ...inner]) ?? box) : box
    boxes.set(id, box)
    reaches.set(id, reach)
    const cells = cellsOf(reach, size)
    if (!(countOf(cells) <= mostCells)) large.add(id)
    else {
      forEachCell(cells, (key) => {
        const cell = grid.get(key)
        if (cell) cell.add(id)
        else grid.set(key, new Set([id]))
      })
    }
    return reach
  }

  function remove(id: string): void {
    const reach = reaches.get(id)
    if (reach && !large.delete(id)) forEachCell(cellsOf(reach, size), (key) => grid.get(key)?.delete(id))
    for (const member of members.get(id) ?? []) remove(member)
  }

  for (const id of members.get('') ?? []) add(id, identity)

  function candidates(area: Box): Iterable<string> {
    const cells = cellsOf(area, size)
    if (countOf(cells) > grid.size) return reaches.keys()
    const found = new Set(large)
    forEachCell(cells, (key) => {
      for (const id of grid.get(key) ?? []) found.add(id)
    })
    return found
  }

  const read = (): PageBoxes => ({
    boxOf: (id) => boxes.get(id),
    within: (area) =>
      Array.from(candidates(area)).filter((id) => {
        const reach = reaches.get(id)
        return reach && overlaps(reach, area)
      }),
  })
  return {
    read,
    /** Looks again at what changed, each with the outermost container around it. */
    replace(replaced: Replaced) {
      const outermost = (id: string): string => {
        const { parentId } = byId.get(id) ?? {}
        return parentId && byId.has(parentId) ? outermost(parentId) : id
      }
      for (const [, element] of replaced) byId.set(element.id, element)
      for (const id of new Set(replaced.map(([, element]) => outermost(element.id)))) {
        remove(id)
        add(id, identity)
      }
    },
  }
}

/** The boxes of the pages as they are now: another record after each change. */
export function createElementBoxes(store: DesignStore): (pageId: string) => PageBoxes {
  let known: { elements: CanvasElement[]; index: ReturnType<typeof indexBoxes>; boxes: PageBoxes } | undefined
  return (pageId) => {
    const { elements = [], width = 0, height = 0 } = store.page(pageId) ?? {}
    if (known?.elements === elements) return known.boxes
    const replaced = known && replacedElements(known.elements, elements)
    if (replaced) known?.index.replace(replaced)
    const index = (replaced && known?.index) || indexBoxes(elements, Math.max(width, height))
    known = { elements, index, boxes: index.read() }
    return known.boxes
  }
}
