import { placePathData } from '~/shared/drawing/vectors/paths/pathData'
import { commandsToCompactPathString, parsePathData, transformPath } from '~/shared/drawing/vectors/paths/pathCommands'
import { parseTransform } from './svgTransforms'
import { ancestorsOf, attributeOf, childrenOf, descendantsOf, elementWithId, numberOf, type SvgNode } from './svgNode'
import { isShapeTag, shapeToPathData } from './svgShapes'

/** The shape of a clip path where its transform puts it. */
export const applyClipChildTransform = (data: string, transform: string | undefined): string =>
  transform ? commandsToCompactPathString(transformPath(parsePathData(data), parseTransform(transform))) : data

/** The shapes in a clip path, also those that stand elsewhere and are only named in it. */
function shapesIn(root: SvgNode, clip: SvgNode): SvgNode[] {
  return Array.from(descendantsOf(clip)).flatMap((node): SvgNode[] => {
    const used = node.tag === 'use' ? elementWithId(root, attributeOf(node, 'href')?.slice(1) ?? '') : node
    return used && isShapeTag(used.tag) ? [used] : []
  })
}

/** What a clip path lets through, in the space of whoever names it. */
export function resolveClipPathData(root: SvgNode, value: string, width = 0, height = 0): string | undefined {
  const id = /url\(\s*['"]?#(.*?)['"]?\s*\)[^)]*$/.exec(value)?.[1]
  if (!id) return undefined
  const clip = elementWithId(root, id)
  if (!clip) {
    console.warn(`[SVG-CLIPPATH] ClipPath element not found: #${id}`)
    return undefined
  }
  const shapes = shapesIn(root, clip)
  if (!shapes.length) console.warn(`[SVG-CLIPPATH] No supported shape elements found in clipPath: #${id}`)
  const pieces = shapes.flatMap((shape) => {
    const data = shapeToPathData(shape)
    return data ? applyClipChildTransform(data, attributeOf(shape, 'transform')) : []
  })
  if (!pieces.length) return undefined
  const data = applyClipChildTransform(pieces.join(' '), attributeOf(clip, 'transform'))
  const isShare = attributeOf(clip, 'clipPathUnits') === 'objectBoundingBox' && width > 0 && height > 0
  return isShare ? placePathData(data, width, height) : data
}

/** The outline to which an element is cut, counted from its own corner. */
export function clipPathForElement(
  node: SvgNode,
  root: SvgNode,
  offsetX: number,
  offsetY: number,
  width: number,
  height: number,
  { translate = true } = {},
): string | undefined {
  const around = [node, ...ancestorsOf(node)].find((level) => attributeOf(level, 'clip-path'))
  const data = around && resolveClipPathData(root, attributeOf(around, 'clip-path') ?? '', width, height)
  if (!data || !translate) return data
  try {
    return placePathData(data, 1, 1, -offsetX, -offsetY)
  } catch (error) {
    console.warn('[SVG Import] Failed to translate clipPath:', error)
    return undefined
  }
}

const isWhole = (node: SvgNode, name: string) => numberOf(node, name, 1) >= 1

/** The outline of a mask that lets things through wholly or not at all, as many programs write their frames. */
export function outlineOfMask(mask: SvgNode): string | undefined {
  const letsAllThrough =
    attributeOf(mask, 'mask-type') === 'alpha' ? /^(?!none|transparent|url)/i : /^(white|#fff|#ffffff)$/i
  const shapes = childrenOf(mask)
  const isPlain = (shape: SvgNode) =>
    isShapeTag(shape.tag) &&
    letsAllThrough.test(attributeOf(shape, 'fill') ?? attributeOf(mask, 'fill') ?? 'black') &&
    ['opacity', 'fill-opacity'].every((name) => isWhole(shape, name)) &&
    /^(none)?$/.test(attributeOf(shape, 'stroke') ?? '') &&
    !['filter', 'mask', 'clip-path'].some((name) => attributeOf(shape, name))
  if (!shapes.length || !shapes.every(isPlain) || attributeOf(mask, 'maskContentUnits') === 'objectBoundingBox')
    return undefined
  return shapes
    .map((shape) => applyClipChildTransform(shapeToPathData(shape), attributeOf(shape, 'transform')))
    .join(' ')
}
