import type { Node } from '@tiptap/pm/model'

export type OutlineEntry = { id: string; level: number; words: string; position: number }

/** Pieces of a text never change: only those that were written in are looked through again. */
const known = new WeakMap<Node, OutlineEntry[]>()

function headingsIn(section: Node): OutlineEntry[] {
  const before = known.get(section)
  if (before) return before
  const found: OutlineEntry[] = []
  section.descendants((node, position) => {
    if (node.type.name === 'heading' && node.textContent.trim()) {
      const { level, blockId } = node.attrs
      found.push({ id: String(blockId), level: Number(level), words: node.textContent, position })
    }
    return !node.isTextblock
  })
  known.set(section, found)
  return found
}

let last: { doc: Node; entries: OutlineEntry[] } | undefined

/** The headings of a text with their places; the same list until the text changes. */
export function outlineOf(doc: Node): OutlineEntry[] {
  if (last?.doc === doc) return last.entries
  const entries: OutlineEntry[] = []
  doc.forEach((section, start) => {
    for (const entry of headingsIn(section)) entries.push({ ...entry, position: start + 1 + entry.position })
  })
  last = { doc, entries }
  return entries
}
