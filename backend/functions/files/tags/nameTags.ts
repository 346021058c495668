export type TaggedFile = { id: string; name: string; tags: string[] }
/** A word with the files that it fits and do not have it. How sure it is counts up to 1. */
export type TagSuggestion = { name: string; assetIds: string[]; confidence: number }

/** Says nothing about a file: names of cameras, of copies, and words that only join others. */
const empty = new Set(
  'and the for with from new old copy final version draft img dsc image photo picture file scan untitled screenshot og med for fra til den det ny kopi bilde'.split(
    ' ',
  ),
)

const wordsOf = (name: string): string[] => {
  const words = name
    .replace(/\.\w{1,5}$/, '')
    .toLowerCase()
    .split(/[^\p{L}]+/u)
  return [...new Set(words)].filter((word) => word.length > 2 && !empty.has(word))
}

/** The words that names share, and those of the workspace that stand in a name. The ones that fit most files come first. */
export function nameTags(files: TaggedFile[], known: string[]): TagSuggestion[] {
  const found = new Map<string, TaggedFile[]>()
  for (const file of files) for (const word of wordsOf(file.name)) found.set(word, [...(found.get(word) ?? []), file])
  const names = new Map(known.map((name) => [name.toLowerCase(), name]))
  return [...found]
    .flatMap(([word, all]): TagSuggestion[] => {
      const name = names.get(word)
      const missing = all.filter(({ tags }) => !tags.some((tag) => tag.toLowerCase() === word))
      if (missing.length === 0 || (!name && all.length < 2)) return []
      const confidence = name ? 0.9 : Math.min(0.85, 0.5 + all.length / 20)
      return [{ name: name ?? word, assetIds: missing.map(({ id }) => id), confidence }]
    })
    .toSorted((a, b) => b.assetIds.length - a.assetIds.length || b.confidence - a.confidence)
    .slice(0, 20)
}
