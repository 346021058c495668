import { correctionsFor } from '~/packages/core/languages/commonSlips'

export type SpellingIssue = {
  word: string
  suggestion: string
  type: 'misspelling' | 'repeated-word' | 'wrong-apostrophe'
  elementName: string
  /** The words around it. */
  context: string
  /** Where it stands in the text. */
  start: number
}

const meantTwice = new Set(['ha', 'la', 'no', 'go', 'oh', 'ok'])
const around = 24
const wrongMarks = '\u00b4\u0060\u02bc\u02ca\u02b9\u2018\u02c8\u201b'

function contextOf(text: string, start: number, length: number): string {
  const [from, to] = [Math.max(0, start - around), Math.min(text.length, start + length + around)]
  const words = text.slice(from, to).replace(/\s+/g, ' ').trim()
  return `${from > 0 ? '…' : ''}${words}${to < text.length ? '…' : ''}`
}

/** Signs that look like an apostrophe and are none, as in "don´t"; each word once. */
export function findWrongApostrophes(text: string, elementName: string): SpellingIssue[] {
  const seen = new Set<string>()
  const pattern = new RegExp(`[A-Za-z\\u00c0-\\u024f]*[${wrongMarks}][A-Za-z\\u00c0-\\u024f]*`, 'g')
  return Array.from(text.matchAll(pattern)).flatMap(({ 0: word, index: start }): SpellingIssue[] => {
    // A mark without letters, or one that opens a quotation, stands for itself.
    if (seen.has(word) || !/[^\W\d_]/.test(word) || word.startsWith('\u2018')) return []
    seen.add(word)
    const mark = Array.from(wrongMarks).find((each) => word.includes(each)) ?? ''
    const suggestion = word.replaceAll(mark, "'")
    return [
      { word, suggestion, type: 'wrong-apostrophe', elementName, start, context: contextOf(text, start, word.length) },
    ]
  })
}

/** Common mistakes of a language, doubled words and wrong apostrophes of a text. */
export function checkSpelling(text: string, elementName: string, language: string): SpellingIssue[] {
  const issues: SpellingIssue[] = []
  let before: RegExpExecArray | undefined
  for (const found of text.matchAll(/[\p{L}\p{M}\p{N}]+(?:['’][\p{L}\p{M}]+)*/gu)) {
    const { 0: word, index: start } = found
    const plain = word.toLowerCase()
    const [suggestion] = correctionsFor(word, language)
    const add = (issue: Pick<SpellingIssue, 'word' | 'suggestion' | 'type' | 'start'>) =>
      issues.push({ ...issue, elementName, context: contextOf(text, issue.start, issue.word.length) })
    if (suggestion) add({ word, suggestion, type: 'misspelling', start })
    const between = before && text.slice(before.index + before[0].length, start)
    const isDoubled = word.length > 1 && before?.[0].toLowerCase() === plain && /^\s+$/.test(between ?? '')
    if (isDoubled && before && !meantTwice.has(plain)) {
      const both = text.slice(before.index, start + word.length)
      add({ word: both, suggestion: before[0], type: 'repeated-word', start: before.index })
    }
    before = found
  }
  return [...issues, ...findWrongApostrophes(text, elementName)]
}
