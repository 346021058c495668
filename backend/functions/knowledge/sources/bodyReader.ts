import { type Content, type NewBlock, textWriter } from './textWriter'

export type Attributes = Record<string, string>
/** `isMain` where the page marks it as its own text, `isLink` where it only leads elsewhere. */
export type Line = NewBlock & { isMain: boolean; isLink: boolean }
type Item = { block_type: string; content?: Content; depth: number; isWritten?: boolean }
/** What is open, and what ends with it. */
type Frame = { name: string; isLeftOut: boolean; isMain?: boolean; type?: string; list?: string; mark?: string }

const wordsOf = (text: string) => new Set(text.split(/\s+/))
const formats: Record<string, string> = {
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
const types: Record<string, string> = {
  h1: 'heading1',
  h2: 'heading2',
  h3: 'heading3',
  h4: 'heading3',
  h5: 'heading3',
  h6: 'heading3',
  blockquote: 'quote',
  pre: 'code',
}
const lines = wordsOf(
  `p div ul ol li table tr pre blockquote section article header main figure figcaption dl dt dd address details summary body
   form fieldset h1 h2 h3 h4 h5 h6`,
)
const leftOut = wordsOf(
  `script style noscript template svg nav footer aside button select textarea iframe dialog object audio video canvas math`,
)
const leftRoles = wordsOf('navigation banner contentinfo search dialog alertdialog menu menubar')
const leftClasses =
  /(?:^|[\s_-])(?:cookies?|consent|breadcrumbs?|navbar|skip-link|sr-only|visually-hidden)(?:$|[\s_-])/i

function isLeftOut(name: string, attributes: Attributes, isInMain: boolean): boolean {
  const { role = '', id = '', class: look = '', hidden } = attributes
  if (name === 'html' || name === 'body') return false
  return (
    leftOut.has(name) ||
    (name === 'header' && !isInMain) ||
    hidden !== undefined ||
    attributes['aria-hidden'] === 'true' ||
    leftRoles.has(role) ||
    leftClasses.test(`${look} ${id}`)
  )
}

function itemOf(attributes: Attributes, list: string, depth: number): Item {
  const isTask = 'data-inline-task-id' in attributes || 'data-checked' in attributes
  if (!isTask) return { block_type: list, depth }
  const checked = /(?:^|\s)checked/.test(attributes.class ?? '') || attributes['data-checked'] === 'true'
  return { block_type: 'checklist', content: { checked }, depth }
}

/** More cells are no table that people read. One long row would make all others as long. */
const mostCells = 100_000

/** A table with one column only puts things below each other. */
function blocksOfTable(rows: string[][]): NewBlock[] {
  const filled = rows.filter((row) => row.some((cell) => cell !== ''))
  const width = filled.reduce((most, row) => Math.max(most, row.length), 0)
  const asLines = (text: string) => ({ block_type: 'paragraph', content: { text } })
  if (width < 2) return filled.flat().map(asLines)
  if (filled.length * width > mostCells) return filled.map((row) => asLines(row.filter(Boolean).join(' ')))
  const [headers = [], ...others] = filled.map((row) => Array.from({ length: width }, (_, at) => row[at] ?? ''))
  return [{ block_type: 'table', content: { headers, rows: others } }]
}

/** Takes the body of a page as it comes by. Nothing is looked at twice, however strangers have written it. */
export function bodyReader(baseOf: () => string, onLink: (address: string) => void) {
  const found: Line[] = []
  const writer = textWriter()
  const frames: Frame[] = []
  const [openTypes, openLists, items]: [string[], string[], Item[]] = [[], [], []]
  const open = { leftOut: 0, main: 0, pre: 0, links: 0, tables: 0 }
  let linkLetters = 0
  let rows: string[][] = []

  const push = (block: NewBlock, isLink = false) => found.push({ ...block, isMain: open.main > 0, isLink })
  function endLine(): void {
    if (writer.isEmpty()) return
    if (open.tables > 0) return writer.write(' ')
    const content = writer.take()
    const isLink = linkLetters >= content.text.length * 0.8
    linkLetters = 0
    const type = openTypes.at(-1) ?? 'paragraph'
    const item = items.at(-1)
    if (item && !item.isWritten && type !== 'code') {
      push({ ...item, content: { ...content, ...item.content } }, isLink)
      item.isWritten = true
    } else push({ block_type: type, content, ...(item && { depth: item.depth + 1 }) }, isLink)
  }
  function count(frame: Frame, by: 1 | -1): void {
    if (frame.isMain) open.main += by
    if (frame.name === 'pre') open.pre += by
    if (frame.name === 'a') open.links += by
    if (frame.name === 'table') open.tables += by
  }
  function begin(frame: Frame, attributes: Attributes, address: URL | null): void {
    const { name } = frame
    frame.isMain = name === 'main' || name === 'article' || attributes.role === 'main'
    frame.type = /macro-body|panelContent/.test(attributes.class ?? '') ? 'callout' : types[name]
    if (frame.type) openTypes.push(frame.type)
    if (name === 'ul' || name === 'ol') frame.list = name === 'ul' ? 'bullet_list' : 'numbered_list'
    if (frame.list) openLists.push(frame.list)
    if (name === 'li')
      items.push(itemOf(attributes, openLists.at(-1) ?? 'bullet_list', Math.max(openLists.length - 1, 0)))
    count(frame, 1)
    if (name === 'tr' && open.tables === 1) rows.push([])
    const isLink = address && /^(?:https?|mailto|tel):$/.test(address.protocol)
    frame.mark = open.pre > 0 ? undefined : isLink ? 'link' : formats[name]
    if (frame.mark) writer.begin(frame.mark, isLink ? address.href : undefined)
  }
  function end(frame: Frame): void {
    const { name } = frame
    if (frame.mark) writer.end(frame.mark)
    if (frame.type) openTypes.pop()
    if (frame.list) openLists.pop()
    if (name === 'li') items.pop()
    if ((name === 'td' || name === 'th') && open.tables === 1) rows.at(-1)?.push(writer.take().text)
    count(frame, -1)
    if (name !== 'table' || open.tables > 0) return
    writer.take()
    for (const block of blocksOfTable(rows)) push(block)
    rows = []
  }
  return {
    found,
    open(name: string, attributes: Attributes) {
      const address = name === 'a' && attributes.href ? URL.parse(attributes.href, baseOf()) : null
      if (address && !/\bnofollow\b/.test(attributes.rel ?? '')) onLink(address.href)
      if (open.leftOut === 0 && name === 'br' && !writer.endsLine()) return writer.breakLine()
      if (open.leftOut === 0 && (lines.has(name) || name === 'br' || name === 'hr')) endLine()
      if (open.leftOut === 0 && name === 'hr') push({ block_type: 'divider', content: {} })
      if (name === 'br' || name === 'hr') return undefined
      const frame = { name, isLeftOut: isLeftOut(name, attributes, open.main > 0) }
      frames.push(frame)
      if (frame.isLeftOut) open.leftOut++
      if (open.leftOut === 0) begin(frame, attributes, address)
    },
    text(words: string) {
      if (open.leftOut > 0) return
      if (open.links > 0) linkLetters += words.trim().length
      writer.write(words, open.pre > 0)
    },
    close(name: string) {
      const frame = frames.at(-1)
      if (frame?.name !== name) return
      frames.pop()
      if (frame.isLeftOut) open.leftOut--
      else if (open.leftOut === 0) {
        if (lines.has(name)) endLine()
        end(frame)
      }
    },
  }
}
