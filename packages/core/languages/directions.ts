import { beginsRight, rightToLeft } from './beginsRight'

const numbers = /[#$€£+-]?\p{Nd}+(?:[.,:/-]\p{Nd}+)*[%°€]?/gu

type Kind = 'left' | 'right' | 'number' | 'neutral'

const kindOf = (char: string): Kind => (rightToLeft.test(char) ? 'right' : /\p{L}/u.test(char) ? 'left' : 'neutral')

function kindsOf(line: string): Kind[] {
  const kinds: Kind[] = []
  for (const char of line) {
    // Marks belong to the letter that they stand on.
    const kind = /[\p{M}\p{Cf}]/u.test(char) ? (kinds.at(-1) ?? 'neutral') : kindOf(char)
    for (let at = 0; at < char.length; at++) kinds.push(kind)
  }
  for (const { index, 0: found } of line.matchAll(numbers)) kinds.fill('number', index, index + found.length)
  return kinds
}

/**
 * How deep each character of a line is nested in words that run the other way: odd ones run from right to left. Nothing where
 * all run from left to right.
 */
export function levelsOf(line: string, paragraph = line): number[] | undefined {
  if (!rightToLeft.test(line) && !beginsRight(paragraph)) return undefined
  const base: Kind = beginsRight(paragraph) ? 'right' : 'left'
  const kinds = kindsOf(line)
  let letter = base
  for (const [at, kind] of kinds.entries()) {
    if (kind === 'number' && letter === 'left') kinds[at] = 'left'
    else if (kind === 'left' || kind === 'right') letter = kind
  }
  const side = (kind: Kind = base) => (kind === 'number' ? 'right' : kind)
  for (let at = 0; at < kinds.length; at++) {
    if (kinds[at] !== 'neutral') continue
    let end = at
    while (kinds[end] === 'neutral') end++
    const before = side(kinds[at - 1])
    kinds.fill(before === side(kinds[end]) ? before : base, at, end)
  }
  return kinds.map((kind) => (kind === 'right' ? 1 : kind === 'left' && base === 'left' ? 0 : 2))
}

/** Pieces of a line from left to right, as they are seen. */
export function inSight<Piece extends { level: number }>(pieces: Piece[]): Piece[] {
  const seen = [...pieces]
  for (const level of [2, 1])
    for (let at = 0; at < seen.length; at++) {
      let end = at
      while ((seen[end]?.level ?? 0) >= level) end++
      if (end > at) seen.splice(at, end - at, ...seen.slice(at, end).toReversed())
      at = end
    }
  return seen
}
