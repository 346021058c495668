/*
 * Walks a tree of SVG nodes and yields a flat list of canvas elements, the lowest first, in which
 * members point to their group by parentId. Each node passes through elementsOf, which works out
 * its matrix, lets drawn choose a reader by tag, then cuts, names and adds effects. What has no
 * counterpart among the elements goes to pieceOf, which keeps it as markup. The walkers are
 * generators that pass on a running count, so a caller can pause between nodes. Boxes, bullets and
 * flags live in one closure, shared by all walks of one drawing.
 */
import type { CanvasElement } from '~/shared/drawing/page/element'
import {
  boxAfter,
  type Box,
  identity,
  type Matrix,
  multiply,
  overlaps,
  unionOf,
} from '~/shared/drawing/vectors/geometry'
import { drawnBounds, isAxisAlignedRectPath } from '~/shared/drawing/vectors/paths/pathBoxes'
import {
  commandsToPathString,
  parsePathData,
  type PathCommand,
  scalePathCommand,
  transformPath,
} from '~/shared/drawing/vectors/paths/pathCommands'
import { SvgProblem } from '~/shared/drawing/vectors/svg/readSvg'
import { outlineOfMask, resolveClipPathData } from '~/shared/drawing/vectors/svg/svgClips'
import {
  attributeOf,
  childrenOf,
  descendantsOf,
  elementWithId,
  hasClass,
  idInUrl,
  numberIn,
  numberOf,
  numbersIn,
  pixelsIn,
  type SvgNode,
} from '~/shared/drawing/vectors/svg/svgNode'
import { cornersOfRect, isShapeTag, shapeToPathData } from '~/shared/drawing/vectors/svg/svgShapes'
import { bulletGlyphForPath, isPartOfTable } from '~/shared/drawing/vectors/svg/svgText'
import { parseTransform } from '~/shared/drawing/vectors/svg/svgTransforms'
import { definitionsFor, holdsPictures, writeAttributes, writeSvg } from '~/shared/drawing/vectors/svg/writeSvg'
import { editabilityLevelFor } from './editability'
import { filterBox, readFilter } from './filters'
import { type Look, lookOf } from '~/shared/drawing/vectors/svg/look'
import { readPaint } from './paints'
import { intoBox, placeBox, round, scaleOf } from './placeBox'
import { imageFitFromPlacement } from './pictureFit'
import { tableOf } from './tables'
import { viewportMatrix } from './viewportMatrix'
import { withLists } from './lists'
import { isDrawnText, textsOf } from './textElements'

/** More parts than a page could hold; some drawings repeat themselves without end. */
const mostParts = 50_000

export type Drawing = {
  root: SvgNode
  maxComplexity?: number
  /** The mark in the names of its fonts. */
  sourceId?: string
  /** What was read already. */
  left?: Set<SvgNode>
  /** The id that a part of the drawing gets as an element. */
  idOf: (node: SvgNode) => string
}

/** A part of a drawing as elements, the lowest first, with the box that each of the uppermost fills on the page. */
type Found = CanvasElement[]
/**
 * The matrix leads from the coordinates of a node to those of the page; the look is what its
 * children inherit.
 */
type Place = { matrix: Matrix; look: Look }
type Walking = Generator<number, Found>

const tagNames: Record<string, string> = {
  rect: 'Rectangle',
  circle: 'Circle',
  ellipse: 'Circle',
  line: 'Line',
  polygon: 'Polygon',
  polyline: 'Line',
  image: 'Image',
  text: 'Text',
  g: 'Group',
}

/** What the artwork calls a part; what a program counted has no name. */
function nameOf(node: SvgNode): string {
  // A name of 60 characters or more gives way to that of the tag: "left_wing" becomes "left wing",
  // while an overlong id on a rect becomes "Rectangle".
  const own = attributeOf(node, 'data-picker-name') ?? attributeOf(node, 'data-name') ?? attributeOf(node, 'id') ?? ''
  return own && own.length < 60 ? own.replaceAll('_', ' ').trim() : (tagNames[node.tag] ?? 'Path')
}

/** Which shapes the artwork wants to change their colour together. */
function colorGroupOf(node: SvgNode): Pick<CanvasElement, 'metadata'> {
  const pickerId = attributeOf(node, 'data-picker-id') ?? attributeOf(node, 'data-color-group')
  return pickerId ? { metadata: { pickerId, pickerName: attributeOf(node, 'data-picker-name') } } : {}
}

/** Path data that counts from the corner of a box. */
const roundedPath = (commands: PathCommand[], { x, y }: Box): string =>
  commandsToPathString(
    commands.map((command) => scalePathCommand(command, 1, 1, -x, -y)),
    (value) => String(round(value)),
  )

/**
 * One closed, upright contour can become a rectangle element instead of a path; a second M would
 * mean a hole or a further part.
 */
const isClosedBox = (commands: PathCommand[]) =>
  commands.at(-1)?.type === 'Z' &&
  commands.filter(({ type }) => type === 'M').length === 1 &&
  isAxisAlignedRectPath(commands)

const boxOfPath = (commands: PathCommand[]): Box => drawnBounds(commands) ?? { x: 0, y: 0, width: 0, height: 0 }

/**
 * The slack of half a pixel keeps rounding in the drawing from causing a needless cut.
 */
const contains = (outer: Box, inner: Box, slack = 0.5) =>
  inner.x >= outer.x - slack &&
  inner.y >= outer.y - slack &&
  inner.x + inner.width <= outer.x + outer.width + slack &&
  inner.y + inner.height <= outer.y + outer.height + slack

/** Turns a drawing into elements. What lies in a group counts from there, all else from the page. */
export function drawingElements(drawing: Drawing) {
  const { root } = drawing
  // Exact boxes by element id, counted from the page. The elements themselves hold rounded numbers
  // that later count from their group, so every comparison of places has to go through boxOf.
  const boxes = new Map<string, Box>()
  // The glyph of each path that is drawn as a bullet, by element id, until withLists joins it to
  // its text.
  const bullets = new Map<string, string>()
  // Targets that are being drawn at this moment. A node leaves the set when it is done, so it may
  // be used many times side by side but not within itself.
  const used = new Set<SvgNode>()
  // Grows with each visit, not with each node: copies, measuring and a second reading of a table
  // count too, which is what stops drawings that multiply themselves.
  let count = 0
  /** While a piece is measured, only its outlines matter. */
  let isMeasuring = false
  let isInTable = false

  /** Elements of parts that have no name in the drawing. */
  const unnamed = new Set<string>()
  const newId = () => {
    const id = crypto.randomUUID()
    unnamed.add(id)
    return id
  }
  // Measured elements are thrown away, so they get passing ids and drawing.idOf is not asked on
  // their behalf.
  const idOf = (node: SvgNode) => (isMeasuring || !attributeOf(node, 'id') ? newId() : drawing.idOf(node))
  const topOf = (found: Found) => found.filter(({ parentId }) => !parentId)
  // The fallback is right for uppermost elements alone, since the x and y of a member count from
  // its group.
  const boxOf = ({ id, x = 0, y = 0, width = 0, height = 0 }: CanvasElement): Box =>
    boxes.get(id) ?? { x, y, width, height }
  const boxAround = (found: Found) => unionOf(topOf(found).map(boxOf))

  /** Elements in a group, which lie in the box that they fill. */
  function groupOf(found: Found, fields: Partial<CanvasElement> & { id: string }, frame = boxAround(found)): Found {
    const box = frame ?? { x: 0, y: 0, width: 0, height: 0 }
    // Only the uppermost elements move, as deeper ones already count from their own parent. In a
    // box at x 100, an element at 130 comes to lie at 30.
    const members = found.map((element) =>
      element.parentId
        ? element
        : { ...element, parentId: fields.id, x: round((element.x ?? 0) - box.x), y: round((element.y ?? 0) - box.y) },
    )
    const size = { x: round(box.x), y: round(box.y), width: round(box.width), height: round(box.height) }
    // Stays in page coordinates, even if this group later becomes a member of another.
    boxes.set(fields.id, box)
    return [
      { type: 'group', name: 'Group', ...size, children: topOf(found).map(({ id }) => id), ...fields },
      ...members,
    ]
  }

  function pathElement(commands: PathCommand[], fields: Partial<CanvasElement> & { id: string }): CanvasElement {
    // The element is at least 1 wide and high, but the exact box is kept as it is: a level line of
    // 40 has height 1 as an element and 0 in boxes.
    const box = boxOfPath(commands)
    boxes.set(fields.id, box)
    return {
      type: 'svg-path',
      x: round(box.x),
      y: round(box.y),
      width: round(Math.max(box.width, 1)),
      height: round(Math.max(box.height, 1)),
      svgPathData: roundedPath(commands, box),
      ...fields,
    }
  }

  /** By how many times its width a line is seen beside itself: the heads of arrows grow with it. */
  function reachOfLine(node: SvgNode, around: Look): number {
    const look = lookOf(node, around)
    const heads = ['start', 'mid', 'end'].flatMap((name) => {
      const marker = elementWithId(root, idInUrl(look[`marker-${name}`]) ?? '')
      return marker ? [numberOf(marker, 'markerWidth', 3), numberOf(marker, 'markerHeight', 3)] : []
    })
    // Half the width of a line lies outside its path. With a marker of 10 by 7 the reach is 10, so
    // a line of width 2 needs 20 on each side.
    return Math.max(0.5, ...heads)
  }

  /** A part that elements cannot show in pieces, as one drawing of its own. */
  function* pieceOf(node: SvgNode, around: Place, isPicture: boolean): Walking {
    if (isMeasuring) return []
    // The first walk serves to find the box, and its elements are dropped. It calls drawn instead
    // of elementsOf, so the filter or mask that led here is not met again. The flag must be
    // cleared before idOf is called below, or the piece would lose the id of its node.
    isMeasuring = true
    const found = yield* drawn(node, { matrix: inner(node, around), look: lookOf(node, around.look) })
    isMeasuring = false
    // The stroke widths found are already in page scale, so the margin needs no further scaling.
    const outline = Math.max(0, ...found.map(({ strokeWidth = 0 }) => strokeWidth)) * reachOfLine(node, around.look)
    const inside = boxAround(found)
    if (!inside) return []
    // A filter may paint beyond the shape, so its box is taken before the room for lines is added.
    const filtered = filterBox(attributeOf(node, 'filter'), root, inside)
    const box = {
      x: filtered.x - outline,
      y: filtered.y - outline,
      width: Math.max(1, filtered.width + 2 * outline),
      height: Math.max(1, filtered.height + 2 * outline),
    }
    const definitions = definitionsFor(root, [node])
    const { a, b, c, d, e, f } = around.matrix
    const viewBox = [box.x, box.y, box.width, box.height].map(round).join(' ')
    // writeSvg writes the node together with its own transform and attributes. The wrapper
    // therefore carries only what comes from around it; with the matrix of the node itself, the
    // transform would count twice.
    const place = writeAttributes([
      ['transform', `matrix(${[a, b, c, d, e, f].join(' ')})`],
      ...Object.entries(around.look),
    ])
    const id = idOf(node)
    boxes.set(id, box)
    return [
      {
        id,
        type: 'svg-path',
        name: nameOf(node),
        x: round(box.x),
        y: round(box.y),
        width: round(box.width),
        height: round(box.height),
        svgViewBox: viewBox,
        svgContent: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}"><defs>${definitions.map(writeSvg).join('')}</defs><g${place}>${writeSvg(node)}</g></svg>`,
        editabilityLevel: isPicture || holdsPictures([node, ...definitions]) ? 'rasterized' : 'transform',
      },
    ]
  }

  // The matrix from outside stands on the left, so the transform of the node acts first.
  const inner = (node: SvgNode, { matrix }: Place): Matrix =>
    attributeOf(node, 'transform') ? multiply(matrix, parseTransform(attributeOf(node, 'transform'))) : matrix

  /** A single picture that fills a shape, as many programs write pictures. */
  function* patternOf(paint: string, outline: PathCommand[], place: Place): Generator<number, Found | undefined> {
    const pattern = elementWithId(root, idInUrl(paint) ?? '')
    const box = boxOfPath(outline)
    // A tile as wide and high as the whole shape is seen once. For all other patterns the answer
    // is undefined, which sends the shape to pieceOf.
    const isOne =
      pattern?.tag === 'pattern' && ['width', 'height'].every((side) => pixelsIn(attributeOf(pattern, side), 1) === 1)
    if (!pattern || !isOne || attributeOf(pattern, 'patternUnits') === 'userSpaceOnUse' || used.has(pattern))
      return undefined
    const [left = 0, top = 0, wide = 0, high = 0] = numbersIn(attributeOf(pattern, 'viewBox'))
    const isShare = attributeOf(pattern, 'patternContentUnits') === 'objectBoundingBox'
    const inBox = intoBox(place.matrix, box)
    // With a viewBox, its area is first brought to a square of 1 by 1 and then onto the shape: for
    // "0 0 200 100" the point 200,100 becomes 1,1, the lower right corner of the box. Content in
    // shares of the box needs just the second step, and content in plain units is merely moved to
    // the corner.
    const matrix =
      wide > 0 && high > 0
        ? multiply(inBox, { ...identity, a: 1 / wide, d: 1 / high, e: -left / wide, f: -top / high })
        : isShare
          ? inBox
          : multiply(place.matrix, { ...identity, e: box.x, f: box.y })
    used.add(pattern)
    // The content starts with an empty look, because it does not inherit from the shape that it
    // fills.
    const found = yield* childrenIn(pattern, { matrix, look: {} })
    used.delete(pattern)
    return cut(found, transformPath(outline, place.matrix), 'nonzero')
  }

  function* shapeOf(node: SvgNode, place: Place, around: Place): Walking {
    const { matrix, look } = place
    const outline = parsePathData(shapeToPathData(node))
    if (!outline.length || hasClass(node, 'highlight-rect')) return []
    const commands = transformPath(outline, matrix)
    const page = boxOfPath(commands)
    // Paints with a url may be given in shares of the shape, so they need its box before the
    // transform.
    const needsBox = `${look.fill}${look.stroke}`.includes('url(')
    const box = needsBox ? boxOfPath(outline) : page
    // Leads from the coordinates of the node to the corner of the element, from where its paints
    // count.
    const toBox = multiply({ ...identity, e: -page.x, f: -page.y }, matrix)
    const surroundings = { root, look, matrix: toBox, box }
    // Without both width and height there is no area, so a fill would never be seen.
    const isLine = !(page.width > 0 && page.height > 0)
    const fill = isLine || node.tag === 'line' ? undefined : readPaint(look.fill ?? '#000000', surroundings)
    const width = pixelsIn(look['stroke-width'], 0) ?? 1
    const stroke = width > 0 ? readPaint(look.stroke, surroundings) : undefined
    const hasMarkers = ['start', 'mid', 'end'].some((name) => look[`marker-${name}`]?.startsWith('url('))
    // While measuring, such shapes go on as plain ones, since their outline is enough. Otherwise a
    // picture in a pattern is tried first, and only without a stroke, as the cut picture could not
    // show one.
    if (!isMeasuring && (fill === 'other' || stroke === 'other' || hasMarkers)) {
      const filled = fill === 'other' && !stroke ? yield* patternOf(look.fill ?? '', outline, place) : undefined
      return filled ?? (yield* pieceOf(node, around, false))
    }
    const [area, line] = [fill === 'other' ? undefined : fill, stroke === 'other' ? undefined : stroke]
    // A shape without any paint gives no element, yet it still takes part in measuring.
    if (!area && !line && !isMeasuring) return []
    // A line of width 2 under a matrix that doubles becomes 4 wide, and its dashes grow alike; a
    // non-scaling stroke stays at 2.
    const scale = attributeOf(node, 'vector-effect') === 'non-scaling-stroke' ? 1 : scaleOf(matrix)
    // The alpha of the colour and the opacity beside it multiply: 0.5 and 0.5 give 25. A full 100
    // is left out of the fields.
    const percent = (alpha: number, own: string | undefined) => Math.round(alpha * numberIn(own, 1) * 100)
    const [areaOpacity, lineOpacity] = [
      percent(area?.alpha ?? 1, look['fill-opacity']),
      percent(line?.alpha ?? 1, look['stroke-opacity']),
    ]
    const dashes = numbersIn(look['stroke-dasharray'])
    const [cap, join] = [look['stroke-linecap'], look['stroke-linejoin']]
    const level = editabilityLevelFor(node, { ...drawing, keepsGradients: true })
    const id = idOf(node)
    const fields: Partial<CanvasElement> & { id: string } = {
      id,
      name: nameOf(node),
      fill: area?.paint ?? 'transparent',
      ...(areaOpacity < 100 && { fillOpacity: areaOpacity }),
      ...(look['fill-rule'] === 'evenodd' && { fillRule: 'evenodd' }),
      ...(line && {
        stroke: line.paint,
        strokeWidth: round(width * scale),
        ...(lineOpacity < 100 && { strokeOpacity: lineOpacity }),
        ...(dashes.length && { strokeDashArray: dashes.map((dash) => round(dash * scale)) }),
        ...(dashes.length && { strokeDashOffset: round(numberIn(look['stroke-dashoffset']) * scale) }),
        ...((cap === 'round' || cap === 'square') && { strokeCap: cap }),
        ...((join === 'round' || join === 'bevel') && { strokeJoin: join }),
      }),
      ...(level === 'transform' && { editabilityLevel: level }),
      ...colorGroupOf(node),
    }
    const glyph = node.tag === 'path' && hasClass(node, 'element') ? bulletGlyphForPath(node) : undefined
    if (glyph) bullets.set(id, glyph)
    const isUpright = !matrix.b && !matrix.c
    // Some programs write rectangles as paths. The test runs on the transformed commands, and such
    // a box counts as a rectangle with square corners.
    const isBox = node.tag !== 'rect' && isUpright && outline.length < 7 && isClosedBox(commands)
    const corners = node.tag === 'rect' ? cornersOfRect(node) : isBox ? { rx: 0, ry: 0 } : undefined
    // An element has one radius for both directions. Radii of 4 and 4 under a scale of 2 by 1
    // become 8 and 4, so that shape stays a path.
    const isEven = Math.abs((corners?.rx ?? 0) * matrix.a - (corners?.ry ?? 0) * matrix.d) < 0.01
    if (!isUpright || !(corners ? isEven : node.tag === 'circle' || node.tag === 'ellipse')) {
      return [pathElement(commands, fields)]
    }
    // Without the outline, as for paths, so that cuts and groups measure all shapes alike. A
    // circle of radius 10 with a line of 4 has 20 here and 24 in its element.
    boxes.set(id, page)
    // An ellipse is drawn within its box together with its outline.
    const reach = corners || !line ? 0 : (width * scale) / 2
    return [
      {
        type: corners ? 'rectangle' : 'circle',
        x: round(page.x - reach),
        y: round(page.y - reach),
        width: round(page.width + 2 * reach),
        height: round(page.height + 2 * reach),
        ...(corners?.rx && { borderRadius: round(corners.rx * matrix.a) }),
        ...fields,
      },
    ]
  }

  function pictureOf(node: SvgNode, { matrix }: Place): Found {
    const [width, height] = [pixelsIn(attributeOf(node, 'width')) ?? 0, pixelsIn(attributeOf(node, 'height')) ?? 0]
    const address = attributeOf(node, 'href')
    // A picture without an address shows nothing, but its place still counts while measuring.
    if (!(width > 0 && height > 0) || (!address && !isMeasuring)) return []
    const box = { x: numberOf(node, 'x'), y: numberOf(node, 'y'), width, height }
    const id = idOf(node)
    boxes.set(id, boxAfter(multiply(matrix, { ...identity, e: box.x, f: box.y }), width, height))
    const fit = attributeOf(node, 'preserveAspectRatio') ?? ''
    // Without the attribute a picture is fitted whole into its box, as SVG has it by default.
    const imageObjectFit = fit.includes('none') ? 'fill' : fit.includes('slice') ? 'cover' : 'contain'
    return [{ id, type: 'image', name: nameOf(node), ...placeBox(matrix, box), imageSrc: address, imageObjectFit }]
  }

  /** A part of the drawing that stands elsewhere. */
  function* copyOf(node: SvgNode, { matrix, look }: Place): Walking {
    const target = elementWithId(root, attributeOf(node, 'href')?.slice(1) ?? '')
    if (!target || used.has(target)) return []
    const moved = multiply(matrix, { ...identity, e: numberOf(node, 'x'), f: numberOf(node, 'y') })
    // Marked before its content is read, so a use that lies within its own target ends there with
    // nothing.
    used.add(target)
    const isFrame = target.tag === 'symbol' || target.tag === 'svg'
    const [, , wide = 0, high = 0] = numbersIn(attributeOf(target, 'viewBox'))
    // The use decides first, then its target, then the viewBox. Percentages count from the
    // viewBox: 50% of one that is 200 wide gives 100.
    const size = (side: string, own: number) =>
      pixelsIn(attributeOf(node, side), own) ?? pixelsIn(attributeOf(target, side), own) ?? own
    // Frames go straight to their children and skip elementsOf, so their own look has to be read
    // here. A symbol would also yield nothing in drawn.
    const found = isFrame
      ? yield* viewportOf(
          target,
          { matrix: moved, look: lookOf(target, look) },
          size('width', wide),
          size('height', high),
        )
      : yield* elementsOf(target, { matrix: moved, look })
    used.delete(target)
    return found
  }

  function* frameIn(node: SvgNode, { matrix, look }: Place): Walking {
    const [, , wide = 0, high = 0] = numbersIn(attributeOf(node, 'viewBox'))
    const moved = multiply(matrix, { ...identity, e: numberOf(node, 'x'), f: numberOf(node, 'y') })
    const size = (side: string, own: number) => pixelsIn(attributeOf(node, side), own) ?? own
    return yield* viewportOf(node, { matrix: moved, look }, size('width', wide), size('height', high))
  }

  function* viewportOf(node: SvgNode, { matrix, look }: Place, width: number, height: number): Walking {
    // The children live in the coordinates of the viewBox, while the frame is tested with the
    // outer matrix, in which its width and height are given.
    const inside = { matrix: multiply(matrix, viewportMatrix(node, width, height)), look }
    return inFrame(node, yield* childrenIn(node, inside), matrix, width, height)
  }

  function* childrenIn(node: SvgNode, place: Place): Walking {
    const all: Found = []
    // A long list would not fit into the arguments of one call.
    for (const child of childrenOf(node)) for (const element of yield* elementsOf(child, place)) all.push(element)
    // Done for each parent, since a bullet and its text may first meet in one list further up.
    return bullets.size ? withLists(all, bullets, boxOf) : all
  }

  // Both places are needed: elements are made with that of the node, whereas pieceOf takes the one
  // around it and lets the markup apply the rest.
  function* drawn(node: SvgNode, place: Place, around: Place = place): Walking {
    const { matrix, look } = place
    // Groups go on although they are hidden, because a child may make itself visible again.
    const isHidden = /^(hidden|collapse)$/.test(look.visibility ?? '')
    if (isShapeTag(node.tag)) return isHidden ? [] : yield* shapeOf(node, place, around)
    switch (node.tag) {
      case 'svg':
        return yield* frameIn(node, place)
      case 'use':
        return yield* copyOf(node, place)
      case 'switch': {
        const first = childrenOf(node).find((child) => !attributeOf(child, 'requiredExtensions'))
        return first ? yield* elementsOf(first, place) : []
      }
      case 'image':
        return isHidden ? [] : pictureOf(node, place)
      case 'text': {
        if (isHidden) return []
        if (!isMeasuring && isDrawnText(node, look, root)) return yield* pieceOf(node, around, false)
        const texts = textsOf(node, around.look, { root, matrix, sourceId: drawing.sourceId })
        // One text node may give several elements; only the first can carry its id, as ids must
        // differ.
        return texts.map(({ words, box }, index): CanvasElement => {
          const id = index === 0 ? idOf(node) : newId()
          boxes.set(id, box)
          return { id, type: 'text', ...words }
        })
      }
      case 'g':
      case 'a': {
        if (isInTable || isMeasuring || !isPartOfTable(node)) return yield* childrenIn(node, place)
        // Head and body are one table, as long as they can be read as one.
        isInTable = true
        // With the flag set, parts of the table inside are read as plain groups, so that tableOf
        // sees all of their elements at once.
        const whole = yield* childrenIn(node, place)
        isInTable = false
        const table = tableOf(whole, boxOf)
        // When the whole is no table, a second walk with the flag cleared lets each part try by
        // itself. The elements of the first walk are dropped, and drawing.idOf may be asked again
        // for the same nodes.
        if (!table) return isInParts(node) ? yield* childrenIn(node, place) : whole
        const id = idOf(node)
        boxes.set(id, table.box)
        return [...table.below, { ...table.table, id, name: 'Table' }, ...table.above]
      }
      // Definitions such as symbols and clip paths end here, and are drawn only where something
      // refers to them.
      default:
        return []
    }
  }

  /** Elements cut to an outline: a picture by itself, others by a mask. */
  function cut(found: Found, outline: PathCommand[], rule: 'nonzero' | 'evenodd'): Found {
    const [frame, content] = [boxOfPath(outline), boxAround(found)]
    const isRect = isAxisAlignedRectPath(outline)
    // A rectangle around everything cuts nothing away, so no mask is made.
    if (!content || (isRect && contains(frame, content))) return found
    const [picture] = found
    if (found.length === 1 && picture?.type === 'image' && !picture.rotation && !picture.skewX && !picture.clipPath) {
      const box = boxOf(picture)
      // Where the whole picture lies as seen from the frame: one at x 80 and 200 wide, in a frame
      // at 100, gets x -20 and keeps its width of 200.
      const offset = {
        x: round(box.x - frame.x),
        y: round(box.y - frame.y),
        width: round(box.width),
        height: round(box.height),
      }
      const fit = imageFitFromPlacement(offset.x, offset.y, box.width, box.height, frame.width, frame.height)
      // A centred picture that covers a rectangle and matches it on one side needs no clip path;
      // the usual cover fit shows the same part.
      const isFilled =
        isRect &&
        fit.size === 'cover' &&
        fit.position === 'center' &&
        (Math.abs(box.width - frame.width) < 1 || Math.abs(box.height - frame.height) < 1)
      // From here on the picture counts as large as what is seen of it, which matters to a further
      // cut or group.
      boxes.set(picture.id, frame)
      return [
        {
          ...picture,
          x: round(frame.x),
          y: round(frame.y),
          width: round(frame.width),
          height: round(frame.height),
          ...(isFilled && picture.imageObjectFit !== 'fill'
            ? { imageSize: fit.size, imagePosition: fit.position, imageObjectFit: 'cover' }
            : {
                clipPath: { d: roundedPath(outline, frame), rule },
                clipPathImageOffset: offset,
              }),
        },
      ]
    }
    // The mask comes first and has the box of the frame, so it lies at 0,0 of the group. The group
    // takes the frame as its box too, not the larger one of its content.
    const mask = pathElement(outline, { id: crypto.randomUUID(), name: 'Mask', fill: '#000000', fillRule: rule })
    return groupOf([mask, ...found], { id: newId(), name: 'Mask group', mask: { nodeId: mask.id } }, frame)
  }

  /** What reaches out of a drawing is not seen, unless it says so. */
  function inFrame(node: SvgNode, found: Found, matrix: Matrix, width: number, height: number): Found {
    const isOpen = /^(visible|auto)$/.test(attributeOf(node, 'overflow') ?? '') || !(width > 0 && height > 0)
    // The frame is compared by upright boxes, so a turned or slanted one is left uncut.
    if (isMeasuring || isOpen || matrix.b || matrix.c) return found
    const outline = transformPath(parsePathData(`M0 0H${width}V${height}H0Z`), matrix)
    const frame = boxOfPath(outline)
    // With room for the outlines of what lies beside it.
    const around = { x: frame.x - 1, y: frame.y - 1, width: frame.width + 2, height: frame.height + 2 }
    const unseen = new Set<string>()
    // A group stands before its members, so one pass is enough: whatever belongs to an unseen
    // group goes with it, and the children of the groups that remain are still all there.
    for (const element of found) {
      const isUnseen = element.parentId ? unseen.has(element.parentId) : !overlaps(around, boxOf(element))
      if (isUnseen) unseen.add(element.id)
    }
    const seen = unseen.size ? found.filter(({ id }) => !unseen.has(id)) : found
    const isCut = new Set<string>()
    const reachesOut = seen.some((element) => {
      const { id, type, parentId = '', mask, svgContent } = element
      // What lies in a masked group is cut already, at any depth. The group itself is still
      // tested, by the box of its mask, while plain groups are judged by their members.
      if (mask || isCut.has(parentId)) isCut.add(id)
      if (isCut.has(parentId) || (type === 'group' && !mask)) return false
      // The boxes of texts and of whole drawings are larger than what is seen of them.
      return type !== 'text' && !svgContent && !contains(frame, boxOf(element))
    })
    return reachesOut ? cut(seen, outline, 'nonzero') : seen
  }

  function clipOf(node: SvgNode, matrix: Matrix, found: Found): PathCommand[] | undefined {
    const value = attributeOf(node, 'clip-path')
    if (!value?.startsWith('url(')) return undefined
    const clip = elementWithId(root, idInUrl(value) ?? '')
    const isShare = clip && attributeOf(clip, 'clipPathUnits') === 'objectBoundingBox'
    const data = resolveClipPathData(root, value)
    // Shares count from the box of what was found, which is already on the page, so the matrix of
    // the node must not act again. In a box at x 10 and 200 wide, 0.5 becomes 110.
    const box = isShare ? boxAround(found) : undefined
    return data ? transformPath(parsePathData(data), box ? intoBox(identity, box) : matrix) : undefined
  }

  /** What is all there is in a named part has its name, and the id by which others know it. */
  function named(node: SvgNode, found: Found): Found {
    const [only, ...others] = topOf(found)
    // An element whose id came from the drawing keeps it, so with nested named groups around one
    // shape the innermost name wins.
    if (!only || others.length || !attributeOf(node, 'id') || !unnamed.has(only.id) || isMeasuring) return found
    const id = idOf(node)
    // The id is the key to boxes, bullets and parentId, so all three have to follow the new one.
    boxes.set(id, boxOf(only))
    const glyph = bullets.get(only.id)
    if (glyph) bullets.set(id, glyph)
    return found.map((element) => {
      if (element === only) return { ...only, id, name: only.type === 'text' ? only.name : nameOf(node) }
      return element.parentId === only.id ? { ...element, parentId: id } : element
    })
  }

  /** A part of the drawing with all that lies in it. */
  function* elementsOf(node: SvgNode, around: Place): Walking {
    if (attributeOf(node, 'display') === 'none' || drawing.left?.has(node)) return []
    count += 1
    if (count > mostParts) throw new SvgProblem('The drawing has too many parts')
    // Gives the caller a point at which to report progress or to stop.
    yield count
    const matrix = inner(node, around)
    const filter = isMeasuring ? {} : readFilter(attributeOf(node, 'filter'), root, scaleOf(matrix))
    const mask = elementWithId(root, idInUrl(attributeOf(node, 'mask')) ?? '')
    // A mask that amounts to an outline can be cut like a clip path; any other makes the node a
    // piece.
    const outline = mask && outlineOfMask(mask)
    if (!isMeasuring && (filter === 'other' || (mask && !outline))) return yield* pieceOf(node, around, true)
    const found = yield* drawn(node, { matrix, look: lookOf(node, around.look) }, around)
    // Measured before the mask is applied, as shares of a box refer to the uncut elements.
    const clip = isMeasuring || !found.length ? undefined : clipOf(node, matrix, found)
    const rule = attributeOf(node, 'clip-rule') === 'evenodd' ? 'evenodd' : 'nonzero'
    const clipped = clip ? cut(found, clip, rule) : found
    const isMasked = outline && !isMeasuring && found.length > 0
    // Comes after the cuts, so that a mask group made by them can take over the id and name of the
    // node.
    const kept = named(
      node,
      isMasked ? cut(clipped, transformPath(parsePathData(outline), matrix), 'nonzero') : clipped,
    )
    const opacity = Math.min(1, Math.max(0, numberIn(attributeOf(node, 'opacity'), 1)))
    const blend = attributeOf(node, 'mix-blend-mode')
    const effects: Partial<CanvasElement> = {
      ...(opacity < 1 && { opacity: round(opacity) }),
      ...(blend && blend !== 'normal' && { blendMode: blendModes.find((mode) => mode === blend) }),
      ...(filter !== 'other' && filter),
    }
    const tops = topOf(kept)
    const hasEffects = Object.keys(effects).length > 0
    const [only] = tops
    // Effects on several elements need a group, or half-clear shapes would show through each other
    // where they overlap. Without effects, a g that has no id dissolves into its parent.
    if (tops.length > 1 && (hasEffects || (node.tag === 'g' && !!attributeOf(node, 'id')))) {
      return groupOf(kept, { id: idOf(node), name: nameOf(node), ...colorGroupOf(node), ...effects })
    }
    if (!hasEffects || !only) return kept
    // The opacity of the node multiplies with that of its single element: 0.5 and 0.8 give 0.4.
    // Zero skips the product and stays zero.
    const shared = { ...effects, ...(effects.opacity && { opacity: round(effects.opacity * (only.opacity ?? 1)) }) }
    // The shadow of a box is softer by half than that of what is drawn.
    if (shared.shadow && /^(rectangle|image)$/.test(only.type)) {
      shared.shadow = { ...shared.shadow, blur: (shared.shadow.blur ?? 0) * 2 }
    }
    return kept.map((element) => (element === only ? { ...element, ...shared } : element))
  }

  // These share the boxes and the count above, so elements found by childrenIn have to be measured
  // with the boxOf of the same call.
  return { childrenIn, inFrame, boxAround, boxOf }
}

/**
 * Tells whether a second reading could find smaller tables, such as a head and a body in groups of
 * their own.
 */
const isInParts = (table: SvgNode) =>
  Array.from(descendantsOf(table)).some((part) => part.tag === 'g' && isPartOfTable(part))

const blendModes = [
  ...(['multiply', 'screen', 'overlay', 'darken', 'lighten', 'color-dodge', 'color-burn', 'hard-light'] as const),
  ...(['soft-light', 'difference', 'exclusion', 'hue', 'saturation', 'color', 'luminosity'] as const),
]
