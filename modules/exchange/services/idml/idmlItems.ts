/*
 * Turns the items of a spread into canvas elements that lie in pixels on a page. readItem goes
 * down through groups, multiplying each item's matrix onto that of its surroundings, and hands
 * drawn items to readFrame, which gives the painted ground first, then the picture, then the
 * words. Pictures are not loaded here: an image element without its source goes both into the
 * result and into the wanted list of the context, to be filled later. middleOf measures an item in
 * its spread without building elements, so that its page can be chosen before it is read.
 */
import { childAt, childrenOf, numberOf } from '~/modules/exchange/services/slides/officePackage'
import type { CanvasElement, Paint } from '~/shared/drawing/page/element'
import { applyMatrix, type Box, identity, type Matrix, multiply, unionOf } from '~/shared/drawing/vectors/geometry'
import { drawnBounds, isAxisAlignedRectPath } from '~/shared/drawing/vectors/paths/pathBoxes'
import {
  commandsToCompactPathString,
  type PathCommand,
  transformPath,
} from '~/shared/drawing/vectors/paths/pathCommands'
import { isUpright, matrixOf, pathOf, placeOf } from './idmlGeometry'
import { cropOf, linkedName, pictureIn } from './idmlPictures'
import { perPoint } from './idmlStory'
import { firstSaid, type StyleChain } from './idmlStyles'
import type { Swatches } from './idmlSwatches'

/** A frame whose picture has to be found still. */
export type WantedPicture = { element: CanvasElement; picture: Element; name: string }

/**
 * What readItem needs beyond the item itself. It is handed down unchanged through groups, so all
 * members of a group report to the same wanted list.
 */
export type ItemContext = {
  swatches: Swatches
  stylesOf: (reference: string | undefined) => StyleChain
  isHidden: (layer: string | null) => boolean
  /** The text of a frame, in a box of that size; nothing where it has none. */
  textOf: (frame: Element, box: Box) => Partial<CanvasElement>[]
  /**
   * Filled by readFrame as a side effect; whoever makes the context owns the list and reads it
   * once the items are done.
   */
  wanted: WantedPicture[]
}

/**
 * Names of items with an outline of their own. Together with Group they are what readItem takes;
 * it gives an empty list for other names.
 */
const drawn = new Set(['Rectangle', 'Oval', 'Polygon', 'GraphicLine', 'TextFrame', 'Button', 'MultiStateObject'])

const round = (value: number) => Math.round(value * 100) / 100

/**
 * The path is moved so that the given corner becomes its zero point, because the element carries
 * its place in x and y. Numbers are cut to hundredths, while the command letters pass through
 * untouched.
 */
const pathText = (commands: PathCommand[], { x, y }: { x: number; y: number }) =>
  commandsToCompactPathString(
    transformPath(commands, { ...identity, e: -x, f: -y }).map(
      (command) =>
        Object.fromEntries(
          Object.entries(command).map(([name, value]) => [name, typeof value === 'number' ? round(value) : value]),
        ) as PathCommand,
    ),
  )

type Inks = Pick<CanvasElement, 'fill' | 'stroke' | 'strokeWidth' | 'strokeDashArray'>

/** What paints an item; undefined for one that nobody sees. */
function inksOf(chain: StyleChain, { swatches }: ItemContext, box: Box): Inks | undefined {
  // Gives NaN where the chain says nothing. The comparisons and fallbacks below rely on that: NaN
  // > 0 is false, and NaN || 0 is 0.
  const number = (name: string) => Number.parseFloat(firstSaid(chain, name) ?? '')
  const fillName = firstSaid(chain, 'FillColor')
  const gradient = swatches.gradient(fillName)
  const middle = { x: box.width / 2, y: box.height / 2 }
  const turn = ((number('GradientFillAngle') || 0) * Math.PI) / 180
  // Half the length of the gradient line, long enough for its ends to meet the edges of the box at
  // any angle. In a box of 200 by 100, angle 0 gives a reach of 100 and a line from (0, 50) to
  // (200, 50); angle 90 gives 50 and a line from (100, 100) up to (100, 0). The minus in the next
  // line is there because y grows downwards on the page while the angle turns upwards.
  const reach = Math.abs((box.width / 2) * Math.cos(turn)) + Math.abs((box.height / 2) * Math.sin(turn))
  const way = { x: Math.cos(turn) * reach, y: -Math.sin(turn) * reach }
  const painted: Paint | undefined =
    gradient?.type === 'radial'
      ? { type: 'radial', cx: middle.x, cy: middle.y, r: Math.max(middle.x, middle.y), stops: gradient.stops }
      : gradient
        ? {
            type: 'linear',
            x1: round(middle.x - way.x),
            y1: round(middle.y - way.y),
            x2: round(middle.x + way.x),
            y2: round(middle.y + way.y),
            stops: gradient.stops,
          }
        : swatches.color(fillName, number('FillTint'))
  const width = number('StrokeWeight')
  // A weight that is missing or zero means no stroke, whatever colour is named.
  const stroke = width > 0 ? swatches.color(firstSaid(chain, 'StrokeColor'), number('StrokeTint')) : undefined
  // With neither ground nor stroke no shape is made, but readFrame still goes on to the picture
  // and the words.
  if (!painted && !stroke) return undefined
  const isDashed = /dash/i.test(firstSaid(chain, 'StrokeType') ?? '')
  // A frame with a stroke alone gets a transparent ground. Widths go from points to pixels: a
  // weight of 3 becomes 4, with dashes of 12 and gaps of 8.
  return {
    fill: painted ?? 'transparent',
    ...(stroke && { stroke, strokeWidth: round(width * perPoint) }),
    ...(stroke && isDashed && { strokeDashArray: [round(width * perPoint * 3), round(width * perPoint * 2)] }),
  }
}

const blends: Record<string, CanvasElement['blendMode'] | undefined> = {
  Multiply: 'multiply',
  Screen: 'screen',
  Overlay: 'overlay',
  SoftLight: 'soft-light',
  HardLight: 'hard-light',
  ColorDodge: 'color-dodge',
  ColorBurn: 'color-burn',
  Darken: 'darken',
  Lighten: 'lighten',
  Difference: 'difference',
  Exclusion: 'exclusion',
  Hue: 'hue',
  Saturation: 'saturation',
  Color: 'color',
  Luminosity: 'luminosity',
}

/**
 * Gives only what differs from the ordinary, so that spreading it into an element adds no needless
 * keys. Opacity goes from percent to a fraction, 40 becoming 0.4; a blend mode missing from the
 * table is left out.
 */
function looksThrough(item: Element): Partial<CanvasElement> {
  const setting = childAt(item, 'TransparencySetting', 'BlendingSetting')
  const opacity = numberOf(setting, 'Opacity') ?? 100
  const blendMode = blends[setting?.getAttribute('BlendMode') ?? '']
  return { ...(opacity < 100 && { opacity: opacity / 100 }), ...(blendMode && { blendMode }) }
}

const nameOf = (item: Element): string | undefined => {
  // Names that begin with this mark are treated like no name at all.
  const name = item.getAttribute('Name') ?? ''
  return name && !name.startsWith('$ID/') ? name : undefined
}

/** The outline with what paints it: a rectangle, or a path whose points can be moved. */
function shapeOf(path: PathCommand[], box: Box, matrix: Matrix, inks: Inks, radius: number): CanvasElement {
  const id = crypto.randomUUID()
  // A rectangle element can hold a rotation but no slant, so both the outline and the matrix must
  // keep right angles. All else becomes a path with the matrix worked into its points, which is
  // why that branch sets no rotation.
  if (isAxisAlignedRectPath(path) && isUpright(matrix)) {
    const { place, scaleX } = placeOf(box, matrix)
    return { id, type: 'rectangle', ...place, ...inks, ...(radius > 0 && { borderRadius: round(radius * scaleX) }) }
  }
  const commands = transformPath(path, matrix)
  const bounds = drawnBounds(commands) ?? { x: 0, y: 0, width: 0, height: 0 }
  // A straight level line has no height; the floor of 0.1 keeps its box from collapsing.
  const size = { width: Math.max(0.1, round(bounds.width)), height: Math.max(0.1, round(bounds.height)) }
  return {
    id,
    type: 'svg-path',
    x: round(bounds.x),
    y: round(bounds.y),
    ...size,
    svgPathData: pathText(commands, bounds),
    ...inks,
  }
}

/** An item as elements, the lowest first: its ground, then the picture or the words in it. */
function readFrame(item: Element, matrix: Matrix, context: ItemContext): CanvasElement[] {
  const path = pathOf(item)
  const box = drawnBounds(path)
  if (!box) return []
  // The item itself stands at the head of the chain, before the styles applied to it.
  const chain = [item, ...context.stylesOf(item.getAttribute('AppliedObjectStyle') ?? undefined)]
  const { place, scaleX, scaleY, isMirrored } = placeOf(box, matrix)
  const name = nameOf(item)
  const look = looksThrough(item)
  const isRound = /^(Rounded|Fancy)/.test(
    firstSaid(chain, 'CornerOption') ?? firstSaid(chain, 'TopLeftCornerOption') ?? '',
  )
  const radius = isRound
    ? Number.parseFloat(firstSaid(chain, 'CornerRadius') ?? firstSaid(chain, 'TopLeftCornerRadius') ?? '0')
    : 0
  // The size passed on is that of the place, already in pixels, so the gradient is laid out in the
  // element's measure and not in that of the item.
  const inks = inksOf(chain, context, place)
  const found: CanvasElement[] = inks
    ? [{ ...shapeOf(path, box, matrix, inks, radius), ...(name && { name }), ...look }]
    : []
  const picture = pictureIn(item)
  if (picture) {
    const file = linkedName(picture)
    const isBox = isAxisAlignedRectPath(path)
    // The outline is only scaled and moved to its own corner, not turned: the image element
    // carries the rotation, and a turned outline would be turned twice.
    const cut = transformPath(path, { a: scaleX, b: 0, c: 0, d: scaleY, e: -box.x * scaleX, f: -box.y * scaleY })
    const crop = cropOf(picture, box, scaleX, scaleY)
    const element: CanvasElement = {
      id: crypto.randomUUID(),
      type: 'image',
      name: file || name,
      ...place,
      ...look,
      ...(crop ? { imageCrop: crop } : { objectFit: 'cover' as const }),
      ...(isMirrored && { imageFlipH: true }),
      ...(!isBox && { clipPath: { d: pathText(cut, { x: 0, y: 0 }), rule: 'nonzero' as const } }),
      ...(isBox && radius > 0 && { borderRadius: round(radius * scaleX) }),
    }
    // The very same object goes into both lists. What is later set on the wanted element therefore
    // shows on the page, so it must not be copied in between.
    context.wanted.push({ element, picture, name: file })
    found.push(element)
  }
  if (item.localName === 'TextFrame') {
    // Text boxes are laid out in the frame as if it stood straight, and then the middle of each is
    // turned about the middle of the frame. In a frame of 200 by 100 turned by 90 degrees, the
    // left column of 100 by 100 has its middle at (-50, 0) from the centre and ends up at (0,
    // -50), above it.
    const turned = { ...identity, ...(place.rotation && turnOf(place.rotation)) }
    const centre = { x: place.x + place.width / 2, y: place.y + place.height / 2 }
    const inner = { x: 0, y: 0, width: place.width, height: place.height }
    for (const text of context.textOf(item, inner)) {
      const { x = 0, y = 0, width = 0, height = 0 } = text
      const way = applyMatrix(turned, { x: x + width / 2 - place.width / 2, y: y + height / 2 - place.height / 2 })
      found.push({
        id: crypto.randomUUID(),
        type: 'text',
        ...text,
        x: round(centre.x + way.x - width / 2),
        y: round(centre.y + way.y - height / 2),
        ...(place.rotation && { rotation: place.rotation }),
        ...look,
      })
    }
  }
  return found
}

function turnOf(degrees: number): Pick<Matrix, 'a' | 'b' | 'c' | 'd'> {
  const turn = (degrees * Math.PI) / 180
  return { a: Math.cos(turn), b: Math.sin(turn), c: -Math.sin(turn), d: Math.cos(turn) }
}

const boxOf = ({ x = 0, y = 0, width = 0, height = 0 }: CanvasElement): Box => ({ x, y, width, height })

/** An item with all that it holds; a group stays one. */
export function readItem(item: Element, around: Matrix, context: ItemContext): CanvasElement[] {
  // Hiding a group hides its members too, as they are not visited any more.
  if (item.getAttribute('Visible') === 'false' || context.isHidden(item.getAttribute('ItemLayer'))) return []
  // The item's own matrix works first and that of its surroundings after it; swapping the two
  // would move nested items to the wrong place.
  const matrix = multiply(around, matrixOf(item))
  if (drawn.has(item.localName)) return readFrame(item, matrix, context)
  if (item.localName !== 'Group') return []
  const members = Array.from(item.children).flatMap((child) => readItem(child, matrix, context))
  // Members of an inner group already have a parent and lie relative to it. Only those without one
  // belong to this group.
  const tops = members.filter(({ parentId }) => !parentId)
  const box = unionOf(tops.map(boxOf))
  // A group needs two direct members. With fewer, no group is made and the members keep their
  // places on the page.
  if (!box || tops.length < 2) return members
  const id = crypto.randomUUID()
  // The members are changed in place rather than copied, as the wanted list may point to them. A
  // member at x 130 in a group that begins at 100 gets x 30.
  for (const member of tops)
    Object.assign(member, { parentId: id, x: round((member.x ?? 0) - box.x), y: round((member.y ?? 0) - box.y) })
  const group = { id, type: 'group' as const, name: nameOf(item) ?? 'Group', ...box, ...looksThrough(item) }
  // The group comes before its members, whose order from lowest to highest stays as it was read.
  return [{ ...group, children: tops.map((member) => member.id) }, ...members]
}

/** Where an item lies in its spread, to tell the page to which it belongs. */
export function middleOf(item: Element): { x: number; y: number } | undefined {
  // Walks through groups as readItem does, but starts from the identity, so the boxes are in the
  // measure of the spread. Hidden items are measured as well.
  const points = (element: Element, around: Matrix): Box[] => {
    const matrix = multiply(around, matrixOf(element))
    if (element.localName === 'Group') return Array.from(element.children).flatMap((child) => points(child, matrix))
    const box = drawnBounds(transformPath(pathOf(element), matrix))
    return box ? [box] : []
  }
  const box = unionOf(points(item, identity))
  return box && { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

export const isItem = ({ localName }: Element): boolean => drawn.has(localName) || localName === 'Group'

/** The space between the edge of a text frame and its words: top, left, bottom, right. */
export function insetsOf(settings: Element[]): [number, number, number, number] {
  // The spacing can stand as a list of child elements or as an attribute with numbers between
  // spaces. The first list found wins over the attribute.
  const lists = settings.flatMap((setting) => childAt(setting, 'Properties', 'InsetSpacing') ?? [])
  const listed = childrenOf(lists[0], 'ListItem').map((item) => item.textContent ?? '')
  const said = listed.length ? listed : (firstSaid(settings, 'InsetSpacing') ?? '0').split(/\s+/)
  // Missing values follow those before them. A single "6" gives 8 pixels on all four sides; "6 3"
  // gives 8 at top and bottom and 4 at left and right.
  const [top = 0, left = top, bottom = top, right = left] = said.map(
    (value) => (Number.parseFloat(value) || 0) * perPoint,
  )
  return [top, left, bottom, right]
}
