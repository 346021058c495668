import * as v from 'valibot'
import type { Content } from '~/modules/knowledge/wiki/page/blocks'
import { type BlockType, hasText, textOf, typeOf } from '~/modules/knowledge/wiki/page/blocks'
import type { NewBlock } from '~/modules/knowledge/wiki/page/blockCommands'
import { drawText } from '~/modules/knowledge/wiki/text/drawText'
import { looksLikeMarkdown } from '~/shared/markup/looksLikeMarkdown'
import {
  type FormattedText,
  formatted,
  joinTexts,
  type Mark,
  type MarkKind,
  sliceText,
} from '~/modules/knowledge/wiki/text/formattedText'

/** Blocks as they are, for pages of the same application. */
const ownType = 'application/x-zorvex-blocks'

const mark = v.object({ from: v.number(), to: v.number(), kind: v.string(), link: v.optional(v.string()) })
const content = v.looseObject({
  text: v.optional(v.string()),
  marks: v.optional(v.array(mark)),
  headers: v.optional(v.array(v.string())),
  rows: v.optional(v.array(v.array(v.string()))),
})
const ownBlock: v.GenericSchema<unknown, NewBlock> = v.object({
  block_type: v.string(),
  content,
  below: v.optional(v.array(v.lazy(() => ownBlock))),
}) as unknown as v.GenericSchema<unknown, NewBlock>

const inlineKinds: Record<string, MarkKind> = {
  b: 'bold',
  strong: 'bold',
  i: 'italic',
  em: 'italic',
  u: 'underline',
  s: 'strikethrough',
  strike: 'strikethrough',
  del: 'strikethrough',
  code: 'code',
}
const lineTypes: Record<string, BlockType> = {
  h1: 'heading1',
  h2: 'heading2',
  h3: 'heading3',
  h4: 'heading3',
  h5: 'heading3',
  h6: 'heading3',
  blockquote: 'quote',
}
const lines =
  'h1, h2, h3, h4, h5, h6, p, div, ul, ol, li, table, pre, blockquote, hr, section, article, header, footer, main, figure, dl, dt, dd'

function readMark(element: Element): Omit<Mark, 'from' | 'to'> | undefined {
  const kind = inlineKinds[element.localName]
  if (kind) return { kind }
  const target = element.localName === 'a' ? element.getAttribute('href') : null
  if (!target) return undefined
  const address = URL.canParse(target, location.origin) ? new URL(target, location.origin) : undefined
  const pageId =
    address?.origin === location.origin ? /^\/knowledge\/([\da-f-]{36})$/.exec(address.pathname)?.[1] : undefined
  if (pageId) return { kind: 'page', link: pageId }
  return /^(https?|mailto|tel):/i.test(target) ? { kind: 'link', link: target } : undefined
}

/** The text of a node with its formats, where lines end by themselves only at a `br`. */
function readInline(node: Node): FormattedText {
  if (node instanceof Text) return { text: node.data.replace(/[ \t\r\n]+/g, ' ') }
  if (node instanceof HTMLBRElement) return { text: '\n' }
  const inner = joinTexts(...[...node.childNodes].map(readInline))
  const found = node instanceof Element ? readMark(node) : undefined
  return found ? formatted(inner.text, [...(inner.marks ?? []), { ...found, from: 0, to: inner.text.length }]) : inner
}

function trimmed(whole: FormattedText): FormattedText {
  const start = whole.text.length - whole.text.trimStart().length
  return sliceText(whole, start, Math.max(start, whole.text.trimEnd().length))
}

const cellText = (cell: Element) => trimmed(readInline(cell)).text

function readTable(table: Element): NewBlock[] {
  const rows = [...table.querySelectorAll('tr')].map((row) => [...row.querySelectorAll('th, td')].map(cellText))
  const [headers = [], ...others] = rows
  const width = Math.max(...rows.map((row) => row.length), 0)
  const filled = (row: string[]) => Array.from({ length: width }, (_, at) => row[at] ?? '')
  return width === 0 ? [] : [{ block_type: 'table', content: { headers: filled(headers), rows: others.map(filled) } }]
}

function readItem(item: Element, type: BlockType): NewBlock {
  const inner = readNodes([...item.childNodes].filter((node) => !(node instanceof HTMLInputElement)))
  const [first, ...below] = inner
  const box = item.querySelector(
    ':scope > input[type="checkbox"], :scope > label > input[type="checkbox"], :scope > p > input',
  )
  const isTask = box !== null || item.hasAttribute('data-checked')
  const checked = item.getAttribute('data-checked') === 'true' || box?.hasAttribute('checked') === true
  const isLine = first && typeOf(first) === 'paragraph'
  return {
    block_type: isTask ? 'checklist' : type,
    content: { ...(isLine ? first.content : { text: '' }), ...(isTask && { checked }) },
    below: isLine ? below : inner,
  }
}

function readNodes(nodes: Node[]): NewBlock[] {
  const blocks: NewBlock[] = []
  let line: FormattedText[] = []
  const endLine = () => {
    const text = trimmed(joinTexts(...line))
    line = []
    if (text.text !== '') blocks.push({ block_type: 'paragraph', content: text })
  }
  for (const node of nodes) {
    if (!(node instanceof Element) || (!node.matches(lines) && !node.querySelector(lines))) {
      line.push(readInline(node))
      continue
    }
    endLine()
    const type = lineTypes[node.localName]
    if (node.localName === 'hr') blocks.push({ block_type: 'divider', content: {} })
    else if (node.localName === 'table') blocks.push(...readTable(node))
    else if (node.localName === 'pre')
      blocks.push({ block_type: 'code', content: { text: (node.textContent ?? '').trimEnd() } })
    else if (node.localName === 'ul' || node.localName === 'ol') {
      const listType = node.localName === 'ul' ? 'bullet_list' : 'numbered_list'
      for (const item of node.children) {
        const last = blocks.at(-1)
        const level = Number(item.getAttribute('data-list-level') ?? 0)
        // A list that stands directly in a list belongs to the item before it.
        if (item.localName !== 'li' && last) last.below = [...(last.below ?? []), ...readNodes([item])]
        else if (level > 0 && last) last.below = [...(last.below ?? []), readItem(item, listType)]
        else blocks.push(readItem(item, listType))
      }
    } else if (type) {
      const text = trimmed(readInline(node))
      if (text.text !== '') blocks.push({ block_type: type, content: text })
    } else blocks.push(...readNodes([...node.childNodes]))
  }
  endLine()
  return blocks
}

/** Blocks in clean markup: what it says, and nothing of how it looked. */
export const readMarkup = (html: string): NewBlock[] =>
  readNodes([...new DOMParser().parseFromString(html, 'text/html').body.childNodes])

const signs: [RegExp, BlockType, Partial<Content>?][] = [
  [/^### /, 'heading3'],
  [/^## /, 'heading2'],
  [/^# /, 'heading1'],
  [/^[-*] \[ \] /, 'checklist', { checked: false }],
  [/^[-*] \[x\] /i, 'checklist', { checked: true }],
  [/^[-*•] /, 'bullet_list'],
  [/^\d+[.)] /, 'numbered_list'],
  [/^> /, 'quote'],
]

/** Plain lines, of which some begin as one types them. */
export function readLines(text: string): NewBlock[] {
  const written = text.replace(/\r\n?/g, '\n').replace(/\n+$/, '').split('\n')
  if (written.length === 1) return [{ block_type: 'paragraph', content: { text } }]
  return written
    .filter((line) => line.trim() !== '')
    .map((line) => {
      const [sign, block_type = 'paragraph', more] = signs.find(([one]) => one.test(line.trimStart())) ?? []
      return { block_type, content: { text: sign ? line.trimStart().replace(sign, '') : line, ...more } }
    })
}

async function readMarkdown(text: string): Promise<NewBlock[]> {
  const { markdownToHtml } = await import('~/shared/markup/markdownToHtml')
  const blocks = readMarkup(markdownToHtml(text))
  return blocks.length > 0 ? blocks : readLines(text)
}

/** What was pasted or dropped, as blocks. */
export async function readClipboard(data: { own: string; html: string; text: string }): Promise<NewBlock[]> {
  if (data.own) {
    const parsed = v.safeParse(v.array(ownBlock), JSON.parse(data.own))
    if (parsed.success) return parsed.output
  }
  if (!data.html) return looksLikeMarkdown(data.text) ? readMarkdown(data.text) : readLines(data.text)
  const { cleanPastedHtml } = await import('~/shared/writing/pastedHtml')
  const blocks = readMarkup(cleanPastedHtml(data.html))
  return blocks.length > 0 ? blocks : readLines(data.text)
}

export const clipboardData = (transfer: DataTransfer) => ({
  own: transfer.getData(ownType),
  html: transfer.getData('text/html'),
  text: transfer.getData('text/plain'),
})

const tagsOf: Partial<Record<BlockType, string>> = {
  heading1: 'h1',
  heading2: 'h2',
  heading3: 'h3',
  quote: 'blockquote',
  code: 'pre',
}

function drawBlock(block: NewBlock): HTMLElement {
  const type = typeOf(block)
  const isItem = ['bullet_list', 'numbered_list', 'checklist'].includes(type)
  const element = document.createElement(isItem ? 'li' : (tagsOf[type] ?? 'p'))
  if (type === 'checklist') element.dataset.checked = String(block.content.checked === true)
  if (hasText(block)) drawText(element, textOf(block))
  else if (type === 'divider') return document.createElement('hr')
  else if (type === 'table') {
    const table = document.createElement('table')
    for (const cells of [block.content.headers ?? [], ...(block.content.rows ?? [])]) {
      const row = table.insertRow()
      for (const cell of cells) row.insertCell().textContent = cell
    }
    return table
  } else element.textContent = block.content.caption ?? ''
  element.append(...drawBlocks(block.below ?? []))
  return element
}

function drawBlocks(blocks: NewBlock[]): HTMLElement[] {
  const drawn: HTMLElement[] = []
  for (const block of blocks) {
    const element = drawBlock(block)
    const tag = element.localName !== 'li' ? undefined : typeOf(block) === 'numbered_list' ? 'ol' : 'ul'
    const last = drawn.at(-1)
    if (tag && last?.localName === tag) last.append(element)
    else if (tag) {
      const list = document.createElement(tag)
      list.append(element)
      drawn.push(list)
    } else drawn.push(element)
  }
  return drawn
}

const plainText = (blocks: NewBlock[], indent = ''): string =>
  blocks
    .map(({ content: { text, headers, rows, caption }, below = [] }) => {
      const own =
        text ?? (headers ? [headers, ...(rows ?? [])].map((row) => row.join('\t')).join('\n') : (caption ?? ''))
      return [indent + own, ...(below.length > 0 ? [plainText(below, `${indent}  `)] : [])].join('\n')
    })
    .join('\n')

/** Puts blocks on the clipboard: for other pages as they are, for other programs as markup and as plain text. */
export function writeClipboard(transfer: DataTransfer, blocks: NewBlock[]): void {
  const [only] = blocks
  const isText = only && blocks.length === 1 && typeOf(only) === 'paragraph' && !only.below?.length
  const holder = document.createElement('div')
  if (isText) drawText(holder, textOf(only))
  else holder.append(...drawBlocks(blocks))
  for (const element of holder.querySelectorAll('[class]')) element.removeAttribute('class')
  transfer.setData(ownType, JSON.stringify(blocks))
  transfer.setData('text/html', holder.innerHTML)
  transfer.setData('text/plain', plainText(blocks))
}
