import { allTexts, fileOf } from './compileTexts'
import { englishLine, splitForms } from './forms'

/** Short words take twice the room in some languages, long sentences a third more. */
function lengthen(words: string): string {
  const { length } = words.replaceAll(/\{\{\w+\}\}|<[^>]*>/g, '')
  return words + '·'.repeat(length <= 12 ? length : Math.ceil(length / 3))
}

/** All texts in a language that nobody speaks: ⟦English in brackets⟧, with the room that others need. */
export function madeUpTexts(): { files: Record<string, Record<string, string>>; words: string[] } {
  const files: Record<string, Record<string, string>> = {}
  const words = new Set<string>()
  for (const text of allTexts()) {
    const english = splitForms(englishLine(text)).at(-1)!
    for (const word of english.match(/\p{L}{3,}/gu) ?? []) words.add(word.toLowerCase())
    ;(files[fileOf(text)] ??= {})[text.key] = `⟦${lengthen(english)}⟧`
  }
  return { files, words: [...words] }
}
