import type { Mark } from '~/modules/knowledge/wiki/text/formattedText'

export type Content = {
  text?: string
  marks?: Mark[]
  checked?: boolean
  headers?: string[]
  rows?: string[][]
  /** Where a picture is stored. */
  path?: string
  caption?: string
  alt?: string
  /** Of a database, whose rows are stored by themselves. */
  database_id?: string
  [name: string]: unknown
}

export const blockTypes = [
  'paragraph',
  'heading1',
  'heading2',
  'heading3',
  'bullet_list',
  'numbered_list',
  'checklist',
  'quote',
  'callout',
  'code',
  'divider',
  'picture',
  'table',
  'database',
] as const
export type BlockType = (typeof blockTypes)[number]

export type Block = {
  id: string
  parent_block_id: string | null
  /** One of `blockTypes`, or of what other programs call theirs. */
  block_type: string
  content: Content
  properties?: { [name: string]: unknown } | null
  indent_level?: number
  is_collapsed?: boolean
}

/** As the database holds it. */
export type StoredBlock = Block & { version: number; sort_order: number; created_at?: string; writer?: string | null }

/** Names that imported blocks have for the same. */
const otherNames: Record<string, BlockType> = {
  heading_1: 'heading1',
  heading_2: 'heading2',
  heading_3: 'heading3',
  heading_4: 'heading3',
  bulleted_list_item: 'bullet_list',
  bullet: 'bullet_list',
  numbered_list_item: 'numbered_list',
  numbered: 'numbered_list',
}

const types = new Map<string, BlockType>([
  ...blockTypes.map((type) => [type, type] as const),
  ...Object.entries(otherNames),
])

export const typeOf = ({ block_type }: Pick<Block, 'block_type'>): BlockType => types.get(block_type) ?? 'paragraph'

const wholeBlocks: readonly BlockType[] = ['divider', 'picture', 'table', 'database']
/** Whether a block is a line of text, with a caret in it. */
export const hasText = (block: Pick<Block, 'block_type'>) => !wholeBlocks.includes(typeOf(block))

export const headingLevel = (block: Pick<Block, 'block_type'>): number =>
  block.block_type.startsWith('heading') ? Number(typeOf(block).slice(-1)) || 0 : 0

/** Older rows hold their text alone. */
export function readContent(content: unknown): Content {
  if (typeof content === 'string') return { text: content }
  return typeof content === 'object' && content !== null && !Array.isArray(content) ? { ...content } : { text: '' }
}

export const textOf = ({ content }: Pick<Block, 'content'>) => ({ text: content.text ?? '', marks: content.marks })
