import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { type Signs, struckSigns, withSigns } from '~/packages/core/knowledge/withSigns'
import { type Block, type Content, readContent } from '~/modules/knowledge/wiki/page/blocks'

/** A block with those below it. */
export type PageBlock = Pick<Block, 'block_type'> & { content: Content; children: PageBlock[] }

const first = (...texts: unknown[]): string => texts.find((text): text is string => typeof text === 'string') ?? ''

/** One block by itself, by the names that imported blocks have. */
export function blockToMarkdown(block: {
  block_type?: string | null
  content: unknown
  indent_level?: number | null
}): string {
  const { text: own, value, markdown } = readContent(block.content)
  const text = first(own, value, markdown)
  if (!text && !block.block_type) return ''
  const indent = '  '.repeat(Math.min(6, Math.max(0, block.indent_level ?? 0)))
  switch (block.block_type) {
    case 'heading_1':
      return `# ${text}`
    case 'heading_2':
      return `## ${text}`
    case 'heading_3':
      return `### ${text}`
    case 'heading_4':
      return `#### ${text}`
    case 'bulleted_list_item':
    case 'bullet':
      return `${indent}- ${text}`
    case 'numbered_list_item':
    case 'numbered':
      return `${indent}1. ${text}`
    case 'quote':
      return `> ${text}`
    case 'code':
      return `\`\`\`\n${text}\n\`\`\``
    case 'divider':
      return '---'
    default:
      return text
  }
}

const markdownSigns: Signs = {
  link: (link) => ['[', `](${/[\s()]/.test(link) ? `<${link}>` : link})`],
  bold: () => ['**', '**'],
  italic: () => ['*', '*'],
  ...struckSigns,
  code: () => ['`', '`'],
}
/** Plain text says where a link leads, too. */
const textSigns: Signs = {
  link: (link, words) => ['', link.replace(/^\w+:(\/\/)?/, '') === words.replace(/^\w+:\/\//, '') ? '' : ` (${link})`],
  ...struckSigns,
}

/** All that stands in a block itself: also its caption, and the cells of its table. */
const textIn = ({ block_type, content }: PageBlock, signs: Signs) =>
  extractBlocksText([{ block_type, content: { ...content, text: withSigns(content, signs), marks: undefined } }])

const indented = (text: string, indent: string) => text.replaceAll(/^(?=.)/gm, indent)

function markdownOf(block: PageBlock): string | undefined {
  const text = withSigns(block.content, markdownSigns)
  switch (block.block_type) {
    case 'heading1':
      return `# ${text}\n`
    case 'heading2':
      return `## ${text}\n`
    case 'heading3':
      return `### ${text}\n`
    case 'bullet_list':
      return `- ${text}`
    case 'numbered_list':
      return `1. ${text}`
    case 'checklist':
      return `- [${block.content.checked === true ? 'x' : ' '}] ${text}`
    case 'quote':
      return `> ${text}\n`
    case 'code':
      return `\`\`\`\n${block.content.text ?? ''}\n\`\`\`\n`
    case 'divider':
      return '---\n'
    default: {
      const all = textIn(block, markdownSigns)
      return all ? `${all}\n` : undefined
    }
  }
}

/** How far what lies below a block stands within it: as far as its own words. Below plain text nothing does. */
const insets: Record<string, string> = { bullet_list: '  ', numbered_list: '   ', checklist: '  ' }

/** Adds blocks with all below them. A list ends with an empty line, or what follows would belong to its last item. */
function addMarkdown(lines: string[], blocks: PageBlock[], indent = ''): string[] {
  for (const block of blocks) {
    const inset = insets[block.block_type]
    const own = markdownOf(block)
    const gap = inset !== undefined || lines.at(-1)?.endsWith('\n') ? '' : '\n'
    if (own !== undefined) lines.push(gap + indented(own, indent))
    addMarkdown(lines, block.children, indent + (inset ?? ''))
  }
  return lines
}

export const pageToMarkdown = (title: string, blocks: PageBlock[]): string =>
  addMarkdown([`# ${title}\n`], blocks).join('\n')

/** What lies below a block stands two spaces further in for each level. */
const linesBelow = (blocks: PageBlock[], indent = '  '): string[] =>
  blocks.flatMap((block) => {
    const text = textIn(block, textSigns)
    return [...(text ? [indented(text, indent)] : []), ...linesBelow(block.children, `${indent}  `)]
  })

export function pageToText(title: string, blocks: PageBlock[]): string {
  const pieces = blocks.flatMap((block) => {
    const own = textIn(block, textSigns)
    return [...(own ? [own] : []), ...linesBelow(block.children)]
  })
  return [`${title}\n${'='.repeat(title.length)}\n`, ...pieces].join('\n\n')
}
