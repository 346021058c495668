import { randomUUID } from 'node:crypto'
import type { NewBlock } from './textWriter'

/** New blocks as `write_blocks` takes them: each after the one before it, or below it. */
export function blockChanges(blocks: NewBlock[]) {
  /** The last block at each depth. */
  const last: string[] = []
  return blocks.map(({ block_type, content, depth = 0 }) => {
    const level = Math.min(depth, last.length)
    const id = randomUUID()
    const change = {
      id,
      block_type,
      content,
      after: last[level] ?? null,
      parent_block_id: last[level - 1] ?? null,
      version: 0,
    }
    last.splice(level, last.length, id)
    return change
  })
}
