import type { Content } from '~/modules/knowledge/wiki/page/blocks'
import { wordsIn } from '~/packages/core/documents/wordsIn'

/** How much stands on a page, and how long it takes to read. */
export function pageStats(contents: Content[]): { words: number; characters: number; minutes: number } {
  const texts = contents.flatMap(({ text, items }) => [
    text,
    ...(Array.isArray(items)
      ? items.map((item: unknown) =>
          typeof item === 'object' && item !== null && 'text' in item ? item.text : undefined,
        )
      : []),
  ])
  const whole = texts
    .filter((text) => typeof text === 'string' && text !== '')
    .join(' ')
    .trim()
  const words = wordsIn(whole)
  return { words, characters: whole.length, minutes: Math.max(1, Math.ceil(words / 200)) }
}
