/*
 * Builds a new document with a single white artboard, and provides the ids and the default style
 * for nodes. The page is made first, because the document lists its id in pages and holds the node
 * under that same id.
 */
import { identity } from '~/shared/drawing/vectors/geometry'
import type { NodeOf, NodeStyle, VectorDocument } from './vectorDocument'

/** Where a node says nothing else. */
export const defaultNodeStyle: NodeStyle = { fill: null, opacity: 1, visible: true, locked: false }

export const vectorId = (kind: string): string => `${kind}-${crypto.randomUUID()}`

/** US Letter, in points. */
const letter = { width: 612, height: 792 }

/** A document of one empty white page. */
export function createVectorDocument(name = 'Untitled'): VectorDocument {
  // Read once, so that the page and the document carry the same time.
  const now = Date.now()
  const page: NodeOf<'artboard'> = {
    id: vectorId('artboard'),
    type: 'artboard',
    name: 'Page 1',
    transform: identity,
    style: { ...defaultNodeStyle, fill: { type: 'rgb', r: 255, g: 255, b: 255 } },
    bounds: { x: 0, y: 0, ...letter },
    zIndex: 0,
    parentId: null,
    children: [],
    ...letter,
    createdAt: now,
    updatedAt: now,
  }
  return {
    id: vectorId('doc'),
    name,
    version: 1,
    pages: [page.id],
    nodes: { [page.id]: page },
    fontRegistryId: vectorId('fonts'),
    metadata: {},
    createdAt: now,
    updatedAt: now,
  }
}
