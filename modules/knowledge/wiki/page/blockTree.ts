import { type Block, headingLevel } from './blocks'

/** The blocks of a page, and in which order they stand below each other; null holds those at the top. */
export type BlockTree = { blocks: Map<string, Block>; below: Map<string | null, string[]> }

export type BlockPlace = { parentId: string | null; afterId: string | null; index: number }

export const idsBelow = ({ below }: BlockTree, parentId: string | null): readonly string[] => below.get(parentId) ?? []

/** Whatever lies below a block that is not there, or below itself, stands at the top: no text is ever out of sight. */
export function plantTree(sorted: Block[]): BlockTree {
  const known = new Map(sorted.map((block) => [block.id, block]))
  const isReached = (block: Block) => {
    const seen = new Set<string>()
    for (let at: Block | undefined = block; at; at = known.get(at.parent_block_id ?? '')) {
      if (at.parent_block_id === null) return true
      if (seen.has(at.id)) return false
      seen.add(at.id)
    }
    return false
  }
  const tree: BlockTree = { blocks: new Map(), below: new Map() }
  for (const block of sorted) {
    const planted = isReached(block) ? block : { ...block, parent_block_id: null }
    tree.blocks.set(block.id, planted)
    const siblings = tree.below.get(planted.parent_block_id)
    if (siblings) siblings.push(block.id)
    else tree.below.set(planted.parent_block_id, [block.id])
  }
  return tree
}

export function placeOf(tree: BlockTree, id: string): BlockPlace {
  const parentId = tree.blocks.get(id)?.parent_block_id ?? null
  const siblings = idsBelow(tree, parentId)
  const index = siblings.indexOf(id)
  return { parentId, afterId: siblings[index - 1] ?? null, index }
}

/** Each block before those below it. */
export function idsInOrder(tree: BlockTree, parentId: string | null = null): string[] {
  return idsBelow(tree, parentId).flatMap((id) => [id, ...idsInOrder(tree, id)])
}

export function isWithin({ blocks }: BlockTree, id: string, ancestorId: string): boolean {
  for (let at: string | null = id; at; at = blocks.get(at)?.parent_block_id ?? null) if (at === ancestorId) return true
  return false
}

/** Behind `afterId`, or first. Where that block has gone, the place counts. */
function enter(tree: BlockTree, id: string, { parentId, afterId, index }: BlockPlace): void {
  const siblings = [...idsBelow(tree, parentId)]
  const after = afterId === null ? -1 : siblings.indexOf(afterId)
  siblings.splice(afterId !== null && after === -1 ? Math.min(index, siblings.length) : after + 1, 0, id)
  tree.below.set(parentId, siblings)
}

function leave(tree: BlockTree, id: string): void {
  const { parentId } = placeOf(tree, id)
  tree.below.set(
    parentId,
    idsBelow(tree, parentId).filter((one) => one !== id),
  )
}

export function putBlock(tree: BlockTree, block: Block, place: BlockPlace): void {
  if (tree.blocks.has(block.id)) leave(tree, block.id)
  const parentId = place.parentId !== null && tree.blocks.has(place.parentId) ? place.parentId : null
  tree.blocks.set(block.id, { ...block, parent_block_id: parentId })
  enter(tree, block.id, { ...place, parentId })
}

/** What lies below it takes its place. */
export function dropBlock(tree: BlockTree, id: string): void {
  if (!tree.blocks.has(id)) return
  let place = placeOf(tree, id)
  for (const childId of idsBelow(tree, id)) {
    const child = tree.blocks.get(childId)
    if (!child) continue
    tree.blocks.set(childId, { ...child, parent_block_id: place.parentId })
    enter(tree, childId, { ...place, afterId: place.afterId ?? null })
    place = { ...place, afterId: childId }
  }
  tree.below.delete(id)
  const { parent_block_id: parentId = null } = tree.blocks.get(id) ?? {}
  tree.below.set(
    parentId,
    idsBelow(tree, parentId).filter((one) => one !== id),
  )
  tree.blocks.delete(id)
}

export type BlockRow = {
  id: string
  depth: number
  /** Of an entry in a numbered list. */ number?: number
  isFolded?: boolean
}

/** What is in view, from top to bottom. A folded heading hides all up to the next one of its level, others what lies below them. */
export function rowsInView(tree: BlockTree, isFolded: (block: Block) => boolean): BlockRow[] {
  const rows: BlockRow[] = []
  const list = (parentId: string | null, depth: number) => {
    let hiddenBelow = 0
    let number = 0
    for (const id of idsBelow(tree, parentId)) {
      const block = tree.blocks.get(id)
      if (!block) continue
      const level = headingLevel(block)
      if (hiddenBelow > 0 && (level === 0 || level > hiddenBelow)) continue
      hiddenBelow = 0
      number = block.block_type.startsWith('numbered') ? number + 1 : 0
      const folded = isFolded(block)
      rows.push({ id, depth, ...(number > 0 && { number }), ...(folded && { isFolded: true }) })
      if (folded && level > 0) hiddenBelow = level
      if (!folded) list(id, depth + 1)
    }
  }
  list(null, 0)
  return rows
}
