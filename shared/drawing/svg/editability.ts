import type { CanvasElement } from '~/shared/drawing/page/element'
import { attributeOf, type SvgNode } from '~/shared/drawing/vectors/svg/svgNode'

/** Whether the points of a shape can be edited; if not, it is one piece that can be moved, scaled and turned, or a picture. */
type EditabilityLevel = NonNullable<CanvasElement['editabilityLevel']>

export const mostCommands = 500

export function editabilityLevelFor(
  node: SvgNode,
  { maxComplexity = mostCommands, keepsGradients = false } = {},
): EditabilityLevel {
  if (node.tag === 'text' || node.tag === 'tspan') return 'full-path'
  const isCut = ['filter', 'clip-path', 'mask'].some((name) => attributeOf(node, name)?.startsWith('url('))
  if (node.tag === 'image' || isCut) return 'rasterized'
  const commands = node.tag === 'path' ? (attributeOf(node, 'd')?.match(/[a-df-z]/gi)?.length ?? 0) : 0
  const isBound = !keepsGradients && attributeOf(node, 'fill')?.startsWith('url(#')
  return isBound || commands > maxComplexity ? 'transform' : 'full-path'
}
