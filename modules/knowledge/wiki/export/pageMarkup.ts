import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { type BlockType, type Content, typeOf } from '~/modules/knowledge/wiki/page/blocks'
import type { FormattedText, Mark, MarkKind } from '~/modules/knowledge/wiki/text/formattedText'
import type { PageBlock } from './pageText'

const formats: Partial<Record<MarkKind, string>> = {
  bold: 'strong',
  italic: 'em',
  underline: 'u',
  strikethrough: 's',
  code: 'code',
  link: 'a',
}

function around(words: string, marks: Mark[]): string {
  return marks.reduce((inside, { kind, link }) => {
    const href = kind === 'link' ? ` href="${escapeMarkup(link ?? '')}"` : ''
    return `<${formats[kind]}${href}>${inside}</${formats[kind]}>`
  }, escapeMarkup(words))
}

/** The words that look alike. A named place such as {{client_name}} stays in one piece, whatever part of it is bold. */
export function partsOf({ text, marks = [] }: FormattedText): { text: string; marks: Mark[] }[] {
  const shown = marks.filter(({ kind }) => formats[kind])
  const places = [...text.matchAll(/\{\{[^{}]{1,80}\}\}/g)].map(({ 0: place, index }) => [index, index + place.length])
  const edges = [0, text.length, ...places.flat(), ...shown.flatMap(({ from, to }) => [from, to])]
    .filter((at) => at <= text.length && !places.some(([from = 0, to = 0]) => at > from && at < to))
    .toSorted((a, b) => a - b)
  return [...new Set(edges)].flatMap((from, place, all) => {
    const to = all[place + 1] ?? from
    return to > from
      ? [{ text: text.slice(from, to), marks: shown.filter((mark) => mark.from < to && mark.to > from) }]
      : []
  })
}

const elements: Partial<Record<BlockType, string>> = {
  heading1: 'h1',
  heading2: 'h2',
  heading3: 'h3',
  quote: 'blockquote',
  callout: 'blockquote',
  code: 'pre',
}
const lists: Partial<Record<BlockType, string>> = { bullet_list: 'ul', checklist: 'ul', numbered_list: 'ol' }

const rowOf = (cells: string[], cell: 'td' | 'th') =>
  `<tr>${cells.map((words) => `<${cell}>${escapeMarkup(words)}</${cell}>`).join('')}</tr>`

function tableOf({ caption, headers = [], rows = [] }: Content): string {
  const title = caption ? `<p><strong>${escapeMarkup(caption)}</strong></p>` : ''
  return `${title}<table>${rowOf(headers, 'th')}${rows.map((row) => rowOf(row, 'td')).join('')}</table>`
}

function markupOf(block: PageBlock): string {
  const type = typeOf(block)
  const { content, children } = block
  const below = pageToMarkup(children)
  if (type === 'divider') return `<hr>${below}`
  if (content.headers) return tableOf(content) + below
  if (type === 'picture') return below
  const words = partsOf({ text: content.text ?? '', marks: content.marks })
    .map((part) => around(part.text, part.marks))
    .join('')
  if (type === 'checklist') return `<li data-checked="${content.checked === true}">${words}${below}</li>`
  if (lists[type]) return `<li>${words}${below}</li>`
  const element = elements[type] ?? 'p'
  return (words && `<${element}>${words}</${element}>`) + below
}

/** What is written on a page, as markup: its text and tables, without pictures. */
export function pageToMarkup(blocks: PageBlock[]): string {
  let list: string | undefined
  const pieces: string[] = []
  for (const block of blocks) {
    const wanted = lists[typeOf(block)]
    if (wanted !== list) pieces.push(list ? `</${list}>` : '', wanted ? `<${wanted}>` : '')
    list = wanted
    pieces.push(markupOf(block))
  }
  return pieces.join('') + (list ? `</${list}>` : '')
}
