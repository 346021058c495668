/*
 * Checks which nodes hitTestDocument finds at a point, and in which order. Each test builds turned
 * containers with group, hangs them under the page of a fresh document with withNodes, and
 * compares the ids found.
 */
import { expect, it } from 'vitest'
import { createVectorDocument, defaultNodeStyle } from './createVectorDocument'
import type { VectorDocument, VectorNode } from './vectorDocument'
import { hitTestDocument } from './visibleNodes'

const box = { width: 100, height: 50 }

function group(
  id: string,
  more: Partial<VectorNode['style']> & { children?: string[]; type?: 'group' | 'section' } = {},
): VectorNode {
  const { children = [], type = 'group', ...style } = more
  const bounds = { x: 10, y: 0, ...box }
  // A quarter turn that takes (x, y) to (100 - y, x), so a node of 100 by 50 covers 50 to 100
  // across and 0 to 100 down.
  const transform = { a: 0, b: 1, c: -1, d: 0, e: 100, f: 0 }
  const common = { id, name: id, transform, bounds, parentId: null, createdAt: 0, updatedAt: 0 }
  // A section gets the higher zIndex, so finding it last shows that its type decides and not its
  // height.
  return { ...common, type, children, zIndex: type === 'section' ? 9 : 1, style: { ...defaultNodeStyle, ...style } }
}

function withNodes(...nodes: VectorNode[]): VectorDocument {
  const document = createVectorDocument()
  const [pageId = ''] = document.pages
  const page = document.nodes[pageId]
  // Nodes that another one names as children stay off the page's own list, so they are reached
  // only through their container.
  const inner = new Set(nodes.flatMap((node) => ('children' in node ? node.children : [])))
  const roots = nodes.map(({ id }) => id).filter((id) => !inner.has(id))
  const all = Object.fromEntries(nodes.map((node) => [node.id, node]))
  return {
    ...document,
    nodes: { ...all, ...(page?.type === 'artboard' && { [pageId]: { ...page, children: roots } }) },
  }
}

const idsAt = (document: VectorDocument, x: number, y: number) =>
  hitTestDocument(document, { x, y }).map(({ id }) => id)

it('finds turned nodes up to their edges, labelled areas last', () => {
  const document = withNodes(group('area', { type: 'section' }), group('box'))
  // This is the corner (100, 50) in the node's own space, the last point that still counts; one
  // step to the left misses.
  expect(idsAt(document, 50, 100)).toEqual(['box', 'area'])
  expect(idsAt(document, 49, 100)).toEqual([])
  // The point lies inside both nodes, so only the third argument can empty the list.
  expect(hitTestDocument(document, { x: 60, y: 50 }, 'elsewhere')).toEqual([])
})

it('leaves out what lies in something hidden or locked', () => {
  const inner = { ...group('inner'), transform: { a: 1, b: 0, c: 0, d: 1, e: 0, f: 0 } }
  // In the space of the outer node the point is (50, 20), and the inner one leaves it there, so
  // both are hit.
  expect(idsAt(withNodes(group('outer', { children: ['inner'] }), inner), 80, 50)).toEqual(['outer', 'inner'])
  // The inner node is itself visible and unlocked, so the state of its container has to reach it.
  expect(idsAt(withNodes(group('outer', { children: ['inner'], visible: false }), inner), 80, 50)).toEqual([])
  expect(idsAt(withNodes(group('outer', { children: ['inner'], locked: true }), inner), 80, 50)).toEqual([])
})
