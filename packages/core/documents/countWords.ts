import { wordsIn } from './wordsIn'
import { lineOf } from '~/packages/core/markup/textOf'

const wordsOf = (text: unknown) => (typeof text === 'string' ? wordsIn(text) : 0)

/** The words of a document, which is stored as markup or as a list of blocks. */
export function countWords(content: string): number {
  if (!/^[{[]/.test(content)) return wordsIn(lineOf(content))
  try {
    const stored: { text?: unknown }[] | { content?: { text?: unknown }[] } = JSON.parse(content)
    const blocks = Array.isArray(stored) ? stored : (stored.content ?? [])
    return blocks.reduce((sum, { text }) => sum + wordsOf(text), 0)
  } catch {
    return 0
  }
}
