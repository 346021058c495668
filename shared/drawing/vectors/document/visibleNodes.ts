import {
  applyMatrix,
  type Box,
  boxAfter,
  identity,
  invert,
  type Matrix,
  multiply,
  type Point,
} from '~/shared/drawing/vectors/geometry'
import type { VectorDocument, VectorNode } from './vectorDocument'

/** The node, the box around it on the page, and the ways from its own space and from its parent's to the page. */
type Visit = (node: VectorNode, box: Box, matrix: Matrix, parentMatrix: Matrix) => void

/** Visits all that lies in a node and can be seen and taken hold of, each container before its members. */
export function walkVisibleNodes(document: VectorDocument, nodeId: string, parentMatrix: Matrix, visit: Visit): void {
  const start = document.nodes[nodeId]
  if (!start || !('children' in start)) return
  const matrix = multiply(parentMatrix, start.transform)
  for (const id of start.children) {
    const node = document.nodes[id]
    if (!node?.style.visible || node.style.locked) continue
    const own = multiply(matrix, node.transform)
    visit(node, boxAfter(own, node.bounds.width, node.bounds.height), own, matrix)
    walkVisibleNodes(document, id, matrix, visit)
  }
}

const canInvert = ({ a, b, c, d }: Matrix) => a * d - b * c !== 0

/** All nodes under a point, the uppermost first; labelled areas of a page come last. */
export function hitTestDocument(document: VectorDocument, point: Point, pageId?: string): VectorNode[] {
  const found: VectorNode[] = []
  for (const page of pageId === undefined ? document.pages : [pageId]) {
    walkVisibleNodes(document, page, identity, (node, _, matrix) => {
      if (!canInvert(matrix)) return
      const { x, y } = applyMatrix(invert(matrix), point)
      const { width, height } = node.bounds
      if (x >= 0 && x <= width && y >= 0 && y <= height) found.push(node)
    })
  }
  const isSection = ({ type }: VectorNode) => Number(type === 'section')
  return found.sort((first, second) => isSection(first) - isSection(second) || second.zIndex - first.zIndex)
}
