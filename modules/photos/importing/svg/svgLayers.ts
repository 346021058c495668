/*
 * Turns an SVG drawing into photo layers. importSvgAsLayers reads the tree, settles the pixel size
 * and sends the root's children through convertSvgElement, which has contentOf choose by tag and
 * then cuts the result to its clip; groups and references lead back into it. On the way down a
 * Place carries the matrix and the inherited look, while a Conversion gathers warnings, text
 * places and the count of elements left. Texts get their places last, once typefaces are resolved,
 * so context.texts has to be filled by then.
 */
import { decodeText } from '~/packages/core/files/decodeText'
import { type ImportedLayers, type Importing, mostLayers, mostPixels } from '~/modules/photos/importing/importedLayers'
import { type ClipRegion, buildMaskFrame } from '~/modules/photos/importing/clipFrames'
import { paintedPath, type Ink } from '~/modules/photos/importing/paintedPath'
import { placeTexts, type TextPlace } from '~/modules/photos/importing/placeTexts'
import { createTypefaces } from '~/modules/photos/importing/typefaces'
import { boxAround } from '~/modules/photos/model/layerTree'
import { canvasModes, newLayer, type PhotoLayer } from '~/modules/photos/model/photoLayer'
import { translations } from '~/packages/core/translations'
import { createBreather, inSlices } from '~/shared/drawing/svg/inSlices'
import { readPaint } from '~/shared/drawing/svg/paints'
import { sizeOf } from '~/shared/drawing/svg/svgPages'
import { viewportMatrix } from '~/shared/drawing/svg/viewportMatrix'
import { applyMatrix, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { drawnBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import { parsePathData, transformPath } from '~/shared/drawing/vectors/paths/pathCommands'
import { type Look, lookOf } from '~/shared/drawing/vectors/svg/look'
import { readSvg } from '~/shared/drawing/vectors/svg/readSvg'
import { outlineOfMask, resolveClipPathData } from '~/shared/drawing/vectors/svg/svgClips'
import {
  attributeOf,
  childrenOf,
  elementWithId,
  idInUrl,
  numberIn,
  numberOf,
  numbersIn,
  pixelsIn,
  type SvgNode,
} from '~/shared/drawing/vectors/svg/svgNode'
import { cornersOfRect, isShapeTag, shapeToPathData } from '~/shared/drawing/vectors/svg/svgShapes'
import { parseTransform } from '~/shared/drawing/vectors/svg/svgTransforms'
import { svgImageToLayer } from './svgPictures'
import { svgTextToLayer } from './svgTexts'

/** What is only named elsewhere, or says something about the drawing. */
const unseen =
  /^(defs|style|metadata|title|desc|clippath|filter|lineargradient|radialgradient|pattern|mask|symbol|marker)$/i

/**
 * Made once per import. The copy that svgUseToLayer makes shares warnings and texts, which are
 * objects, but has a left of its own, so that count must be handed back. The Set keeps a repeated
 * message to one entry; texts is keyed by layer id.
 */
export type Conversion = {
  root: SvgNode
  workspaceId: string
  warnings: Set<string>
  texts: Record<string, TextPlace>
  /** Elements that may still be looked at: references could go on without end. */
  left: number
  /** References that led here. */
  inside: SvgNode[]
  breathe: () => Promise<void>
}

type Place = { matrix: Matrix; look: Look }

/**
 * One factor for lengths such as stroke widths, taken from the change in area: a stretch by 2
 * across and 8 down gives the root of 16, which is 4. Turning alone leaves it at 1.
 */
const scaleOf = ({ a, b, c, d }: Matrix) => Math.sqrt(Math.abs(a * d - b * c))

const nameOf = (node: SvgNode) => attributeOf(node, 'id') ?? attributeOf(node, 'data-name') ?? node.tag.toLowerCase()

/** Of the element alone: what lies around it has its own. */
function commonOf(node: SvgNode): Pick<PhotoLayer, 'opacity' | 'blendMode'> {
  const mode = attributeOf(node, 'mix-blend-mode')
  return {
    opacity: Math.min(1, Math.max(0, numberIn(attributeOf(node, 'opacity'), 1))),
    blendMode: canvasModes.find((known) => known === mode) ?? 'normal',
  }
}

/**
 * Falls back to the first entry, so callers must list the SVG default first, as butt and miter
 * are.
 */
const oneOf = <Value extends string>(value: string | undefined, values: readonly Value[]): Value =>
  values.find((known) => known === value) ?? (values[0] as Value)

function shapeToLayer(node: SvgNode, { matrix, look }: Place, context: Conversion): PhotoLayer | undefined {
  const own = parsePathData(shapeToPathData(node))
  const box = drawnBounds(own)
  if (!box) return undefined
  const drawn = transformPath(own, matrix)
  const { x = 0, y = 0 } = drawnBounds(drawn) ?? {}
  // Paints count from the top left corner of the drawn path, so the shift is applied after the
  // matrix: at a scale of 2 a box starting at 10, 10 is drawn from 20, 20, and the shift takes
  // that corner to 0, 0.
  const surroundings = { root: context.root, look, box, matrix: multiply({ ...identity, e: -x, f: -y }, matrix) }
  const inkOf = (name: 'fill' | 'stroke'): Ink | undefined => {
    // A missing fill is black, while a missing stroke stays missing, as SVG has it.
    const found = readPaint(look[name] ?? (name === 'fill' ? '#000000' : undefined), surroundings)
    const cover = Math.min(1, Math.max(0, numberIn(look[`${name}-opacity`], 1)))
    if (found !== 'other') return found && { paint: found.paint, alpha: found.alpha * cover }
    context.warnings.add(
      translations.t('photos:import.svgPattern', 'A pattern in the drawing could not be imported. It is gray instead'),
    )
    return { paint: '#808080', alpha: cover }
  }
  const [fill, stroke] = [node.tag === 'line' ? undefined : inkOf('fill'), inkOf('stroke')]
  const width = pixelsIn(look['stroke-width'] ?? '1', Math.hypot(box.width, box.height)) ?? 1
  // The points are transformed already, so widths and dashes must be scaled here: a width of 1.5
  // at scale 2 becomes 3.
  const strokeWidth = width * scaleOf(matrix)
  // A list of nothing but zeros leaves dash out just as none does, which SVG also draws as a solid
  // line.
  const dash = /none/.test(look['stroke-dasharray'] ?? 'none') ? [] : numbersIn(look['stroke-dasharray'])
  const line = {
    cap: oneOf(look['stroke-linecap'], ['butt', 'round', 'square'] as const),
    join: oneOf(look['stroke-linejoin'], ['miter', 'round', 'bevel'] as const),
    ...(dash.some((length) => length > 0) && { dash: dash.map((length) => length * scaleOf(matrix)) }),
  }
  // Hidden shapes stay as invisible layers, unlike those with display none, which
  // convertSvgElement leaves out.
  const common = { ...commonOf(node), visible: !/hidden|collapse/.test(look.visibility ?? '') }
  return (
    rectToShape(node, matrix, { fill, stroke, strokeWidth }, common) ??
    paintedPath(
      nameOf(node),
      drawn,
      { fill, stroke, strokeWidth, line, fillRule: look['fill-rule'] === 'evenodd' ? 'evenodd' : 'nonzero' },
      common,
    )
  )
}

/** A level rectangle in plain colours stays one; nothing for all else. */
function rectToShape(
  node: SvgNode,
  matrix: Matrix,
  { fill, stroke }: { fill?: Ink; stroke?: Ink; strokeWidth: number },
  common: Partial<PhotoLayer>,
): PhotoLayer | undefined {
  const { a, b, c, d } = matrix
  const isLevel = Math.abs(b) < 1e-6 && Math.abs(c) < 1e-6 && a > 0 && d > 0
  // The shape built below holds one flat fill colour and no stroke, so outlined, gradient and
  // see-through rectangles are left to paintedPath.
  if (node.tag !== 'rect' || !isLevel || stroke || !fill || fill.alpha < 1 || typeof fill.paint !== 'string')
    return undefined
  const { rx, ry } = cornersOfRect(node)
  // One cornerRadius has to serve both directions. Radii of 4 and 4 under scales of 2 and 3 become
  // 8 and 12, so such a rectangle stays a path.
  if (Math.abs(rx * a - ry * d) > 0.01) return undefined
  // Called with a single point for the name, colour and common fields it puts together; its
  // pathData is taken out and its bounds are replaced below.
  const flat = paintedPath(nameOf(node), [{ type: 'M', x: 0, y: 0 }], { fill, fillRule: 'nonzero' }, common)
  const [x, y, width, height] = (['x', 'y', 'width', 'height'] as const).map((name) => numberOf(node, name)) as [
    number,
    number,
    number,
    number,
  ]
  const corner = applyMatrix(matrix, { x, y })
  if (!flat || width <= 0 || height <= 0) return undefined
  const { pathData, ...shape } = flat
  return {
    ...shape,
    type: 'shape',
    bounds: { ...corner, width: width * a, height: height * d },
    shapeData: { kind: 'rectangle', fillColor: pathData?.fillColor ?? null, strokeColor: null, strokeWidth: 0 },
    ...(rx > 0 && { cornerRadius: rx * a }),
  }
}

/**
 * Gives nothing for an empty group, and the child itself where a lone child has the group's name.
 * Opacities multiply then, 0.5 in 0.5 giving 0.25. A group with a blend mode other than normal is
 * kept, since the child would carry only its own.
 */
function groupOf(node: SvgNode, children: PhotoLayer[]): PhotoLayer | undefined {
  const [only] = children
  if (!only) return undefined
  const common = commonOf(node)
  if (children.length === 1 && only.name === nameOf(node) && common.blendMode === 'normal')
    return { ...only, opacity: only.opacity * common.opacity }
  return newLayer(nameOf(node), boxAround(children.map(({ bounds }) => bounds)), {
    type: 'group',
    ...common,
    visible: children.some(({ visible }) => visible),
    // What is drawn last lies on top.
    children: children.toReversed(),
  })
}

/**
 * Goes child by child, not in parallel: file order is painting order, and the children draw on the
 * same context.left.
 */
async function convertSvgGroup(node: SvgNode, place: Place, context: Conversion): Promise<PhotoLayer | undefined> {
  const children: PhotoLayer[] = []
  for (const child of childrenOf(node)) {
    if (unseen.test(child.tag)) continue
    const layer = await convertSvgElement(child, place, context)
    if (layer) children.push(layer)
  }
  return groupOf(node, children)
}

async function svgUseToLayer(node: SvgNode, { matrix, look }: Place, context: Conversion) {
  const id = attributeOf(node, 'href')?.replace('#', '')
  if (!id) return undefined
  const target = elementWithId(context.root, id)
  if (!target) {
    context.warnings.add(`<use> references unknown #${id}`)
    return undefined
  }
  // What names itself would never end.
  if (context.inside.includes(target)) return undefined
  const [x, y] = [numberOf(node, 'x'), numberOf(node, 'y')]
  const moved = multiply(matrix, { ...identity, e: x, f: y })
  // Holds the chain of references down to here, not every target met, so one symbol may be used
  // many times side by side while a loop is still stopped.
  const inner = { ...context, inside: [...context.inside, target] }
  const isFrame = target.tag === 'symbol' || target.tag === 'svg'
  const size = (side: 'width' | 'height') => numberOf(node, side) || numberOf(target, side)
  const view =
    isFrame && size('width') > 0 && size('height') > 0
      ? viewportMatrix(target, size('width'), size('height'))
      : identity
  // A symbol is on the unseen list, so convertSvgElement would give nothing for it. Its children
  // are converted directly, and its look must be worked out here.
  const made = isFrame
    ? await convertSvgGroup(target, { matrix: multiply(moved, view), look: lookOf(target, look) }, inner)
    : await convertSvgElement(target, { matrix: moved, look }, inner)
  // left is a plain number, so what was counted on the copy must be written back, or elements
  // behind references would escape the limit.
  context.left = inner.left
  const { opacity, blendMode } = commonOf(node)
  return (
    made && {
      ...made,
      name: nameOf(node),
      opacity: made.opacity * opacity,
      ...(blendMode !== 'normal' && { blendMode }),
    }
  )
}

/** What an element is cut to, by a clip path or a mask that is one. */
function clipOf(node: SvgNode, matrix: Matrix, { root, warnings }: Conversion): ClipRegion | undefined {
  const [clip, mask] = [attributeOf(node, 'clip-path'), attributeOf(node, 'mask')]
  const clipNode = elementWithId(root, idInUrl(clip) ?? '')
  const maskNode = elementWithId(root, idInUrl(mask) ?? '')
  // With objectBoundingBox the clip path is written in fractions of the element's box, not in its
  // coordinates. It is not resolved then, and unless a mask gives an outline the warning follows.
  const isPlain = clipNode && attributeOf(clipNode, 'clipPathUnits') !== 'objectBoundingBox'
  const data = (isPlain ? resolveClipPathData(root, clip ?? '') : undefined) ?? (maskNode && outlineOfMask(maskNode))
  if ((clipNode ?? maskNode) && !data)
    warnings.add(translations.t('photos:import.svgMask', 'A mask in the drawing could not be imported'))
  if (!data) return undefined
  // One evenodd child sets the rule for the whole region, as a ClipRegion holds a single rule.
  const rule = clipNode && childrenOf(clipNode).some((child) => attributeOf(child, 'clip-rule') === 'evenodd')
  return { commands: transformPath(parsePathData(data), matrix), fillRule: rule ? 'evenodd' : 'nonzero' }
}

/**
 * Chooses by tag. What matches no case, such as g or a, falls through to the end and becomes a
 * group of its children.
 */
async function contentOf(node: SvgNode, place: Place, context: Conversion): Promise<PhotoLayer | undefined> {
  const { matrix, look } = place
  const tag = node.tag.toLowerCase()
  if (isShapeTag(node.tag)) return shapeToLayer(node, place, context)
  if (tag === 'use') return svgUseToLayer(node, place, context)
  if (/^(text|tspan|flowroot|flowpara)$/.test(tag)) {
    const common = { ...commonOf(node), visible: !/hidden|collapse/.test(look.visibility ?? '') }
    // The 1 by 1 box is only a start: where the text belongs is kept under the layer's id and
    // handed to placeTexts at the end of the import.
    const texts = svgTextToLayer(node, matrix, look).map(({ textData, place: at }) => {
      const name = attributeOf(node, 'id') ?? textData.content.split('\n')[0]?.slice(0, 40) ?? tag
      const layer = newLayer(name, { x: at.x, y: at.y, width: 1, height: 1 }, { type: 'text', textData, ...common })
      context.texts[layer.id] = at
      return layer
    })
    // The attributes are emptied because the texts already carry the element's opacity and blend
    // mode; left in, an opacity of 0.5 would count twice. The group is therefore named by its tag.
    return texts.length > 1 ? groupOf({ ...node, attributes: new Map() }, texts) : texts[0]
  }
  if (tag === 'image') {
    const picture = await svgImageToLayer(node, matrix, nameOf(node), context.workspaceId)
    if (!picture && attributeOf(node, 'href'))
      context.warnings.add(translations.t('photos:import.svgPicture', 'An image in the drawing could not be loaded'))
    return picture && { ...picture, ...commonOf(node) }
  }
  const isFrame = tag === 'svg' && numberOf(node, 'width') > 0 && numberOf(node, 'height') > 0
  const moved =
    tag === 'svg' ? multiply(matrix, { ...identity, e: numberOf(node, 'x'), f: numberOf(node, 'y') }) : matrix
  const view = isFrame ? viewportMatrix(node, numberOf(node, 'width'), numberOf(node, 'height')) : identity
  return convertSvgGroup(node, { matrix: multiply(moved, view), look }, context)
}

/** One element of a drawing with all that lies in it, in pixels of the photo; nothing where it shows nothing. */
export async function convertSvgElement(
  node: SvgNode,
  around: Place,
  context: Conversion,
): Promise<PhotoLayer | undefined> {
  if (unseen.test(node.tag) || attributeOf(node, 'display') === 'none') return undefined
  // Groups count as well as shapes, and before their children. Once the count is used up, further
  // elements give nothing, while layers made so far are kept.
  if (context.left-- <= 0) {
    context.warnings.add(
      translations.t('photos:import.svgMany', 'The drawing has more than {{count}} parts. The others were left out', {
        count: mostLayers,
      }),
    )
    return undefined
  }
  await context.breathe()
  const transform = attributeOf(node, 'transform')
  // The element's own transform is applied before that of its surroundings. Content and clip must
  // both use this matrix, or they would drift apart.
  const matrix = transform ? multiply(around.matrix, parseTransform(transform)) : around.matrix
  const made = await contentOf(node, { matrix, look: lookOf(node, around.look) }, context)
  if (made && attributeOf(node, 'filter'))
    context.warnings.add(translations.t('photos:import.svgFilter', 'Filters in the drawing could not be imported'))
  const region = made && clipOf(node, matrix, context)
  if (!made || !region || region.commands.length === 0) return made
  // The frame is seen through as the element was, which else would be so twice.
  const { opacity, blendMode, visible } = made
  const inner: PhotoLayer = { ...made, opacity: 1, blendMode: 'normal' }
  return { ...buildMaskFrame(region, made.name, [inner]), opacity, blendMode, visible }
}

/** Opens a drawing as layers. Transforms are part of their places afterwards. */
export async function importSvgAsLayers(
  file: File,
  { workspaceId, signal, onProgress }: Importing,
): Promise<ImportedLayers> {
  const root = await inSlices(readSvg(decodeText(await file.arrayBuffer())), {
    signal,
    // Reading counts for half of the progress: a share of 0.8 is passed on as 0.4.
    onProgress: (share) => onProgress?.(share / 2),
  })
  const said = sizeOf(root)
  const side = (name: string, usual: number) => pixelsIn(attributeOf(root, name)) || usual
  // Without a size it is as large as browsers draw it.
  const own = said.width > 0 && said.height > 0 ? said : { width: side('width', 300), height: side('height', 150) }
  // Some programs count in a thousandth of an inch.
  const scale = Math.min(1, Math.sqrt(mostPixels / (own.width * own.height)), 12_000 / Math.max(own.width, own.height))
  // Very thin drawings keep at least one pixel: 24,000 by 0.4 at a scale of 0.5 gives a height of
  // 0.2, which rounds to 0 and is lifted to 1.
  const [width, height] = [Math.max(1, Math.round(own.width * scale)), Math.max(1, Math.round(own.height * scale))]
  const context: Conversion = {
    root,
    workspaceId,
    warnings: new Set(),
    texts: {},
    left: mostLayers,
    inside: [],
    breathe: createBreather(signal),
  }
  const matrix = viewportMatrix(root, own.width * scale, own.height * scale)
  // Compared by reference, so this holds only where viewportMatrix hands back the shared identity
  // object itself. The reduction is not in the matrix then and has to be put in, or the layers
  // would outgrow the reduced photo.
  const view = matrix === identity ? { ...identity, a: scale, d: scale } : matrix
  const look = lookOf(root, {})
  const found: PhotoLayer[] = []
  for (const child of childrenOf(root)) {
    const layer = await convertSvgElement(child, { matrix: view, look }, context)
    if (layer) found.push(layer)
  }
  const typefaces = createTypefaces()
  // Typefaces come first, as placeTexts works on the layers that resolveAll returns. The list is
  // reversed because the topmost layer stands first.
  const layers = await placeTexts(typefaces.resolveAll(found.toReversed()), context.texts)
  return { layers, width, height, dpi: 72, warnings: [...typefaces.warnings(), ...context.warnings] }
}
