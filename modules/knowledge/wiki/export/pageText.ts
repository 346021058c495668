import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'
import { type Block, type Content, readContent } from '~/modules/knowledge/wiki/page/blocks'
import type { Mark, MarkKind } from '~/modules/knowledge/wiki/text/formattedText'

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

type Signs = { [kind in MarkKind]?: (link: string, words: string) => [before: string, after: string] }

/** From the outermost to the innermost. */
const markdownSigns: Signs = {
  link: (link) => ['[', `](${/[\s()]/.test(link) ? `<${link}>` : link})`],
  bold: () => ['**', '**'],
  italic: () => ['*', '*'],
  strikethrough: () => ['~~', '~~'],
  code: () => ['`', '`'],
}
/** Plain text keeps what changes the meaning: that words no longer hold, and where a link leads. */
const textSigns: Signs = {
  link: (link, words) => ['', link.replace(/^\w+:(\/\/)?/, '') === words.replace(/^\w+:\/\//, '') ? '' : ` (${link})`],
  strikethrough: () => ['~~', '~~'],
}

/** The text of a block with signs around its formatted words. Blanks at the edges stay outside of them. */
function withSigns({ text = '', marks = [] }: Content, signs: Signs): string {
  const kinds = Object.keys(signs)
  const shown = marks
    .map((mark): Mark => {
      const words = text.slice(mark.from, mark.to)
      const from = mark.from + words.length - words.trimStart().length
      return { ...mark, from, to: from + words.trim().length }
    })
    .filter(({ kind, from, to }) => kinds.includes(kind) && to > from)
    .toSorted((a, b) => kinds.indexOf(a.kind) - kinds.indexOf(b.kind))
  const signsOf = ({ kind, link = '', from, to }: Mark) => signs[kind]?.(link, text.slice(from, to)) ?? ['', '']
  const edges = new Set([0, text.length, ...shown.flatMap(({ from, to }) => [from, to])])
  let open: Mark[] = []
  let written = ''
  let last = 0
  for (const at of [...edges].toSorted((a, b) => a - b)) {
    written += text.slice(last, at)
    last = at
    const wanted = shown.filter(({ from, to }) => from <= at && to > at)
    const same = open.findIndex((mark, place) => mark !== wanted[place])
    const kept = same < 0 ? open.length : same
    const ended = open.slice(kept).toReversed()
    written += [...ended.map((mark) => signsOf(mark)[1]), ...wanted.slice(kept).map((mark) => signsOf(mark)[0])].join(
      '',
    )
    open = wanted
  }
  return written
}

/** All that stands in a block itself: also its caption, and the cells of its table. */
const textIn = ({ block_type, content }: PageBlock, signs: Signs) =>
  extractBlocksText([
    { block_type, content: content.marks ? { ...content, text: withSigns(content, signs) } : content },
  ])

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
