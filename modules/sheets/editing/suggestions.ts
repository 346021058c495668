import { type FunctionCatalogEntry, functionCatalog } from '~/modules/sheets/formulas/functions/library'

const most = 8

export type Suggestions = { start: number; entries: FunctionCatalogEntry[] }

/** The functions that begin like the word at the caret. */
export function suggestionsAt(text: string, caret: number): Suggestions {
  const none = { start: caret, entries: [] }
  if (!text.startsWith('=') || text.slice(0, caret).split('"').length % 2 === 0) return none
  const [word = ''] = /[\p{L}_][\p{L}\p{N}_.]*$/u.exec(text.slice(1, caret)) ?? []
  if (!word || /^[\p{L}\p{N}_.(!]/u.test(text.slice(caret))) return none
  const found = functionCatalog.filter(({ name }) => name.startsWith(word.toUpperCase()))
  // Nothing to offer for what is written already.
  const isDone = found.length === 1 && found[0]?.name === word.toUpperCase()
  return { start: caret - word.length, entries: isDone ? [] : found.slice(0, most) }
}

/** The formula with a function in the place of the word, and the caret in its brackets. */
export function takeSuggestion(
  text: string,
  caret: number,
  { name, syntax }: FunctionCatalogEntry,
): [text: string, caret: number] {
  const { start } = suggestionsAt(text, caret)
  const isEmpty = syntax.endsWith('()')
  const written = `${name}(${isEmpty ? ')' : ''}`
  return [text.slice(0, start) + written + text.slice(caret), start + written.length]
}
