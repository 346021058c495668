/** An entry of the catalogue, made ready to be compared with many questions. */
export type FinderEntry = {
  rawHay: string
  words: string[]
  stems: string[]
}

/** Words of a question that say nothing of what is sought. */
export const FINDER_STOP_WORDS = new Set(
  `do does did you your we i can could is are there a an the to of for with and or have has any able support supports
  feature features allow allows me my us it that this in on zorvex how what about please want need like would should will
  offer offers provide provides give handle`.split(/\s+/),
)

export const stripDiacritics = (text: string): string => text.normalize('NFD').replace(/[\u0300-\u036f]/g, '')

export const normalizeSearchText = (text: string): string =>
  stripDiacritics(text.toLowerCase())
    .replace(/[^a-z0-9\s]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()

export function stemWord(word: string): string {
  const { length } = word
  if (length > 4 && word.endsWith('ies')) return `${word.slice(0, -3)}y`
  if (length > 5 && /(?:[sxz]|ch|sh)es$/.test(word)) return word.slice(0, -2)
  if (length > 4 && word.endsWith('ing')) return word.slice(0, -3)
  if (length > 4 && word.endsWith('ed')) return word.slice(0, -2)
  if (length > 3 && /[^s]s$/.test(word)) return word.slice(0, -1)
  return word
}

export function prepareEntry(text: string): FinderEntry {
  const rawHay = normalizeSearchText(text)
  const words = rawHay.split(' ')
  return { rawHay, words, stems: words.map(stemWord) }
}

/** How many letters differ between two words; one more than `bound` as soon as it is known to be more. */
export function boundedLevenshtein(one: string, other: string, bound: number): number {
  if (Math.abs(one.length - other.length) > bound) return bound + 1
  const row = Array.from({ length: other.length + 1 }, (_, index) => index)
  for (let line = 1; line <= one.length; line++) {
    let diagonal = row[0]!
    row[0] = line
    let least = line
    for (let column = 1; column <= other.length; column++) {
      const above = row[column]!
      const isSame = one[line - 1] === other[column - 1]
      row[column] = isSame ? diagonal : 1 + Math.min(diagonal, above, row[column - 1]!)
      diagonal = above
      least = Math.min(least, row[column]!)
    }
    if (least > bound) return bound + 1
  }
  return row[other.length]!
}

/** Short words are others with one letter changed. */
export const allowedEditDistance = (length: number): number => (length < 5 ? 0 : length < 8 ? 1 : 2)

/** 3 for the name itself, 2 for what stands in the entry, 1 for what is nearly a word of it. */
export function scoreTerm(term: string, exact: string, { rawHay, words, stems }: FinderEntry): 0 | 1 | 2 | 3 {
  if (term.length < 2) return 0
  if (rawHay.includes(term)) return term === exact ? 3 : 2
  const bound = allowedEditDistance(term.length)
  if (bound === 0) return 0
  const isNear = (word: string) =>
    Math.abs(word.length - term.length) <= bound && boundedLevenshtein(term, word, bound) <= bound
  return words.some((word, index) => isNear(word) || (stems[index] !== word && isNear(stems[index]!))) ? 1 : 0
}
