import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Box, CanvasElement, Point } from '~/shared/drawing/page/element'

const shapes = new Set(['rectangle', 'circle', 'shape', 'svg-path', 'frame', 'section', 'sticky'])
const pictures = new Set(['image', 'logo', 'video', 'clip-frame'])

type Find = (id: string) => CanvasElement | undefined

/** A colour that covers what lies below it; nothing for pictures, gradients and what lets something through. */
const plainColor = (paint: unknown): string | undefined => {
  const color = typeof paint === 'string' ? parseCssColor(paint) : undefined
  return color?.length === 7 ? color : undefined
}

const isSeen = ({ type, visible, fill, imageSrc, imageStorageKey, svgContent }: CanvasElement) =>
  visible !== false &&
  (pictures.has(type) ||
    (shapes.has(type) && ((!!fill && fill !== 'transparent') || !!imageSrc || !!imageStorageKey || !!svgContent)))

const isWithin = ({ x, y }: Point, box: Box) =>
  x >= box.x && y >= box.y && x <= box.x + box.width && y <= box.y + box.height

/** The one colour that a page or an element shows as a ground; nothing where that is a picture or a gradient. */
export function colorOfGround(ground: CanvasElement | undefined, { background }: DesignPage): string | undefined {
  if (ground) {
    const { type, imageSrc, imageStorageKey, svgContent, opacity = 1, fillOpacity = 100, fill } = ground
    const isOther = pictures.has(type) || imageSrc || imageStorageKey || (svgContent && !ground.svgPathData)
    return isOther || opacity < 1 || fillOpacity < 100 ? undefined : plainColor(fill)
  }
  const { type, color = '#ffffff', imageSrc } = background ?? {}
  return imageSrc || (type && type !== 'color') ? undefined : plainColor(color)
}

/** Elements that reach over more parts of a page than this are looked at for each place. */
const mostCells = 64
/** More than any page has. */
const rows = 100_003

export type Grounds = {
  boxes: Box[]
  /** What lies behind the middle of the element at a level, the highest first, by its own level. */
  behind: (level: number, leastArea?: number) => number | undefined
}

/** Where the grounds of a page lie. Thousands of elements look only at what lies near them. */
export function groundsOf({ elements, width, height }: DesignPage, find: Find): Grounds {
  const boxes = elements.map((element) => pageBox(element, find))
  const side = Math.max(width, height, 32) / 32
  const cells = new Map<number, number[]>()
  const large: number[] = []
  for (const [level, element] of elements.entries()) {
    if (!isSeen(element)) continue
    const box = boxes[level]!
    const [left, top] = [Math.floor(box.x / side), Math.floor(box.y / side)]
    const [right, bottom] = [Math.floor((box.x + box.width) / side), Math.floor((box.y + box.height) / side)]
    if ((right - left + 1) * (bottom - top + 1) > mostCells) {
      large.push(level)
      continue
    }
    for (let column = left; column <= right; column++)
      for (let row = top; row <= bottom; row++) {
        const cell = cells.get(column * rows + row)
        if (cell) cell.push(level)
        else cells.set(column * rows + row, [level])
      }
  }
  const known: { leastArea: number; found: number | undefined }[] = []
  return {
    boxes,
    behind(level, leastArea = 0) {
      const before = known[level]
      if (before?.leastArea === leastArea) return before.found
      const own = boxes[level]!
      const [x, y] = [own.x + own.width / 2, own.y + own.height / 2]
      const fits = (at: number) => {
        const box = boxes[at]!
        return at < level && isWithin({ x, y }, box) && box.width * box.height >= leastArea
      }
      const near = cells.get(Math.floor(x / side) * rows + Math.floor(y / side))?.findLast(fits) ?? -1
      const highest = Math.max(near, large.findLast(fits) ?? -1)
      const found = highest < 0 ? undefined : highest
      known[level] = { leastArea, found }
      return found
    },
  }
}

/** Finds what lies behind an element of a page. */
export function groundFinder(page: DesignPage, find: Find) {
  const levels = new Map(page.elements.map(({ id }, level) => [id, level]))
  const { behind } = groundsOf(page, find)
  return ({ id }: CanvasElement): CanvasElement | undefined => page.elements[behind(levels.get(id) ?? 0) ?? -1]
}

/** The colour on which a text stands; nothing where that is no single one. It is asked for with each letter that is typed. */
export function groundOfText(text: CanvasElement, page: DesignPage, find: Find): string | undefined {
  const own = text.textBackgroundColor
  if (own && own !== 'transparent') return plainColor(own)
  const { elements } = page
  const box = pageBox(text, find)
  const middle = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  let level = elements.findIndex(({ id }) => id === text.id) - 1
  while (level >= 0 && !(isSeen(elements[level]!) && isWithin(middle, pageBox(elements[level]!, find)))) level--
  return colorOfGround(elements[level], page)
}
