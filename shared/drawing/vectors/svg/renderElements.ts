import { stopColorToCss } from '~/shared/drawing/vectors/colors/colorText'
import { vectorId } from '~/shared/drawing/vectors/document/createVectorDocument'
import type { NodeOf, VectorDocument, VectorNode } from '~/shared/drawing/vectors/document/vectorDocument'
import { type Box, identity, type Matrix, multiply, unionOf } from '~/shared/drawing/vectors/geometry'
import { computePathBounds } from '~/shared/drawing/vectors/paths/pathBoxes'
import {
  commandsToPathString,
  parsePathData,
  type PathCommand,
  scalePathCommand,
  transformPath,
} from '~/shared/drawing/vectors/paths/pathCommands'
import { handDown } from './look'
import { readSvgAtOnce } from './readSvg'
import { attributeOf, numbersIn } from './svgNode'
import { SvgDocumentParser } from './SvgDocumentParser'

/** A shape as the pages of imported documents have it, in their coordinates. */
export type VectorElement = {
  id: string
  type: 'vector'
  name: string
  bbox: Box
  zIndex: number
  /** Counts from the corner of the box. */
  pathData: string
  fill: string
  stroke?: string
  strokeWidth?: number
  fillRule: 'nonzero' | 'evenodd'
  opacity: number
}

/** A path of a drawing on its page: scaled from the origin of its source, then moved, and counted from the corner of a box. */
export function commandsToPlacedPathString(
  commands: PathCommand[],
  scale: number,
  offsetX: number,
  offsetY: number,
  sourceX: number,
  sourceY: number,
  box: Box,
): string {
  const [x, y] = [offsetX - sourceX * scale - box.x, offsetY - sourceY * scale - box.y]
  const write = (value: number) => value.toFixed(2)
  return commands
    .map((command) => {
      const placed = scalePathCommand(command, scale, scale, x, y)
      if (placed.type !== 'A') return commandsToPathString([placed], write)
      const { rx, ry, rotation, largeArc, sweep } = placed
      return [
        'A',
        write(rx),
        write(ry),
        rotation,
        Number(largeArc),
        Number(sweep),
        write(placed.x),
        write(placed.y),
      ].join(' ')
    })
    .join(' ')
}

const colorOf = (fill: NodeOf<'path'>['style']['fill']) =>
  fill && (fill.type === 'linear' || fill.type === 'radial' ? fill.stops[0] : { color: fill })

/** The node's own place is none of this: its lines are those of the drawing. */
export function pathNodeToVectorElement(
  node: NodeOf<'path'>,
  scale: number,
  offsetX: number,
  offsetY: number,
  sourceX: number,
  sourceY: number,
  zIndex: number,
): VectorElement[] {
  const { name, bounds, pathData, style } = node
  if (!pathData?.commands.length) return []
  const bbox = {
    x: (bounds.x - sourceX) * scale + offsetX,
    y: (bounds.y - sourceY) * scale + offsetY,
    width: bounds.width * scale,
    height: bounds.height * scale,
  }
  const fill = colorOf(style.fill)
  return [
    {
      id: vectorId('vector'),
      type: 'vector',
      name: name || 'SVG Path',
      bbox,
      zIndex,
      pathData: commandsToPlacedPathString(pathData.commands, scale, offsetX, offsetY, sourceX, sourceY, bbox),
      // What has nothing but an outline would be a black area otherwise.
      fill: fill ? stopColorToCss(fill) : style.stroke ? 'none' : '#000000',
      ...(style.stroke && { stroke: stopColorToCss(style.stroke), strokeWidth: style.stroke.width * scale }),
      fillRule: pathData.fillRule === 'evenodd' ? 'evenodd' : 'nonzero',
      opacity: style.opacity,
    },
  ]
}

/** Around nodes and all that lies in them; null for what has no size. */
export function groupNodesBounds(ids: string[], nodes: VectorDocument['nodes']) {
  const boxesOf = (all: string[]): Box[] =>
    all.flatMap((id) => {
      const node: VectorNode | undefined = nodes[id]
      if (!node) return []
      const own = node.bounds?.width > 0 && node.bounds.height > 0 ? [node.bounds] : []
      return node.type === 'group' ? [...own, ...boxesOf(node.children)] : own
    })
  const box = unionOf(boxesOf(ids))
  return box ? { minX: box.x, minY: box.y, maxX: box.x + box.width, maxY: box.y + box.height } : null
}

/** Path data scaled, turned by an angle in radians, and moved. */
export function transformPathString(data: string, scale: number, rotation: number, x: number, y: number): string {
  const [cosine, sine] = [Math.cos(rotation) * scale, Math.sin(rotation) * scale]
  const commands = transformPath(parsePathData(data), { a: cosine, b: sine, c: -sine, d: cosine, e: x, f: y })
  return commands
    .map((command) => {
      const [letter, ...numbers] = commandsToPathString([command], (value) => String(Number(value.toFixed(3)))).split(
        ' ',
      )
      return numbers.length ? `${letter} ${numbers.join(',')}` : letter
    })
    .join('')
}

/** The paths of a drawing that is linked in a document, fitted into the middle of its frame. */
export function decomposeSvgToRenderElements(
  bytes: Uint8Array,
  frame: Box,
  frameTransform: Matrix,
  zIndex: number,
): { elements: VectorElement[]; warnings: string[] } {
  const root = readSvgAtOnce(new TextDecoder().decode(bytes))
  handDown(root)
  const { document, warnings } = new SvgDocumentParser().parseRoot(root)
  const [page] = document.pages.map((id) => document.nodes[id])
  if (page?.type !== 'artboard') return { elements: [], warnings }
  // Its lines count in the units of its view, whatever size it has on a sheet.
  const [left = 0, top = 0, width = page.width, height = page.height] = numbersIn(attributeOf(root, 'viewBox'))
  const scale = Math.min(frame.width / width, frame.height / height)
  const fitted: Matrix = {
    ...identity,
    a: scale,
    d: scale,
    e: frame.x + (frame.width - width * scale) / 2 - left * scale,
    f: frame.y + (frame.height - height * scale) / 2 - top * scale,
  }
  const toPage = multiply(frameTransform, fitted)
  const strokeScale = Math.sqrt(Math.abs(toPage.a * toPage.d - toPage.b * toPage.c))
  const pathsIn = (ids: string[]): NodeOf<'path'>[] =>
    ids.flatMap((id) => {
      const node = document.nodes[id]
      if (node?.type === 'group') return pathsIn(node.children)
      if (node?.type === 'text' || node?.type === 'image') warnings.push(`"${node.name}" is no shape and was left out`)
      return node?.type === 'path' && node.style.visible ? [node] : []
    })
  const elements = pathsIn(page.children).flatMap((node) => {
    const pathData = {
      ...node.pathData,
      commands: transformPath(node.pathData.commands, multiply(toPage, node.transform)),
    }
    const { stroke } = node.style
    const style = { ...node.style, ...(stroke && { stroke: { ...stroke, width: stroke.width * strokeScale } }) }
    const placed = { ...node, style, pathData, bounds: computePathBounds(pathData), transform: identity }
    return pathNodeToVectorElement(placed, 1, 0, 0, 0, 0, zIndex)
  })
  return { elements, warnings }
}
