export type SpaceNode = {
  id: string
  title: string
  isExpanded: boolean
  isLoading: boolean
  /** Undefined until they were asked for. */
  children?: SpaceNode[]
}

export const nodeOf = ({ id, title }: { id: string; title: string | null }): SpaceNode => ({
  id,
  title: title ?? '',
  isExpanded: false,
  isLoading: false,
})

/** The tree with one page changed. */
export function changeNode(nodes: SpaceNode[], id: string, change: (node: SpaceNode) => SpaceNode): SpaceNode[] {
  return nodes.map((node) => {
    if (node.id === id) return change(node)
    return node.children ? { ...node, children: changeNode(node.children, id, change) } : node
  })
}

export const findNode = (nodes: SpaceNode[], id: string): SpaceNode | undefined => {
  for (const node of nodes) {
    const found = node.id === id ? node : findNode(node.children ?? [], id)
    if (found) return found
  }
  return undefined
}

/** Flips a page open or shut. One that opens waits for what lies below it. */
export const flipNode = (nodes: SpaceNode[], id: string): SpaceNode[] =>
  changeNode(nodes, id, (node) => ({ ...node, isExpanded: !node.isExpanded, isLoading: !node.isExpanded }))

export type SpaceRow = { node: SpaceNode; depth: number }

/** What is in view, from top to bottom. */
export const rowsOf = (nodes: SpaceNode[], depth = 0): SpaceRow[] =>
  nodes.flatMap((node) => [{ node, depth }, ...(node.isExpanded ? rowsOf(node.children ?? [], depth + 1) : [])])

/** Chosen pages with those above first, so that each finds its place. */
export const inTreeOrder = (nodes: SpaceNode[], chosen: ReadonlySet<string>): string[] =>
  nodes.flatMap((node) => [...(chosen.has(node.id) ? [node.id] : []), ...inTreeOrder(node.children ?? [], chosen)])
