import type { VectorDocument, VectorNode } from '~/shared/drawing/vectors/document/vectorDocument'
import { canvasModes, type PhotoLayer } from './photoLayer'

/** Layers draw pictures and groups; other nodes are left out. */
function layerFromNode(nodes: VectorDocument['nodes'], node: VectorNode): PhotoLayer | undefined {
  const { id, name, style, bounds } = node
  const common = {
    id,
    name,
    bounds,
    visible: style.visible,
    locked: style.locked || undefined,
    opacity: style.opacity,
    blendMode: canvasModes.find((mode) => mode === style.blendMode) ?? 'normal',
  }
  if (node.type === 'raster-layer') return { ...common, type: 'raster-layer', src: node.src }
  if (node.type !== 'group') return undefined
  const children = node.children.flatMap((child) => {
    const inner = nodes[child]
    return (inner && layerFromNode(nodes, inner)) ?? []
  })
  return { ...common, type: 'group', children }
}

/** The layers of the first page of a drawing. */
export function fromDocument(document: VectorDocument): PhotoLayer[] {
  const page = document.nodes[document.pages[0] ?? '']
  if (page?.type !== 'artboard') return []
  return page.children.flatMap((id) => {
    const node = document.nodes[id]
    return (node && layerFromNode(document.nodes, node)) ?? []
  })
}
