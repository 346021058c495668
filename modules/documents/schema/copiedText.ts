import { DOMSerializer, Fragment, type Node, Slice } from '@tiptap/pm/model'
import { collectNotes, refsIn } from './notes/notePlan'

/** The marks of notes take along what these say: where they are put in there may be none of them. */
function noteTextsIn(doc: Node): (node: Node) => Node {
  const serializer = DOMSerializer.fromSchema(doc.type.schema)
  const notes = new Map(collectNotes(doc).contents.map(({ node }) => [node.attrs.noteId, node]))
  return function withTexts(node): Node {
    if (node.type.name === 'footnoteRef') {
      const text = document.createElement('div')
      text.append(serializer.serializeFragment(notes.get(node.attrs.noteId)?.content ?? Fragment.empty))
      return node.type.create({ ...node.attrs, noteText: text.innerHTML }, null, node.marks)
    }
    return refsIn(node).length > 0 ? node.copy(Fragment.from(node.children.map(withTexts))) : node
  }
}

/**
 * What is copied, as it can be put in anywhere: the pieces of a long text are joined, and one section is only what stands in
 * it, so that it begins no page where it is put in.
 */
export function copiedText({ content, openStart, openEnd }: Slice, doc: Node): Slice {
  const pieces = content.content.map(noteTextsIn(doc))
  if (pieces[0]?.type.name !== 'section') return new Slice(Fragment.from(pieces), openStart, openEnd)
  const sections: Node[] = []
  for (const piece of pieces) {
    const before = sections.at(-1)
    if (before && piece.attrs.continues) sections.splice(-1, 1, before.copy(before.content.append(piece.content)))
    else if (piece.type.name === 'section') sections.push(piece)
  }
  // The notes behind the text come along with their marks.
  const end = pieces.at(-1)?.type.name === 'notes' ? Slice.maxOpen(Fragment.from(sections), false).openEnd : openEnd
  const [first] = sections
  return first && sections.length === 1
    ? new Slice(first.content, Math.max(0, openStart - 1), Math.max(0, end - 1))
    : new Slice(Fragment.from(sections), openStart, end)
}
