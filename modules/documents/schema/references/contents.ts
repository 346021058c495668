import type { Node } from '@tiptap/pm/model'
import { outlineOf } from '~/modules/documents/panels/outline'

/** A line of the contents. */
export type TocEntry = {
  text: string
  level: number
  /** 0 where it is not known yet, as on a phone. */
  page: number
  headingId: string | null
}

type PageLookup = (position: number) => number

/** The headings down to a level, with their pages. One whose page is not known keeps that which it had. */
export function collectTocEntries(
  doc: Node,
  pageOf: PageLookup,
  deepestLevel: number,
  previous: TocEntry[] = [],
): TocEntry[] {
  const byId = new Map<string, TocEntry>()
  const byText = new Map<string, TocEntry>()
  for (const entry of previous) {
    if (entry.headingId && !byId.has(entry.headingId)) byId.set(entry.headingId, entry)
    if (!byText.has(entry.text)) byText.set(entry.text, entry)
  }
  return outlineOf(doc)
    .filter(({ level }) => level <= deepestLevel)
    .map(({ id, level, words, position }) => {
      const text = words.trim()
      const page = pageOf(position) || byId.get(id)?.page || byText.get(text)?.page || 0
      return { text, level, page, headingId: id }
    })
}

/** The place just inside the heading of an entry: that with its name, else the one with the same words at the same turn. */
export function tocEntryPosition(
  doc: Node,
  entries: TocEntry[],
  index: number,
  deepestLevel: number,
): number | undefined {
  const entry = entries[index]
  if (!entry) return undefined
  const headings = outlineOf(doc)
  const sameText = headings.filter(({ words }) => words.trim() === entry.text)
  const turn = entries.slice(0, index).filter(({ text }) => text === entry.text).length
  const listed = headings.filter(({ level }) => level <= deepestLevel)
  const found =
    (entry.headingId && headings.find(({ id }) => id === entry.headingId)) ||
    sameText[Math.min(turn, sameText.length - 1)] ||
    (listed.length === entries.length ? listed[index] : undefined)
  return found && found.position + 1
}
