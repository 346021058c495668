import type { Tone } from './tones'

const tones: Tone[] = ['blue', 'teal', 'green', 'amber', 'orange', 'pink', 'purple']

/** The same name has the same colour everywhere. */
export function toneOfName(name: string): Tone {
  let hash = 7
  for (const letter of name) hash = (Math.imul(hash, 31) + letter.codePointAt(0)!) >>> 0
  return tones[hash % tones.length] ?? 'neutral'
}

/** First letters of the first and the last word; signs and digits count only where there are no letters. */
export function initialsOf(name: string): string {
  const words = name.trim().split(/\s+/)
  const spoken = words.filter((word) => /^\p{L}/u.test(word))
  const [first = '', ...others] = spoken.length > 0 ? spoken : words
  const letter = (word: string) => /^./u.exec(word)?.[0] ?? ''
  return (letter(first) + letter(others.at(-1) ?? '')).toLocaleUpperCase()
}
