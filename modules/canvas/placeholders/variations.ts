import type { PlaceholderElementEntry } from '~/modules/create/services/placeholders/placeholderBindings'
import type { MergeField, MergeMatching } from '~/shared/merging/matchColumns'
import type { MergeTable } from '~/shared/merging/mergeTable'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'

/** What somebody has prepared: it is kept in the browser until the designs are made. */
export type VariationsDraft = {
  /** Of the file, or nothing for rows that were pasted. */
  fileName?: string
  table: MergeTable
  matching: MergeMatching
  /** The places of rows that are left out. */
  leftOut: number[]
  step: 'table' | 'columns' | 'preview' | 'make'
  /** Of the design that is made: a second try makes no second one. */
  designId: string
}

export type Row = Record<string, string>

/** What can be filled in a design, each tag once, in the order of the pages. */
export function mergeFieldsOf(entries: PlaceholderElementEntry[], nameOf: (tag: string) => string): MergeField[] {
  const kinds = new Map<string, PlaceholderKind>()
  for (const { restricted, mergeExclude, isImplicit, elementType, explicitTags, wholeTag } of entries) {
    if (restricted || mergeExclude) continue
    if (isImplicit && wholeTag !== undefined && !kinds.has(wholeTag)) kinds.set(wholeTag, elementType)
    for (const { tag, type } of explicitTags) if (!kinds.has(tag)) kinds.set(tag, type)
  }
  return [...kinds].map(([tag, kind]) => ({ tag, kind, name: nameOf(tag) }))
}

/** The values of a row by their tags. */
export const valuesOfRow = (row: Row, matching: MergeMatching): Record<string, string> =>
  Object.fromEntries(Object.entries(matching).map(([tag, column]) => [tag, row[column] ?? '']))

const isMedia = ({ kind }: MergeField) => kind === 'image' || kind === 'logo' || kind === 'video'

/** The addresses of pictures and films that a row names. */
export const addressesOfRow = (row: Row, fields: MergeField[], matching: MergeMatching): string[] =>
  fields.filter(isMedia).flatMap(({ tag }) => {
    const column = matching[tag]
    return (column !== undefined && row[column]?.trim()) || []
  })

/** By what people know a row: its first text. */
export function nameOfRow(row: Row, fields: MergeField[], matching: MergeMatching): string {
  const texts = fields.flatMap(({ tag, kind }) => (kind === 'text' && matching[tag] !== undefined ? matching[tag] : []))
  return (
    texts
      .map((column) => row[column]?.trim())
      .find(Boolean)
      ?.slice(0, 60) ?? ''
  )
}

/** Rows without a text that most others have: somebody forgot it, and would get a page without a name. */
export function emptyRows({ table: { rows }, matching, leftOut }: VariationsDraft, fields: MergeField[]): number[] {
  const isEmpty = (row: Row, column: string) => !row[column]?.trim()
  const usual = fields
    .flatMap(({ tag, kind }) => (kind === 'text' && matching[tag] !== undefined ? matching[tag] : []))
    .filter((column) => rows.filter((row) => isEmpty(row, column)).length < rows.length / 2)
  return rows.flatMap((row, place) =>
    !leftOut.includes(place) && usual.some((column) => isEmpty(row, column)) ? place : [],
  )
}
