import { beginsRight } from '~/packages/core/languages/beginsRight'
import type { Box, CanvasElement, NewElement, Point } from '~/shared/drawing/page/element'
import type { PathNode } from '~/shared/drawing/vectors/paths/pathNodes'
import { getDefaultTextStyle } from '~/modules/canvas/text/defaultTextStyle'
import { newTextSize } from '~/modules/canvas/text/textKinds'
import { pathFields } from '~/modules/canvas/document/shapePath'
import type { Brush } from './brush'

/** Sizes follow the page, so that what is new is neither lost on a wall nor larger than a card. */
const unitOf = (page: Box) => Math.min(page.width, page.height)

/** Of texts that were given no colour. */
export const ink = '#121a2b'

/** How wide a text may be on its page. */
export const roomFor = (page: Box) => page.width * 0.8

/** A letter takes about this part of its size. */
const letterWidth = 0.62

/** The width that a line of so many letters takes, as far as the page has room for it. */
export const widthFor = (page: Box, fontSize: number, letters: number) =>
  Math.round(Math.min(roomFor(page), fontSize * Math.max(letters, 6) * letterWidth))

export function newText(page: Box, words: string, share = 0.06): NewElement {
  const fontSize = newTextSize(page, share)
  const style = { ...getDefaultTextStyle(), fontSize }
  const lengths = words.split('\n').map((line) => line.length)
  const width = widthFor(page, fontSize, Math.max(...lengths))
  const linesOf = (length: number) => Math.max(1, Math.ceil((fontSize * letterWidth * length) / roomFor(page)))
  const lines = lengths.reduce((sum, length) => sum + linesOf(length), 0)
  const height = Math.ceil(fontSize * style.lineHeight * lines)
  const textAlign = beginsRight(words) ? 'right' : 'left'
  return { type: 'text', text: words, ...style, fill: ink, textAlign, width, height }
}

/** As a new shape is kept; Layers show it in the language of the reader. */
export const shapeName = (shape: string) =>
  shape === 'ellipse' ? 'Circle' : shape.charAt(0).toUpperCase() + shape.slice(1)

export function newShape(page: Box, shape: string, fill: string): NewElement {
  const side = Math.round(unitOf(page) * 0.25)
  const box = { width: side, height: side, fill }
  const name = shapeName(shape)
  if (shape === 'rectangle') return { type: 'rectangle', name, ...box }
  if (shape === 'ellipse') return { type: 'circle', name, ...box }
  return { type: 'svg-path', name, shape, ...box }
}

/** A picture at its own size, or as large as fits well on the page. */
export function newPicture(
  page: Box,
  picture: { width: number; height: number },
  fields: Partial<NewElement>,
): NewElement {
  const scale = Math.min(1, (page.width * 0.6) / picture.width, (page.height * 0.6) / picture.height)
  const size = { width: Math.round(picture.width * scale), height: Math.round(picture.height * scale) }
  return { type: 'image', name: 'Image', imageObjectFit: 'cover', ...size, ...fields }
}

/** The same with its middle at a place; without one it is for others to choose. */
export function placedAt(element: NewElement, middle: Point | undefined): NewElement {
  const { width = 0, height = 0 } = element
  return middle ? { ...element, x: Math.round(middle.x - width / 2), y: Math.round(middle.y - height / 2) } : element
}

const headShare = 0.3

/** A line between two places, as a path in the box that it spans; an arrow has its head at the second one. */
export function newLine(from: Point, to: Point, isArrow: boolean, brush: Brush): CanvasElement {
  const { strokeWidth, strokeColor } = brush
  const [left, top] = [Math.min(from.x, to.x), Math.min(from.y, to.y)]
  const inBox = ({ x, y }: Point) => `${Math.round((x - left) * 100) / 100},${Math.round((y - top) * 100) / 100}`
  const angle = Math.atan2(to.y - from.y, to.x - from.x)
  const reach = Math.min(strokeWidth * 5, Math.hypot(to.x - from.x, to.y - from.y) * headShare)
  const barb = (side: 1 | -1) => {
    const turned = angle + Math.PI + (side * Math.PI) / 6
    return inBox({ x: to.x + Math.cos(turned) * reach, y: to.y + Math.sin(turned) * reach })
  }
  const shaft = `M${inBox(from)}L${inBox(to)}`
  return {
    id: crypto.randomUUID(),
    type: 'svg-path',
    name: isArrow ? 'Arrow' : 'Line',
    x: left,
    y: top,
    width: Math.max(Math.abs(to.x - from.x), 1),
    height: Math.max(Math.abs(to.y - from.y), 1),
    svgPathData: isArrow ? `${shaft}M${barb(1)}L${inBox(to)}L${barb(-1)}` : shaft,
    stroke: strokeColor,
    strokeWidth,
    strokeCap: 'round',
    strokeJoin: 'round',
  }
}

/** A drawn path in the box that it fills. An open one is a line, a closed one an area. */
export function newPath(nodes: PathNode[], isClosed: boolean, { strokeWidth, strokeColor }: Brush): CanvasElement {
  const line = { stroke: strokeColor, strokeWidth, strokeCap: 'round', strokeJoin: 'round' } as const
  return {
    id: crypto.randomUUID(),
    ...pathFields([{ nodes, isClosed }]),
    type: 'svg-path',
    name: 'Path',
    ...(isClosed ? { fill: strokeColor } : line),
  }
}
