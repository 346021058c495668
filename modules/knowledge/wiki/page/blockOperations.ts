import { joinTexts } from '~/modules/knowledge/wiki/text/formattedText'
import { mergeContent } from '~/modules/knowledge/wiki/text/mergeContent'
import { type Block, type Content, textOf } from './blocks'
import { type BlockPlace, type BlockTree, dropBlock, placeOf, putBlock } from './blockTree'

/** A place is found again by the block before it, also after others have moved. */
type After = { afterId?: string | null }

export type BlockOperation =
  | ({ type: 'create_block' | 'delete_block'; blockId: string; block: Block & { sort_order?: number } } & After)
  | {
      type: 'update_block'
      blockId: string
      previousContent: Content
      newContent: Content
      previousType?: string
      newType?: string
    }
  | {
      type: 'move_block'
      blockId: string
      previousSortOrder: number
      newSortOrder: number
      previousParentId: string | null
      newParentId: string | null
      previousAfterId?: string | null
      newAfterId?: string | null
    }
  | {
      type: 'merge_blocks'
      targetBlockId: string
      sourceBlockId: string
      sourceBlock: Partial<Block>
      mergedContent: Content
      originalTargetContent: Content
    }
  | {
      type: 'split_block'
      originalBlockId: string
      newBlockId: string
      originalContent: Content
      firstContent: Content
      secondContent: Content
      sourceBlock?: Partial<Block>
    }
  /** What is kept beside the blocks, and knows itself how to do a step and how to undo it. */
  | { type: 'beside_blocks'; redo: () => void; undo: () => void }
  | { type: 'batch'; operations: BlockOperation[] }

export function invertBlockOperation(operation: BlockOperation): BlockOperation {
  switch (operation.type) {
    case 'create_block':
      return { ...operation, type: 'delete_block' }
    case 'delete_block':
      return { ...operation, type: 'create_block' }
    case 'update_block': {
      const { previousContent, newContent, previousType, newType, ...rest } = operation
      const types =
        previousType === undefined && newType === undefined ? {} : { previousType: newType, newType: previousType }
      return { ...rest, previousContent: newContent, newContent: previousContent, ...types }
    }
    case 'move_block':
      return {
        ...operation,
        previousSortOrder: operation.newSortOrder,
        newSortOrder: operation.previousSortOrder,
        previousParentId: operation.newParentId,
        newParentId: operation.previousParentId,
        previousAfterId: operation.newAfterId,
        newAfterId: operation.previousAfterId,
      }
    case 'merge_blocks':
      return {
        type: 'split_block',
        originalBlockId: operation.targetBlockId,
        newBlockId: operation.sourceBlockId,
        originalContent: operation.mergedContent,
        firstContent: operation.originalTargetContent,
        secondContent: operation.sourceBlock.content ?? { text: '' },
        sourceBlock: operation.sourceBlock,
      }
    case 'split_block':
      return {
        type: 'merge_blocks',
        targetBlockId: operation.originalBlockId,
        sourceBlockId: operation.newBlockId,
        sourceBlock: { content: operation.secondContent },
        mergedContent: operation.originalContent,
        originalTargetContent: operation.firstContent,
      }
    case 'beside_blocks':
      return { type: 'beside_blocks', redo: operation.undo, undo: operation.redo }
    case 'batch':
      return { type: 'batch', operations: operation.operations.toReversed().map(invertBlockOperation) }
  }
}

/** Does what an operation says to the blocks of a page, and answers which of them it changed. */
export function applyBlockOperation(tree: BlockTree, operation: BlockOperation): string[] {
  const write = (id: string, change: Partial<Block>) => {
    const block = tree.blocks.get(id)
    if (block) tree.blocks.set(id, { ...block, ...change })
  }
  switch (operation.type) {
    case 'create_block': {
      const { block, blockId, afterId = null } = operation
      const place = { parentId: block.parent_block_id, afterId, index: block.sort_order ?? 0 }
      putBlock(tree, { ...block, id: blockId }, place)
      return [blockId]
    }
    case 'delete_block': {
      const above = [...(tree.below.get(operation.blockId) ?? [])]
      dropBlock(tree, operation.blockId)
      return [operation.blockId, ...above]
    }
    case 'update_block':
      write(operation.blockId, {
        content: operation.newContent,
        ...(operation.newType !== undefined && { block_type: operation.newType }),
      })
      return [operation.blockId]
    case 'move_block': {
      const block = tree.blocks.get(operation.blockId)
      const { newParentId: parentId, newAfterId: afterId = null, newSortOrder: index } = operation
      if (block) putBlock(tree, block, { parentId, afterId, index })
      return [operation.blockId]
    }
    case 'merge_blocks':
      write(operation.targetBlockId, { content: operation.mergedContent })
      return [operation.targetBlockId, ...applyBlockOperation(tree, deletion(tree, operation.sourceBlockId))]
    case 'split_block': {
      const { originalBlockId, newBlockId, firstContent, secondContent, sourceBlock } = operation
      const original = tree.blocks.get(originalBlockId)
      write(originalBlockId, { content: firstContent })
      const { parentId, index } = placeOf(tree, originalBlockId)
      const block = {
        block_type: original?.block_type ?? 'paragraph',
        ...sourceBlock,
        id: newBlockId,
        parent_block_id: parentId,
        content: secondContent,
      }
      putBlock(tree, block, { parentId, afterId: original ? originalBlockId : null, index: index + 1 })
      return [originalBlockId, newBlockId]
    }
    case 'beside_blocks':
      operation.redo()
      return []
    case 'batch':
      return operation.operations.flatMap((one) => applyBlockOperation(tree, one))
  }
}

/**
 * A step that is taken back or done again may meet text that a colleague has changed since. Only what the step itself changed
 * is changed then.
 */
export function fitOperation({ blocks }: BlockTree, operation: BlockOperation): BlockOperation {
  const contentOf = (id: string) => blocks.get(id)?.content
  const fit = (id: string, previous: Content, next: Content): Content => {
    const now = contentOf(id) ?? previous
    return JSON.stringify(now) === JSON.stringify(previous) ? next : (mergeContent(previous, next, now) ?? now)
  }
  switch (operation.type) {
    case 'update_block':
      return { ...operation, newContent: fit(operation.blockId, operation.previousContent, operation.newContent) }
    case 'split_block':
      return {
        ...operation,
        firstContent: fit(operation.originalBlockId, operation.originalContent, operation.firstContent),
      }
    case 'merge_blocks': {
      const [target, source] = [contentOf(operation.targetBlockId), contentOf(operation.sourceBlockId)]
      const isAsBefore =
        JSON.stringify([target, source]) ===
        JSON.stringify([operation.originalTargetContent, operation.sourceBlock.content])
      if (isAsBefore || !target || !source) return operation
      return {
        ...operation,
        mergedContent: { ...target, ...joinTexts(textOf({ content: target }), textOf({ content: source })) },
      }
    }
    default:
      return operation
  }
}

const emptyBlock = (id: string): Block => ({
  id,
  parent_block_id: null,
  block_type: 'paragraph',
  content: { text: '' },
})

export function deletion(tree: BlockTree, blockId: string): BlockOperation {
  const { afterId, index } = placeOf(tree, blockId)
  const block = tree.blocks.get(blockId) ?? emptyBlock(blockId)
  return { type: 'delete_block', blockId, block: { ...block, sort_order: index }, afterId }
}

export function move(tree: BlockTree, blockId: string, to: Pick<BlockPlace, 'parentId' | 'afterId'>): BlockOperation {
  const from = placeOf(tree, blockId)
  const siblings = (tree.below.get(to.parentId) ?? []).filter((id) => id !== blockId)
  return {
    type: 'move_block',
    blockId,
    previousSortOrder: from.index,
    newSortOrder: to.afterId === null ? 0 : siblings.indexOf(to.afterId) + 1,
    previousParentId: from.parentId,
    newParentId: to.parentId,
    previousAfterId: from.afterId,
    newAfterId: to.afterId,
  }
}
