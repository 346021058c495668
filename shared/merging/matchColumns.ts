import { scoreNameSimilarity, scoreValueShape } from './names'
import { nameOfTag, type PlaceholderKind } from './placeholderKind'
import { looksLikeMediaUrl } from './valueShapes'
import type { MergeTable } from './mergeTable'

/** A field that the rows fill. `name` is what people call it, where it is no part of its tag. */
export type MergeField = { tag: string; kind: PlaceholderKind; name?: string }

/** By the tag of each field the column that fills it. A field without one stays as it is. */
export type MergeMatching = Record<string, string>

const least = 45

/** A column with pictures never fills a text, and words never a picture, whatever they are called. */
function scoreOf({ tag, kind, name = '' }: MergeField, column: string, sample: string): number {
  const byName = Math.max(scoreNameSimilarity(nameOfTag(tag), column), scoreNameSimilarity(name, column))
  const byValue = scoreValueShape(kind, sample, column)
  const isOfMedia = kind === 'image' || kind === 'logo' || kind === 'video'
  if (sample && isOfMedia !== looksLikeMediaUrl(sample) && kind !== 'qr') return isOfMedia || byName < 100 ? 0 : byName
  // What a text looks like says nothing about which one it is.
  return kind === 'text' ? byName : Math.max(byName, byValue)
}

/** Finds for each field the column that is called like it, or that alone holds what it needs; each column once. */
export function matchMergeColumns(fields: MergeField[], { columns, rows }: MergeTable): MergeMatching {
  const sampleOf = (column: string) => rows.slice(0, 50).find((row) => row[column])?.[column] ?? ''
  const samples = new Map(columns.map((column) => [column, sampleOf(column)]))
  const pairs = fields.flatMap((field) =>
    columns.map((column) => ({ tag: field.tag, column, score: scoreOf(field, column, samples.get(column) ?? '') })),
  )
  const matching: MergeMatching = {}
  const taken = new Set<string>()
  for (const { tag, column, score } of pairs.toSorted((one, other) => other.score - one.score)) {
    if (score < least || matching[tag] !== undefined || taken.has(column)) continue
    matching[tag] = column
    taken.add(column)
  }
  return matching
}
