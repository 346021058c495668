import type { Text } from '~/packages/core/text'

/** A grey or the one accent, on a picture of 120 × 76. */
type Mark = [x: number, y: number, width: number, height: number, tone?: 'dark' | 'accent' | 'light' | 'plain']

/** What can be added to a page. */
export type PageBlock = {
  id: string
  group: string
  name: Text
  /** How it is laid out. */
  marks: Mark[]
  markup: () => string
}

export type BlockGroup = { id: string; name: Text }

/** The blocks of each group, in their order. */
export function groupBlocksByCategory(blocks: PageBlock[]): Record<string, PageBlock[]> {
  const groups: Record<string, PageBlock[]> = {}
  for (const block of blocks) (groups[block.group] ??= []).push(block)
  return groups
}
