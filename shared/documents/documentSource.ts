import type { DocumentType } from './documentTypes'
import { findTemplateSet, templateOf } from './templateSets'

/** The text of a document between what only dresses it. */
export type Source = { before: string; text: string; after: string }

const dressed =
  /^(\s*(?:<style[^>]*>[^]*?<\/style>\s*)*(?:<div class="zorvex-doc[^"]*">\s*)?)([^]*?)(\s*(?:<\/div>)?\s*)$/

const ends = /(<\/(?:section|header|footer|div|table|thead|tbody|tr|h\d|p)>|\{\{\/\w+\}\})(?=[^\s])/g

/** Built-in documents are one long line, which nobody could read. */
const inLines = (text: string) => (text.includes('\n') ? text : text.replace(ends, '$1\n'))

/** Takes the style sheet and the sheet of paper off, so that people see what they write. */
export function sourceOf(html: string): Source {
  const [, before = '', text = '', after = ''] = dressed.exec(html) ?? []
  const hasPaper = before.includes('zorvex-doc')
  return hasPaper ? { before, text: inLines(text), after } : { before, text: inLines(text + after), after: '' }
}

export const joined = ({ before, text, after }: Source): string => before + text + after

/** The usual document of a type, in a style. */
export const usualHtml = (type: DocumentType, styleId: string): string =>
  templateOf(findTemplateSet(styleId) ?? findTemplateSet('modern')!, type).html

/** Puts a new text into the dress of a document. */
export const withText = (html: string, text: string): string => joined({ ...sourceOf(html), text })

/** A text without looks of its own, on the paper of a style. */
export const onPaper = (text: string, styleId: string): string => withText(usualHtml('letter', styleId), text)

const gap = String.raw`(?:\s|&nbsp;|<[^>]*>)+`
const literal = (word: string) => word.replace(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`).replaceAll('&', '&(?:amp;)?')

/** Where words of the page stand in its source. Values that are filled in stand nowhere there. */
export function findInSource(
  source: string,
  selected: string,
  before: number,
): [start: number, end: number] | undefined {
  const words = selected.split(/\s+/).filter(Boolean)
  // Beginning with all of it: a selection may reach into a value that is filled in later.
  for (let count = words.length; count > 0; count = Math.floor(count / 2)) {
    const pattern = new RegExp(words.slice(0, count).map(literal).join(gap), 'g')
    const found = [...source.matchAll(pattern)]
    const match = found[Math.min(before, found.length - 1)]
    if (match) return [match.index, match.index + match[0].length]
  }
  return undefined
}

/** The source with a part written anew; undefined where somebody has changed that part meanwhile. */
export function replacePart(source: string, part: { text: string; start: number; end: number }, next: string) {
  const { text, start, end } = part
  return source.slice(start, end) === text ? source.slice(0, start) + next + source.slice(end) : undefined
}
