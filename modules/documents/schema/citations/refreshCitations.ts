import type { Transaction } from '@tiptap/pm/state'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { bibliographyEntries, numberSources } from './bibliography'
import { formatCitationLabel } from './citationLabel'
import type { CitationState } from './sources'

const citing = finderOf('citation', 'bibliography')

/** The tags of all sources that a text cites, in its order. */
export const citedTags = (doc: Parameters<typeof citing>[0]): string[] =>
  citing(doc).flatMap(({ node }) => (node.type.name === 'citation' ? [String(node.attrs.tag)] : []))

/**
 * Writes every citation and bibliography as the sources and the style ask for. Without any source a bibliography keeps what it
 * lists, unless `force` says that this is meant. Says whether that changed anything.
 */
export function refreshCitations(tr: Transaction, state: CitationState, { force = false } = {}): boolean {
  const parts = citing(tr.doc)
  if (parts.length === 0) return false
  const numbers = numberSources(state, citedTags(tr.doc))
  const sources = new Map(state.sources.map((source) => [source.tag, source]))
  const entries = bibliographyEntries(state, numbers)
  const mayEmpty = force || state.sources.length > 0
  let isChanged = false
  for (const { node, position } of parts) {
    if (node.type.name === 'citation') {
      const source = sources.get(node.attrs.tag)
      // What it cites is gone: it keeps its last words.
      if (!source) continue
      const label = formatCitationLabel(source, state.style, { ...node.attrs, number: numbers.get(source.tag) })
      if (label === node.attrs.label) continue
      tr.setNodeAttribute(position, 'label', label)
    } else {
      const { entries: stored, styleId } = node.attrs
      if (JSON.stringify(stored) === JSON.stringify(entries) && styleId === state.style) continue
      if (entries.length === 0 && stored.length > 0 && !mayEmpty) continue
      tr.setNodeAttribute(position, 'entries', entries)
      tr.setNodeAttribute(position, 'styleId', state.style)
    }
    isChanged = true
  }
  return isChanged
}
