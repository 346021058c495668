import type { LucideIcon } from 'lucide-react'

export type TreeItem = {
  id: string
  /** Null at the top. An item whose parent is not in the list stands at the top too, so that nothing disappears. */
  parentId: string | null
  label: string
  icon?: LucideIcon
}

export type TreeRow = { item: TreeItem; depth: number; isOpen?: boolean }

/** The rows in view, each below its parent; `isOpen` stands only on those that hold others. */
export function treeRows(items: TreeItem[], openIds: ReadonlySet<string>): TreeRow[] {
  const ids = new Set(items.map(({ id }) => id))
  const below = new Map<string | null, TreeItem[]>()
  for (const item of items) {
    const parentId = item.parentId !== null && ids.has(item.parentId) ? item.parentId : null
    const siblings = below.get(parentId)
    if (siblings) siblings.push(item)
    else below.set(parentId, [item])
  }
  const rowsBelow = (parentId: string | null, depth: number): TreeRow[] =>
    (below.get(parentId) ?? []).flatMap((item) => {
      if (!below.has(item.id)) return [{ item, depth }]
      const isOpen = openIds.has(item.id)
      return [{ item, depth, isOpen }, ...(isOpen ? rowsBelow(item.id, depth + 1) : [])]
    })
  return rowsBelow(null, 0)
}

/** The way from the top to an item, without the item itself. */
export function idsAbove(items: TreeItem[], id: string | undefined): string[] {
  const parents = new Map(items.map((item) => [item.id, item.parentId]))
  const above: string[] = []
  for (let at = parents.get(id ?? ''); at && !above.includes(at); at = parents.get(at)) above.unshift(at)
  return above
}
