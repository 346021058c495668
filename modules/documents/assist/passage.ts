import { DOMParser, type Node } from '@tiptap/pm/model'
import type { EditorState, Transaction } from '@tiptap/pm/state'
import { compareWords, isComparedWhole } from '~/modules/documents/suggestions/compareWords'
import { inlineMarkdownToHtml } from '~/shared/markup/inlineMarkdownToHtml'
import { looksLikeMarkdown } from '~/shared/markup/looksLikeMarkdown'

export type Range = { from: number; to: number }

/** What the AI is asked about: the chosen text, or the paragraph with the caret. */
export function passageAt({ selection }: EditorState): Range {
  const { $from, from, to, empty } = selection
  return empty && $from.parent.isTextblock ? { from: $from.start(), to: $from.end() } : { from, to }
}

type Line = Range & {
  text: string
  /** Where each letter stands in the document. */
  places: number[]
}

/** The lines of a passage. What is crossed out is no part of them, and neither is what is no text. */
export function linesIn(doc: Node, { from, to }: Range): Line[] {
  const lines: Line[] = []
  doc.nodesBetween(from, Math.min(to, doc.content.size), (node, at) => {
    if (node.isTextblock) {
      const start = at + 1
      lines.push({ from: Math.max(from, start), to: Math.min(to, start + node.content.size), text: '', places: [] })
    }
    const line = lines.at(-1)
    if (!line || !node.isText || node.marks.some(({ type }) => type.name === 'suggestionDelete')) return
    for (let index = Math.max(0, from - at); index < Math.min(node.nodeSize, to - at); index += 1) {
      line.text += node.text?.[index] ?? ''
      line.places.push(at + index)
    }
  })
  return lines
}

/** Letters of a line that others take the place of. */
type Change = { start: number; end: number; text: string }

export const textOf = (doc: Node, range: Range): string =>
  linesIn(doc, range)
    .map(({ text }) => text)
    .join('\n')

/** Puts words in the place of some letters of a line. */
function replaceIn(tr: Transaction, line: Line, { start, end, text }: Change): void {
  const from = line.places[start] ?? (line.places.at(-1) ?? line.from - 1) + 1
  const to = end > start ? (line.places[end - 1] ?? from - 1) + 1 : from
  if (text) tr.insertText(text, from, to)
  else if (to > from) tr.delete(from, to)
}

/** In Japanese, Chinese or Thai no blank comes or goes with a word. */
function changesWithoutBlanks(before: string, after: string): Change[] {
  const changes: Change[] = []
  let place = 0
  for (const { value, added, removed } of compareWords(before, after)) {
    const last = changes.at(-1)
    const open = last?.end === place ? last : { start: place, end: place, text: '' }
    if ((added || removed) && open !== last) changes.push(open)
    if (added) open.text += value
    else place += value.length
    if (removed) open.end = place
  }
  return changes
}

/** Changes only the words that differ, so that all others keep their looks, their links and their comments. */
function rewriteLine(tr: Transaction, line: Line, next: string): void {
  if (isComparedWhole(line.text, next)) {
    for (const change of changesWithoutBlanks(line.text, next).toReversed()) replaceIn(tr, line, change)
    return
  }
  const words = [...line.text.matchAll(/\S+/g)].map(({ 0: word, index }) => ({
    start: index,
    end: index + word.length,
  }))
  const changes: Change[] = []
  let index = 0
  let open: Change | undefined
  for (const { value, added, removed } of compareWords(line.text, next)) {
    const word = words[index]
    if (added || removed) {
      const start = word?.start ?? line.text.length
      if (!open) changes.push((open = { start, end: start, text: '' }))
      if (added) open.text += value
      else if (word) open.end = word.end
    } else open = undefined
    if (!added) index += 1
  }
  for (const { start, end, text } of changes.toReversed()) {
    const isReplaced = end > start
    const isLast = end >= line.text.trimEnd().length
    const words = text.trimEnd()
    // Between words there is one blank, whichever of them come and go.
    const last = isReplaced && !words && !isLast ? end + 1 : end
    const first = isReplaced && !words && isLast && start > 0 ? start - 1 : start
    const gap = /\s$/.test(line.text.slice(0, start)) || start === 0 ? '' : ' '
    const added = isReplaced || !words ? words : isLast ? gap + words : `${words} `
    replaceIn(tr, line, { start: first, end: last, text: added })
  }
}

/** A line of which some words are set off, as the AI writes it although it is asked for plain text. */
function formattedLine(line: string, paragraph: Node): Node {
  const holder = document.createElement('p')
  holder.innerHTML = inlineMarkdownToHtml(line)
  return DOMParser.fromSchema(paragraph.type.schema).parse(holder, { topNode: paragraph })
}

function paragraphs({ doc: { type } }: Transaction, lines: string[]): Node[] {
  const { paragraph } = type.schema.nodes
  const isFormatted = looksLikeMarkdown(lines.join('\n'))
  return lines.flatMap((line) => {
    if (!paragraph) return []
    return isFormatted ? formattedLine(line, paragraph.create()) : paragraph.create(null, type.schema.text(line))
  })
}

const linesOf = (text: string) => text.split(/\n+/).filter((line) => line.trim())

/** Puts new words in the place of a passage, line by line. */
export function rewritePassage({ tr, doc }: EditorState, range: Range, text: string): Transaction {
  const before = linesIn(doc, range)
  const after = linesOf(text)
  const last = before.at(-1)
  if (last && after.length > before.length)
    tr.insert(doc.resolve(last.to).after(), paragraphs(tr, after.slice(before.length)))
  for (const [index, line] of [...before.entries()].toReversed()) {
    const next = after[index]
    if (next !== undefined) rewriteLine(tr, line, next)
    else if (line.to > line.from) tr.delete(line.from, line.to)
  }
  return tr
}

/** Puts new paragraphs below a passage. */
export function insertBelow({ tr, doc }: EditorState, { to }: Range, text: string): Transaction {
  const place = doc.resolve(Math.min(to, doc.content.size))
  return tr.insert(place.depth > 1 ? place.after() : to, paragraphs(tr, linesOf(text)))
}
