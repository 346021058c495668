/*
 * Turns SVG markup, or a tree read from it, into a flat record of vector nodes under one artboard.
 * Gradients are collected first, then the elements are walked from the root down, each handing its
 * accumulated matrix to its children. Every kept node is stored by id and its parent lists only
 * that id. The record, the warnings and the gradients belong to one run and are replaced at the
 * start of the next, so the methods for single elements rely on what the current run has gathered.
 */
import { boxAfter, type Box, identity, type Matrix, multiply, unionOf } from '~/shared/drawing/vectors/geometry'
import type { ColorStop, ColorValue, GradientValue, RgbColor } from '~/shared/drawing/vectors/colors/colorValue'
import {
  createVectorDocument,
  defaultNodeStyle,
  vectorId,
} from '~/shared/drawing/vectors/document/createVectorDocument'
import type {
  Fill,
  NodeOf,
  NodeStroke,
  NodeStyle,
  VectorDocument,
  VectorNode,
} from '~/shared/drawing/vectors/document/vectorDocument'
import { computePathBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { parsePathData, type PathData } from '~/shared/drawing/vectors/paths/pathCommands'
import { readSvgAtOnce } from './readSvg'
import {
  ancestorsOf,
  attributeOf,
  childrenOf,
  descendantsOf,
  idInUrl,
  numberIn,
  numberOf,
  numbersIn,
  pixelsIn,
  type SvgNode,
  textOf,
} from './svgNode'
import { isShapeTag, pointsOf, shapeToPathData } from './svgShapes'
import { parseTransform } from './svgTransforms'

type Options = {
  /** Places are left out of shapes and groups; their lines stay as they are. */
  flattenTransforms?: boolean
  /** Without them a shape has the first colour of its gradient. */
  preserveGradients?: boolean
  /** Of texts that name none. */
  defaultFont?: string
  /**
   * Multiplies the size and origin of the page and starts the matrix handed down to the elements.
   * The path data itself keeps its own numbers.
   */
  scale?: number
}

/**
 * The count includes the artboard and groups, except in the empty result, where it is 0.
 */
export type ParsedSvg = { document: VectorDocument; warnings: string[]; nodeCount: number }

const names: Record<string, [number, number, number]> = {
  black: [0, 0, 0],
  white: [255, 255, 255],
  red: [255, 0, 0],
  green: [0, 128, 0],
  blue: [0, 0, 255],
  yellow: [255, 255, 0],
  cyan: [0, 255, 255],
  magenta: [255, 0, 255],
  gray: [128, 128, 128],
  grey: [128, 128, 128],
}

/**
 * Reads hex colours of three or six digits, rgb() or rgba() with whole numbers and commas, and the
 * names above. Paints such as "none" or a url give null, which callers take as no plain colour.
 */
export function parseColorString(text: string): RgbColor | null {
  const color = text.trim().toLowerCase()
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/.exec(color)?.[1]
  // Short hex doubles each digit: #f80 becomes ff8800, then 255, 136, 0.
  const pairs = (digits?.length === 3 ? digits.replace(/./g, '$&$&') : digits)?.match(/../g)
  const parts = /^rgba?\(\s*(\d+)\s*,\s*(\d+)\s*,\s*(\d+)\s*(?:,\s*([\d.]+)\s*)?\)$/.exec(color)
  const [r, g, b] =
    pairs?.map((pair) => Number.parseInt(pair, 16)) ?? parts?.slice(1, 4).map(Number) ?? names[color] ?? []
  // Compared with undefined because 0 is a valid channel.
  if (r === undefined || g === undefined || b === undefined) return null
  // Only the rgb forms carry an alpha, which is 1 if none is written; hex colours and names leave
  // it out.
  return { type: 'rgb', r, g, b, ...(parts && { a: Number(parts[4] ?? 1) }) }
}

const nameOf = (node: SvgNode, usual: string) => attributeOf(node, 'id') ?? usual
/**
 * Narrows free text to one of the allowed values, so an unknown keyword ends up as the usual one.
 */
const oneOf = <Value extends string>(value: string | undefined, values: Value[], usual: Value): Value =>
  values.find((known) => known === value) ?? usual

/** Reads drawings into vector documents of one page. */
export class SvgDocumentParser {
  private readonly options: Required<Options>
  private nodes: Record<string, VectorNode> = {}
  private warnings: string[] = []
  /**
   * Filled before any shape is read, keyed by the id that a paint refers to.
   */
  private gradients = new Map<string, GradientValue>()

  constructor(options: Options = {}) {
    this.options = {
      flattenTransforms: false,
      preserveGradients: true,
      defaultFont: 'sans-serif',
      scale: 1,
      ...options,
    }
  }

  parse(markup: string): ParsedSvg {
    return this.parseRoot(readSvgAtOnce(markup))
  }

  /** The same for a drawing that was read already. */
  parseRoot(root: SvgNode): ParsedSvg {
    // New containers rather than emptied ones: an earlier result still holds the old record and
    // warnings, and clearing them in place would change it.
    Object.assign(this, { nodes: {}, warnings: [], gradients: new Map() })
    const { scale } = this.options
    const [x = 0, y = 0, wide = 0, high = 0] = numbersIn(attributeOf(root, 'viewBox'))
    // The attribute counts first, then the viewBox, then 800 by 600. A size of 0 falls through as
    // well. At a scale of 2 the last resort becomes 1600 by 1200.
    const width = (pixelsIn(attributeOf(root, 'width'), wide) || wide || 800) * scale
    const height = (pixelsIn(attributeOf(root, 'height'), high) || high || 600) * scale
    // Has to run before the elements, since a fill is looked up at once and a gradient may stand
    // after the shape that uses it. It also reaches into defs, which the walk below leaves out.
    for (const node of descendantsOf(root)) this.parseGradient(node)
    // Fields after the spread win, so the page has a fixed name and the default style whatever the
    // root says. The children are filled in later because they need the id of the page first.
    const page: NodeOf<'artboard'> = {
      ...this.common('artboard', root, 'SVG Import', null, 0),
      type: 'artboard',
      name: 'SVG Import',
      transform: identity,
      style: { ...defaultNodeStyle },
      bounds: { x: x * scale, y: y * scale, width, height },
      width,
      height,
      children: [],
    }
    const parts = childrenOf(root).filter(({ tag }) => tag !== 'defs')
    const start = scale === 1 ? identity : { ...identity, a: scale, d: scale }
    // The place counts elements that yield no node, too, so zIndex may have gaps but keeps the
    // drawing order.
    page.children = parts.flatMap((part, place) => this.parseElement(part, page.id, start, place) ?? [])
    this.nodes[page.id] = page
    return this.resultOf('SVG Import', page, { sourceType: 'svg' })
  }

  /**
   * Runs a bare root through the usual way, so the page has the default size. It is the only node,
   * which is why the first value is the page.
   */
  createEmptyResult(): ParsedSvg {
    const { document } = this.parseRoot({ tag: 'svg', attributes: new Map(), content: [] })
    const [page] = Object.values(document.nodes)
    if (page) page.name = 'Empty'
    return { document: { ...document, name: 'Empty', metadata: {} }, warnings: this.warnings, nodeCount: 0 }
  }

  private resultOf(name: string, page: VectorNode, metadata: VectorDocument['metadata']): ParsedSvg {
    const { nodes, warnings } = this
    const document = { ...createVectorDocument(name), pages: [page.id], nodes, fontRegistryId: 'global', metadata }
    return { document, warnings, nodeCount: Object.keys(nodes).length }
  }

  /**
   * What all kinds of node share. It also reads the style, which can add a warning, so call it
   * once for each node.
   */
  private common(kind: string, node: SvgNode, name: string, parentId: string | null, zIndex: number) {
    const now = Date.now()
    const style = this.parseStyle(node)
    return { id: vectorId(kind), name: nameOf(node, name), style, zIndex, parentId, createdAt: now, updatedAt: now }
  }

  /**
   * Stores a node and returns its id, ready for the children of its parent.
   */
  private keep(node: VectorNode): string {
    this.nodes[node.id] = node
    return node.id
  }

  /**
   * Gives the id of the new node, or undefined for a tag that is not handled, whose contents are
   * then not visited either. Callers drop the undefined with an empty list in flatMap.
   */
  parseElement(node: SvgNode, parentId: string, around: Matrix, zIndex: number): string | undefined {
    const transform = attributeOf(node, 'transform')
    // The outer matrix goes first and the element's own second. Matrix products depend on the
    // order, so swapping them would move nested elements.
    const matrix = transform ? multiply(around, parseTransform(transform)) : around
    if (isShapeTag(node.tag)) return this.parseShape(node, parentId, matrix, zIndex)
    if (node.tag === 'g') return this.parseGroup(node, parentId, matrix, zIndex)
    if (node.tag === 'text') return this.parseText(node, parentId, matrix, zIndex)
    return node.tag === 'image' ? this.parseImage(node, parentId, matrix, zIndex) : undefined
  }

  /**
   * The matrix stored in a node covers the whole way from the page, not just the step from its
   * parent group.
   */
  private placed = (matrix: Matrix) => (this.options.flattenTransforms ? identity : matrix)

  /**
   * The group's id is made first because the children refer to it. The children must be stored
   * before the bounds are computed, as those are looked up by id.
   */
  parseGroup(node: SvgNode, parentId: string, matrix: Matrix, zIndex: number): string {
    const group = this.common('group', node, 'Group', parentId, zIndex)
    const children = childrenOf(node).flatMap((child, place) => this.parseElement(child, group.id, matrix, place) ?? [])
    const bounds = this.calculateGroupBounds(children)
    return this.keep({ ...group, type: 'group', transform: this.placed(matrix), bounds, children })
  }

  /** Any shape with lines of its own is a path. */
  private parseShape(node: SvgNode, parentId: string, matrix: Matrix, zIndex: number): string | undefined {
    const { tag } = node
    const isPolygon = tag === 'polygon' || tag === 'polyline'
    // A polygon with fewer than two points has no line to draw; it ends up without commands and
    // makes no node.
    const commands = isPolygon && pointsOf(node).length < 2 ? [] : parsePathData(shapeToPathData(node))
    if (!commands.length) return undefined
    const name = tag.charAt(0).toUpperCase() + tag.slice(1)
    const fillRule = attributeOf(node, 'fill-rule') === 'evenodd' ? 'evenodd' : 'nonzero'
    const pathData: PathData = { commands, fillRule }
    const common = this.common(tag, node, name, parentId, zIndex)
    // Measured in the shape's own coordinates, before its matrix. The bounds of a group rely on
    // this.
    const bounds = computePathBounds(pathData)
    return this.keep({ ...common, type: 'path', transform: this.placed(matrix), bounds, pathData })
  }

  private parseText(node: SvgNode, parentId: string, matrix: Matrix, zIndex: number): string {
    const [x, y, text] = [numberOf(node, 'x'), numberOf(node, 'y'), textOf(node)]
    // The size is inherited: the text itself is asked first, then its ancestors.
    const sized = [node, ...ancestorsOf(node)].find((level) => attributeOf(level, 'font-size'))
    const fontSize = (sized && pixelsIn(attributeOf(sized, 'font-size'), 16)) || 16
    // Takes the first family of the list without its quotes: "'Some Font', serif" gives Some Font.
    const family = attributeOf(node, 'font-family')?.split(',')[0]?.replaceAll(/["']/g, '').trim()
    // A text without a fill is black, as SVG has it. One with "none" gets an undefined fill.
    const fill = this.parseFillAttribute(attributeOf(node, 'fill') ?? 'black') ?? undefined
    // The box is an estimate without measuring glyphs: ten characters at size 20 give 120 by 24.
    // Its top lies one font size above y, which is the baseline.
    return this.keep({
      ...this.common('text', node, 'Text', parentId, zIndex),
      type: 'text',
      transform: multiply(matrix, { ...identity, e: x, f: y }),
      bounds: { x, y: y - fontSize, width: text.length * fontSize * 0.6, height: fontSize * 1.2 },
      frame: { runs: [{ text, fontId: family || this.options.defaultFont, fontSize, fill }], alignment: 'left' },
    })
  }

  private parseImage(node: SvgNode, parentId: string, matrix: Matrix, zIndex: number): string {
    const [x, y] = [numberOf(node, 'x'), numberOf(node, 'y')]
    const [width, height] = [numberOf(node, 'width', 100), numberOf(node, 'height', 100)]
    const src = attributeOf(node, 'href') ?? ''
    // The node is kept without a source, so the picture still holds its place in the drawing.
    if (!src) this.warnings.push(`The picture "${nameOf(node, 'Image')}" is missing`)
    return this.keep({
      ...this.common('image', node, 'Image', parentId, zIndex),
      type: 'image',
      transform: multiply(matrix, { ...identity, e: x, f: y }),
      bounds: { x, y, width, height },
      src,
      naturalWidth: width,
      naturalHeight: height,
    })
  }

  parseStyle(node: SvgNode): NodeStyle {
    const own = (name: string) => attributeOf(node, name)
    // A missing fill keeps the default, whereas "none" sets null, so the two must stay apart.
    const fill = own('fill')
    return {
      ...defaultNodeStyle,
      ...(fill !== undefined && { fill: this.parseFillAttribute(fill) }),
      ...this.parseStroke(node),
      ...(own('opacity') !== undefined && { opacity: numberOf(node, 'opacity', 1) }),
      visible: own('visibility') !== 'hidden',
    }
  }

  /**
   * An empty object leaves the default of the style untouched when spread. Gradients are not
   * looked up here, so an outline painted with one gives a warning and no stroke.
   */
  private parseStroke(node: SvgNode): { stroke?: NodeStroke } {
    const own = (name: string) => attributeOf(node, name)
    const paint = own('stroke')
    if (!paint || paint === 'none') return {}
    const color = parseColorString(paint)
    if (!color) {
      this.warnings.push(`The outline of "${nameOf(node, node.tag)}" has no plain colour`)
      return {}
    }
    const dashes = own('stroke-dasharray')
    return {
      stroke: {
        color,
        width: pixelsIn(own('stroke-width')) || 1,
        lineCap: oneOf(own('stroke-linecap'), ['butt', 'round', 'square'], 'butt'),
        lineJoin: oneOf(own('stroke-linejoin'), ['miter', 'round', 'bevel'], 'miter'),
        ...(dashes && dashes !== 'none' && { dashArray: numbersIn(dashes) }),
      },
    }
  }

  /**
   * Gradients are tried before plain colours. If they are not to be preserved, the colour of the
   * first stop stands in, or null if there are no stops.
   */
  parseFillAttribute(paint: string): Fill | null {
    const gradient = this.gradients.get(idInUrl(paint) ?? '')
    if (!gradient) return parseColorString(paint)
    return this.options.preserveGradients ? gradient : (gradient.stops[0]?.color ?? null)
  }

  /**
   * Called for every descendant of the root, so it has to pass over other tags. A gradient without
   * an id could not be referred to and is skipped.
   */
  parseGradient(node: SvgNode): void {
    const id = attributeOf(node, 'id')
    if (!id || !/^(linear|radial)Gradient$/.test(node.tag)) return
    // A stop whose colour cannot be read is dropped, while one that names no colour is black.
    const stops = Array.from(descendantsOf(node)).flatMap((stop): ColorStop[] => {
      const color: ColorValue | null =
        stop.tag === 'stop' ? parseColorString(attributeOf(stop, 'stop-color') ?? 'black') : null
      // Offsets are kept as shares: 50% and 0.5 both become 0.5.
      const offset = attributeOf(stop, 'offset') ?? '0'
      return color ? [{ offset: numberIn(offset) / (offset.includes('%') ? 100 : 1), color }] : []
    })
    const own = (name: string, usual: number) => numberOf(node, name) || usual
    // Stays undefined if absent, as 0 is a real place for the focus.
    const focus = (name: string) => (attributeOf(node, name) === undefined ? undefined : numberOf(node, name))
    this.gradients.set(
      id,
      node.tag === 'linearGradient'
        ? { type: 'linear', x1: own('x1', 0), y1: own('y1', 0), x2: own('x2', 100), y2: own('y2', 0), stops }
        : {
            type: 'radial',
            cx: own('cx', 50),
            cy: own('cy', 50),
            r: own('r', 50),
            fx: focus('fx'),
            fy: focus('fy'),
            stops,
          },
    )
  }

  /** Around the members as they lie in the drawing. */
  private calculateGroupBounds(ids: string[]): Box {
    // The box of a path is in its own coordinates and has to go through its matrix. That of a
    // nested group was already gathered from its members, so its matrix would count twice.
    const boxes = ids.flatMap((id) => {
      const node = this.nodes[id]
      if (!node) return []
      const { bounds, transform, type } = node
      if (type !== 'path') return [bounds]
      // The corner of the box goes into the matrix as a shift, since boxAfter is given only a
      // width and a height.
      return [boxAfter(multiply(transform, { ...identity, e: bounds.x, f: bounds.y }), bounds.width, bounds.height)]
    })
    return unionOf(boxes) ?? { x: 0, y: 0, width: 0, height: 0 }
  }
}
