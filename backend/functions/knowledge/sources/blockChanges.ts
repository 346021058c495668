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

/** From here on lines are joined, and no page has more than twice as many. */
const mostLines = 2500
const longestJoined = 10_000

/** A page may have a million short lines: as fewer, longer ones they keep nobody waiting, and are found all the same. */
export function inFewerBlocks(blocks: NewBlock[]): NewBlock[] {
  if (blocks.length <= 2 * mostLines) return blocks
  const fewer = blocks.slice(0, mostLines)
  let joined: string[] = []
  let length = 0
  const end = () => {
    if (joined.length > 0) fewer.push({ block_type: 'paragraph', content: { text: joined.join('\n') } })
    joined = []
    length = 0
  }
  for (const block of blocks.slice(mostLines)) {
    const { text } = block.content
    if (text === undefined || length + text.length > longestJoined) end()
    if (text === undefined) fewer.push(block)
    else {
      joined.push(text)
      length += text.length
    }
  }
  end()
  return fewer.slice(0, 2 * mostLines)
}
