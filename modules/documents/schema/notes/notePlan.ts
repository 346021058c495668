import type { Attrs, Node } from '@tiptap/pm/model'
import { finderOf, type FoundNode } from '~/modules/documents/schema/findNodes'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { letters, roman } from '~/shared/writing/counting'

export type NoteType = 'footnote' | 'endnote'

/** The marks of notes within a piece of the text. */
export const refsIn = finderOf('footnoteRef')

/** All notes of a text: their marks with the section that each stands in, and what the notes say. */
export function collectNotes(doc: Node): { refs: FoundNode[]; contents: FoundNode[]; sectionOfRef: number[] } {
  const refs: FoundNode[] = []
  const contents: FoundNode[] = []
  const sectionOfRef: number[] = []
  let sections = -1
  doc.forEach((part, start) => {
    if (part.type.name === 'notes') {
      part.forEach((node, at) => void contents.push({ node, position: start + 1 + at }))
      return
    }
    if (!part.attrs.continues) sections += 1
    for (const { node, position } of refsIn(part)) {
      refs.push({ node, position: start + 1 + position })
      sectionOfRef.push(Math.max(0, sections))
    }
  })
  return { refs, contents, sectionOfRef }
}

const signs = ['*', '†', '‡', '§']

/** Each way to number notes, by how its first number looks. */
export const noteFormats: Record<string, ((number: number) => string) | undefined> = {
  '1': String,
  a: letters,
  A: (number) => letters(number).toUpperCase(),
  i: roman,
  I: (number) => roman(number).toUpperCase(),
  '*': (number) => (signs[(number - 1) % signs.length] ?? '*').repeat(Math.ceil(number / signs.length)),
}

export type PlannedNote = {
  noteId: string
  noteType: NoteType
  noteNumber: number
  label: string
  /** What the note says already. */
  existing?: Node
  /** The note whose text a copied mark takes along. */
  cloneFrom?: string
  /** What the note said in the document that its mark was copied from. */
  noteText?: string
}

type Numbered = {
  settings: DocumentPageSettings
  /** The page on which a note is marked, where that is known. */
  pageOfNote: (noteId: string) => number | undefined
}

/** How the notes are to be numbered, footnotes before endnotes, and which of their marks say something else so far. */
export function planNoteNumbers(
  doc: Node,
  { settings, pageOfNote }: Numbered,
): { plan: PlannedNote[]; refFixes: { position: number; attrs: Attrs }[] } {
  const { refs, contents, sectionOfRef } = collectNotes(doc)
  const texts = new Map<unknown, Node>()
  for (const { node } of contents) if (!texts.has(node.attrs.noteId)) texts.set(node.attrs.noteId, node)
  const counted = {
    footnote: { number: 0, group: undefined as number | undefined },
    endnote: { number: 0, group: undefined as number | undefined },
  }
  const used = new Set<string>()
  const plan: PlannedNote[] = []
  const refFixes: { position: number; attrs: Attrs }[] = []
  for (const [index, { node, position }] of refs.entries()) {
    const noteType: NoteType = node.attrs.noteType === 'endnote' ? 'endnote' : 'footnote'
    const given = String(node.attrs.noteId ?? '')
    const noteId = given && !used.has(given) ? given : crypto.randomUUID()
    used.add(noteId)
    const numbering = settings[`${noteType}Numbering`]
    const group =
      numbering === 'restart-page'
        ? pageOfNote(given)
        : numbering === 'restart-section'
          ? sectionOfRef[index]
          : undefined
    const count = counted[noteType]
    if (group !== undefined && group !== count.group) Object.assign(count, { number: 0, group })
    count.number += 1
    const noteNumber = count.number
    const write = noteFormats[settings[`${noteType}Format`]] ?? String
    const attrs = { noteId, noteType, noteNumber, label: write(noteNumber + settings[`${noteType}StartAt`] - 1) }
    const { noteText } = node.attrs
    if (noteText || Object.entries(attrs).some(([name, value]) => node.attrs[name] !== value))
      refFixes.push({ position, attrs: { ...attrs, noteText: null } })
    plan.push({ ...attrs, existing: texts.get(noteId), cloneFrom: noteId === given ? undefined : given, noteText })
  }
  return { plan: plan.toSorted((one, other) => other.noteType.localeCompare(one.noteType)), refFixes }
}
