import { DOMParser, DOMSerializer, Fragment, type Node, type NodeType, Slice } from '@tiptap/pm/model'
import { collectNotes, refsIn } from './notePlan'

/** What is copied takes the texts of its notes along with their marks: where it is put in there may be none of them. */
export function withNoteTexts({ content, openStart, openEnd }: Slice, doc: Node): Slice {
  const serializer = DOMSerializer.fromSchema(doc.type.schema)
  const texts = new Map(collectNotes(doc).contents.map(({ node }) => [node.attrs.noteId, node]))
  const written = (note: Node | undefined) => {
    const holder = document.createElement('div')
    holder.append(serializer.serializeFragment(note?.content ?? Fragment.empty))
    return holder.innerHTML
  }
  const withTexts = (node: Node): Node => {
    if (node.type.name === 'footnoteRef')
      return node.type.create({ ...node.attrs, noteText: written(texts.get(node.attrs.noteId)) }, null, node.marks)
    return refsIn(node).length > 0 ? node.copy(Fragment.from(node.children.map(withTexts))) : node
  }
  const pieces = content.content.map(withTexts)
  // The notes behind the text come along with their marks.
  if (pieces.length < 2 || pieces.at(-1)?.type.name !== 'notes')
    return new Slice(Fragment.from(pieces), openStart, openEnd)
  const text = Fragment.from(pieces.slice(0, -1))
  return new Slice(text, openStart, Slice.maxOpen(text, false).openEnd)
}

export function readNoteText(noteType: NodeType, noteText: string | undefined): Fragment | undefined {
  if (!noteText) return undefined
  const { body } = new window.DOMParser().parseFromString(noteText, 'text/html')
  return DOMParser.fromSchema(noteType.schema).parse(body, { topNode: noteType.create() }).content
}
