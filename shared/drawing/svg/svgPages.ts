/*
 * Turns a parsed drawing into pages. findSvgPageRoots picks the subtrees that are pages, and
 * readSvgPage reads one of them: it measures the page, has drawingElements make the elements under
 * one matrix, moves them to the corner of the page and may turn the lowest shape into its
 * background. The Reading decides whether the result is a page of its own or something put onto an
 * existing page. readSvgPage is a generator, so the caller has to run it to its end for the page
 * and may stop between its reports.
 */
import type { PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { isGradient, paintToCss } from '~/shared/drawing/paint/cssGradients'
import { type Box, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { sanitizeSvgColorExtended } from '~/shared/drawing/vectors/svg/svgColors'
import { backgroundGradientToCss } from '~/shared/drawing/vectors/svg/svgGradients'
import {
  attributeOf,
  childrenOf,
  descendantsOf,
  numberIn,
  numberOf,
  numbersIn,
  pixelsIn,
  type SvgNode,
} from '~/shared/drawing/vectors/svg/svgNode'
import { detectSourceDocumentId } from '~/shared/drawing/vectors/svg/svgText'
import { parseTransform } from '~/shared/drawing/vectors/svg/svgTransforms'
import { type Drawing, drawingElements } from './drawingElements'
import { viewportMatrix } from './viewportMatrix'
import { lookOf } from '~/shared/drawing/vectors/svg/look'
import { round } from './placeBox'

/** The parts of a drawing that are pages of their own. */
export function findSvgPageRoots(root: SvgNode): SvgNode[] {
  const parts = childrenOf(root)
  const frames = parts.filter(({ tag }) => tag === 'svg')
  // Nested drawings go before named groups. A single one is no reason to split, as it may be just
  // a part of the picture.
  if (frames.length > 1) return frames
  const isPage = (part: SvgNode) =>
    ['id', 'data-name'].some((name) => /page|artboard|slide|frame/i.test(attributeOf(part, name) ?? ''))
  // The words match anywhere in the id or data-name and in any case, so "Artboard 1" counts, and
  // so does "homepage". That is why one match is not enough; without two the whole root is the
  // page, so the result is never empty.
  const named = parts.filter((part) => part.tag === 'g' && isPage(part))
  return named.length > 1 ? named : [root]
}

/** What is marked as the ground of a page, and as large as that. */
function backgroundRects(root: SvgNode, width: number, height: number): SvgNode[] {
  // A ground may fall a little short: on a page 200 wide, 180 is enough.
  const fills = (rect: SvgNode, side: string, length: number) =>
    attributeOf(rect, side) === '100%' || numberOf(rect, side) >= 0.9 * length
  return Array.from(descendantsOf(root)).flatMap((node) => {
    // The mark is looked for at any depth, and a marked group gives its first rectangle at most.
    const isGround = node.tag === 'g' && (attributeOf(node, 'class') ?? '').includes('background')
    const rect = isGround ? Array.from(descendantsOf(node)).find(({ tag }) => tag === 'rect') : undefined
    return rect && fills(rect, 'width', width) && fills(rect, 'height', height) ? [rect] : []
  })
}

export const detectBackgroundRects = (root: SvgNode, width: number, height: number): CanvasElement[] =>
  backgroundRects(root, width, height).map((rect, index) => {
    // The rectangle is given the size of the page rather than its own, so a ground of 180 on a
    // page of 200 is widened to 200. Its opacity is kept, which matters later: a translucent
    // ground stays an element.
    const paint = attributeOf(rect, 'fill')
    const gradient = paint?.startsWith('url(#') ? backgroundGradientToCss(root, paint) : undefined
    return {
      id: crypto.randomUUID(),
      type: 'rectangle',
      x: 0,
      y: 0,
      width,
      height,
      rotation: 0,
      opacity: numberIn(attributeOf(rect, 'opacity'), 1),
      locked: false,
      visible: true,
      name: 'Background',
      zIndex: index + 1,
      fill: gradient ?? sanitizeSvgColorExtended(paint, '#ffffff'),
      editabilityLevel: 'full-path',
    }
  })

export type SvgPage = {
  name?: string
  /**
   * Elements without a parent count from the corner of the page, members from that of their group.
   */
  elements: CanvasElement[]
  /** 0 where the drawing says none. */
  width: number
  height: number
  /**
   * Set when the lowest element could be turned into it; that element is then no longer among the
   * elements.
   */
  background?: PageBackground
}

/**
 * Without a matrix the drawing is placed at the origin, and without hasBackground it is cut to its
 * frame like something dropped onto a page.
 */
export type Reading = Pick<Drawing, 'maxComplexity' | 'idOf'> & {
  /** Into the page, for what is put onto one. */
  matrix?: (width: number, height: number) => Matrix
  /** Whether what fills a page becomes its background. */
  hasBackground?: boolean
}

/** The size of a drawing in pixels; 0 where it says none. */
export function sizeOf(root: SvgNode): { width: number; height: number } {
  const [, , wide = 0, high = 0] = numbersIn(attributeOf(root, 'viewBox'))
  // A percentage depends on where the drawing is shown, so it counts as no size and the viewBox
  // decides.
  const own = (side: string) => (attributeOf(root, side)?.includes('%') ? 0 : (pixelsIn(attributeOf(root, side)) ?? 0))
  const [width, height] = [own('width'), own('height')]
  if (width > 0 && height > 0) return { width, height }
  // One missing side follows from the proportions of the viewBox: a width of 400 with a viewBox of
  // 200 by 100 gives a height of 200.
  if (width > 0 && wide > 0) return { width, height: (width * high) / wide }
  if (height > 0 && high > 0) return { width: (height * wide) / high, height }
  return { width: Math.max(0, wide), height: Math.max(0, high) }
}

/**
 * Half a pixel may be missing at each edge, so a shape from 0.4 to 99.6 still covers a page of
 * 100.
 */
const covers = ({ x = 0, y = 0, width = 0, height = 0 }: Partial<Box>, page: { width: number; height: number }) =>
  x <= 0.5 && y <= 0.5 && x + width >= page.width - 0.5 && y + height >= page.height - 0.5

/** The lowest shape of a page that fills it is its background. */
function groundOf(
  element: CanvasElement | undefined,
  page: { width: number; height: number },
): PageBackground | undefined {
  const { type, fill, fillOpacity = 100, opacity = 1, strokeWidth, borderRadius, shadow, cssFilter } = element ?? {}
  const isPlain = type === 'rectangle' && fillOpacity >= 100 && opacity >= 1 && !strokeWidth && !borderRadius && !shadow
  const paint = paintToCss(fill, element)
  // A background has just a colour or a gradient here. A shape with an outline, round corners, a
  // shadow or some transparency would lose it, so it stays an element.
  if (!element || !isPlain || cssFilter || !paint || paint === 'transparent' || !covers(element, page)) return undefined
  return isGradient(fill)
    ? { id: crypto.randomUUID(), type: 'gradient', gradient: paint }
    : { id: crypto.randomUUID(), type: 'color', color: paint }
}

/**
 * An effect on a group acts on its members together, so dissolving such a group would change the
 * picture.
 */
const isPlainGroup = ({ type, opacity, blendMode, shadow, cssFilter, mask }: CanvasElement) =>
  type === 'group' && !opacity && !blendMode && !shadow && !cssFilter && !mask

/** Many programs put all of a page into one layer, which says nothing there. */
function withoutWrapper(found: CanvasElement[]): CanvasElement[] {
  // Works when a lone group holds everything. Its direct members become top elements and take over
  // its place: a member at 5, 5 of a group at 20, 10 moves to 25, 15. Deeper members count from
  // their own group and stay as they are.
  const [group, ...others] = found.filter(({ parentId }) => !parentId)
  if (!group || others.length || !isPlainGroup(group)) return found
  const { id, x = 0, y = 0 } = group
  const members = found.flatMap((element): CanvasElement[] => {
    if (element === group) return []
    if (element.parentId !== id) return [element]
    return [{ ...element, parentId: undefined, x: round((element.x ?? 0) + x), y: round((element.y ?? 0) + y) }]
  })
  // Layers may be nested, so the result is tried again. It ends because each round removes one
  // group.
  return withoutWrapper(members)
}

/** The size of an artboard: that of the shape at its bottom, if all else lies on it. */
function artboardBox(elements: CanvasElement[], boxOf: (element: CanvasElement) => Box, all: Box, root: SvgNode): Box {
  // The ground need not hold everything: one of 100 by 100 counts although its contents reach 120
  // by 120, as 10000 is more than 60 percent of 14400. Without one the page is the whole drawing
  // if the contents lie on it, with a slack of 1, and otherwise their extent.
  const [first] = elements
  const ground = first?.type === 'rectangle' ? boxOf(first) : undefined
  if (ground && ground.width * ground.height >= all.width * all.height * 0.6) return ground
  const { width, height } = sizeOf(root)
  const isOnRoot = all.x >= -1 && all.y >= -1 && all.x + all.width <= width + 1 && all.y + all.height <= height + 1
  return isOnRoot ? { x: 0, y: 0, width, height } : all
}

/** Reads one page of a drawing; tells how many of its parts are done. */
export function* readSvgPage(root: SvgNode, page: SvgNode, reading: Reading): Generator<number, SvgPage> {
  const isFrame = page.tag === 'svg'
  const size = sizeOf(isFrame ? page : root)
  // The marked grounds are handed to drawingElements as left and come back below as rectangles of
  // the full page size, so both places must work from the same page and size.
  const grounds = reading.hasBackground && isFrame ? backgroundRects(page, size.width, size.height) : []
  const { childrenIn, inFrame, boxAround, boxOf } = drawingElements({
    root,
    maxComplexity: reading.maxComplexity,
    idOf: reading.idOf,
    sourceId: detectSourceDocumentId(root),
    left: new Set(grounds),
  })
  const frame = viewportMatrix(isFrame ? page : root, size.width, size.height)
  const onPage = reading.matrix?.(size.width, size.height) ?? identity
  // The innermost step comes last: the frame turns units of the viewBox into pixels, and then
  // onPage puts those onto the page.
  const matrix = multiply(onPage, frame)
  // Just the children of the page are read, so what the page itself carries has to be passed in:
  // the transform of a named group, and its look on top of that of the root.
  const read = yield* childrenIn(page, {
    matrix: isFrame ? matrix : multiply(matrix, parseTransform(attributeOf(page, 'transform'))),
    look: page === root ? lookOf(root, {}) : lookOf(page, lookOf(root, {})),
  })
  // A page cuts what lies on it by itself.
  const found = reading.hasBackground ? withoutWrapper(read) : inFrame(root, read, onPage, size.width, size.height)
  // A page without anything drawn has no extent and takes the size of the drawing instead.
  const all = boxAround(found) ?? { x: 0, y: 0, ...size }
  const isSized = size.width > 0 && size.height > 0
  const tops = found.filter(({ parentId }) => !parentId)
  // A frame keeps its own origin even where its contents start elsewhere. Without a size, the
  // extent of the contents serves as the box for finding the background, while the page returned
  // still says 0.
  const box = isFrame ? { ...(isSized ? size : all), x: 0, y: 0 } : artboardBox(tops, boxOf, all, root)
  // Members of a group move with it, so shifting them too would move them twice.
  const toPage = (element: CanvasElement) =>
    element.parentId ? element : { ...element, x: round((element.x ?? 0) - box.x), y: round((element.y ?? 0) - box.y) }
  // Grounds go first because the first element is the one tried as background. They need no shift:
  // they exist for frames alone, whose box starts at 0, 0.
  const elements = [
    ...(grounds.length ? detectBackgroundRects(page, size.width, size.height) : []),
    ...(box.x || box.y ? found.map(toPage) : found),
  ]
  const background = reading.hasBackground ? groundOf(elements[0], box) : undefined
  return {
    name: attributeOf(page, 'data-name') ?? attributeOf(page, 'id'),
    elements: background ? elements.slice(1) : elements,
    width: isFrame && !isSized ? 0 : round(box.width),
    height: isFrame && !isSized ? 0 : round(box.height),
    background,
  }
}
