import { readSvgAtOnce } from '~/shared/drawing/vectors/svg/readSvg'
import { ancestorsOf, attributeOf, descendantsOf, type SvgNode, textOf } from '~/shared/drawing/vectors/svg/svgNode'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** A text in a drawing, with the font in which it is written. */
export type SvgTextItem = {
  index: number
  label: string
  text: string
  fontFamily?: string
  fontSize?: string
  fontWeight?: string
  fontStyle?: string
  fill?: string
}

export const shortText = (text: string): string => (text.length > 40 ? `${text.slice(0, 39)}…` : text)

/** The parts of a drawing, whole or not; nothing for one that is damaged. */
export function readWhole(markup: string): SvgNode | undefined {
  try {
    return readSvgAtOnce(/<svg[\s>]/i.test(markup) ? markup : `<svg>${markup}</svg>`)
  } catch {
    return undefined
  }
}

export function extractSvgTexts(markup: string): SvgTextItem[] {
  const root = readWhole(markup)
  const texts = root ? Array.from(descendantsOf(root)).filter(({ tag }) => tag === 'text') : []
  return texts.map((node, index) => {
    const levels = [node, ...descendantsOf(node), ...ancestorsOf(node), ...(root ? [root] : [])]
    const look = (name: string) => levels.map((level) => attributeOf(level, name)).find(Boolean)
    const text = textOf(node).trim()
    return {
      index,
      label: shortText(text) || `Text ${index + 1}`,
      text,
      fontFamily: look('font-family'),
      fontSize: look('font-size'),
      fontWeight: look('font-weight'),
      fontStyle: look('font-style'),
      fill: look('fill'),
    }
  })
}

/** Where two texts differ: what is between has to be written, and all around it keeps its look. */
export function differenceOf(before: string, after: string): { start: number; end: number; words: string } {
  let [start, kept] = [0, 0]
  const most = Math.min(before.length, after.length)
  while (start < most && before[start] === after[start]) start++
  while (kept < most - start && before.at(-1 - kept) === after.at(-1 - kept)) kept++
  return { start, end: before.length - kept, words: after.slice(start, after.length - kept) }
}

const decode = (text: string) =>
  text.replace(
    /&(lt|gt|amp|quot|#39|apos);/g,
    (_, name: string) => ({ lt: '<', gt: '>', amp: '&', quot: '"' })[name] ?? "'",
  )

/** The drawing with other words in one of its texts, whose spans stay as they are. */
export function setSvgText(markup: string, index: number, words: string): string {
  const texts = /(<text\b(?:"[^"]*"|'[^']*'|[^'">])*(?<!\/)>)([^]*?)(<\/text\s*>)|<text\b[^>]*\/>/gi
  const found = Array.from(markup.matchAll(texts))[index]
  const [whole = '', opening = '', content = '', closing = ''] = found ?? []
  if (!opening) return markup
  const tags = content.match(/<[^>]*>/g) ?? []
  let reached = 0
  const spans = content.split(/<[^>]*>/).map((span) => {
    const text = decode(span)
    reached += text.length
    return { text, start: reached - text.length, end: reached }
  })
  const before = spans.map(({ text }) => text).join('')
  const lead = before.length - before.trimStart().length
  const change = differenceOf(before.trim(), words)
  const [from, to] = [change.start + lead, change.end + lead]
  const first = spans.find(({ end }) => from < end) ?? spans.findLast(({ text }) => text) ?? spans[0]
  const written = spans.map((span, place) => {
    const { text, start } = span
    const [kept, rest] = [text.slice(0, Math.max(0, from - start)), text.slice(Math.max(0, to - start))]
    return escapeMarkup(kept + (span === first ? change.words : '') + rest) + (tags[place] ?? '')
  })
  const at = found?.index ?? 0
  return markup.slice(0, at) + opening + written.join('') + closing + markup.slice(at + whole.length)
}
