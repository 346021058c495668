import { type Editor, Extension, Node } from '@tiptap/core'
import { DOMParser, type Fragment, type NodeType } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey, type Transaction } from '@tiptap/pm/state'
import { isFromColleague } from '~/modules/documents/together/sharedTransactions'
import { type DocumentPageSettings, defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { deleteNote, goToNote } from './noteCommands'
import { collectNotes, planNoteNumbers } from './notePlan'

type NoteStorage = {
  settings: DocumentPageSettings
  /** The pages on which notes are marked, by their ids. */
  pages: Map<string, number>
  /** What notes said that were cut out: they say it again once they are put in elsewhere. */
  texts: Map<string, Fragment>
}

declare module '@tiptap/core' {
  interface Storage {
    documentNotes: NoteStorage
  }
}

const stored: Record<string, string> = {
  noteId: 'data-note-id',
  noteType: 'data-note-type',
  noteNumber: 'data-note-number',
  label: 'data-label',
}

const noteAttributes = () =>
  Object.fromEntries(
    Object.entries(stored).map(([name, attribute]) => [
      name,
      {
        default: null,
        parseHTML: (element: HTMLElement) => {
          const text = element.getAttribute(attribute)
          return name === 'noteNumber' ? Number(text) || null : text
        },
        renderHTML: ({ [name]: value }: Record<string, unknown>) => (value === null ? {} : { [attribute]: value }),
      },
    ]),
  )

/** The number in the text that leads to a note. */
const FootnoteRef = Node.create({
  name: 'footnoteRef',
  group: 'inline',
  inline: true,
  atom: true,
  selectable: false,
  addAttributes: () => ({
    ...noteAttributes(),
    noteText: {
      default: null,
      parseHTML: (element) => element.getAttribute('data-note-text'),
      renderHTML: ({ noteText }) => (noteText ? { 'data-note-text': noteText } : {}),
    },
  }),
  parseHTML: () => [{ tag: 'sup[data-type="footnote-ref"]', priority: 60 }],
  renderHTML: ({ node, HTMLAttributes }) => [
    'sup',
    { 'data-type': 'footnote-ref', ...HTMLAttributes },
    String(node.attrs.label ?? ''),
  ],
  renderText: ({ node }) => String(node.attrs.label ?? ''),
})

/** What a note says. It follows its number: wherever that stands, the note is at the foot of the same page. */
const FootnoteContent = Node.create({
  name: 'footnoteContent',
  content: '(text | hardBreak)*',
  isolating: true,
  defining: true,
  addAttributes: noteAttributes,
  parseHTML: () => [{ tag: 'div[data-type="footnote-content"]', contentElement: '.footnote-text' }],
  renderHTML: ({ node, HTMLAttributes }) => [
    'div',
    { 'data-type': 'footnote-content', ...HTMLAttributes },
    ['span', { class: 'footnote-number', contenteditable: 'false' }, String(node.attrs.label ?? '')],
    ['span', { class: 'footnote-text' }, 0],
  ],
})

/** Behind the last section, all notes in the order of their numbers. */
const Notes = Node.create({
  name: 'notes',
  content: 'footnoteContent+',
  isolating: true,
  parseHTML: () => [{ tag: 'section[data-type="notes"]', priority: 60 }],
  renderHTML: () => ['section', { 'data-type': 'notes' }, 0],
})

const key = new PluginKey('documentNotes')

/** What a note said in the document that its mark was copied from. */
function readNoteText(note: NodeType, text: string | undefined): Fragment | undefined {
  if (!text) return undefined
  const { body } = new window.DOMParser().parseFromString(text, 'text/html')
  return DOMParser.fromSchema(note.schema).parse(body, { topNode: note.create() }).content
}

/** Numbers the notes again, and has what they say follow their marks. */
function followMarks({ doc, tr }: EditorState, { settings, pages, texts }: NoteStorage): Transaction | null {
  const { refs, contents } = collectNotes(doc)
  if (refs.length === 0 && contents.length === 0) return null
  for (const { node } of contents) texts.set(node.attrs.noteId, node.content)
  const { plan, refFixes } = planNoteNumbers(doc, { settings, pageOfNote: (id) => pages.get(id) })
  for (const { position, attrs } of refFixes)
    for (const [name, value] of Object.entries(attrs)) tr.setNodeAttribute(position, name, value)

  const { footnoteContent, notes } = doc.type.schema.nodes
  const isInPlace =
    plan.length === contents.length && plan.every(({ existing }, at) => existing && existing === contents[at]?.node)
  if (isInPlace) {
    for (const [at, { noteNumber, label }] of plan.entries()) {
      const { node, position } = contents[at] ?? {}
      if (!node || position === undefined) continue
      if (node.attrs.noteNumber !== noteNumber) tr.setNodeAttribute(position, 'noteNumber', noteNumber)
      if (node.attrs.label !== label) tr.setNodeAttribute(position, 'label', label)
    }
  } else if (footnoteContent && notes) {
    const wanted = plan.map(({ existing, cloneFrom, noteText, ...attrs }) =>
      footnoteContent.create(
        attrs,
        existing?.content ?? texts.get(cloneFrom ?? attrs.noteId) ?? readNoteText(footnoteContent, noteText),
      ),
    )
    const start = contents[0] ? contents[0].position - 1 : doc.content.size
    tr.replaceWith(start, doc.content.size, wanted.length > 0 ? notes.create(null, wanted) : [])
  }
  return tr.docChanged ? tr : null
}

/** Numbers the notes by these settings, or by the pages on which they stand now. */
export function renumberNotes({ storage, view, state }: Editor, changes: Partial<NoteStorage>): void {
  Object.assign(storage.documentNotes, changes)
  view.dispatch(state.tr.setMeta(key, true).setMeta('addToHistory', false))
}

const NoteKeys = Extension.create<object, NoteStorage>({
  name: 'documentNotes',
  priority: 210,
  addStorage: () => ({ settings: defaultPageSettings, pages: new Map(), texts: new Map() }),
  addKeyboardShortcuts() {
    const inNote = (run: (isAtStart: boolean, isAtEnd: boolean) => boolean) => () => {
      const { $from, empty } = this.editor.state.selection
      if ($from.parent.type.name !== 'footnoteContent') return false
      return run(empty && $from.parentOffset === 0, empty && $from.parentOffset === $from.parent.content.size)
    }
    return {
      Enter: inNote(() => this.editor.commands.setHardBreak()),
      // An empty note goes with its number. Otherwise nothing joins a note with what stands around it.
      Backspace: inNote((isAtStart, isAtEnd) => (isAtStart && isAtEnd ? deleteNote(this.editor) : isAtStart)),
      Delete: inNote((_, isAtEnd) => isAtEnd),
    }
  },
  addProseMirrorPlugins() {
    const { editor, storage } = this
    return [
      new Plugin({
        key,
        appendTransaction: (transactions, _, state) =>
          transactions.some((tr) => tr.docChanged || tr.getMeta(key)) && !transactions.some(isFromColleague)
            ? followMarks(state, storage)
            : null,
        props: {
          handleClick(_view, _position, { target }) {
            const mark = target instanceof Element && target.closest('[data-type="footnote-ref"], .footnote-number')
            const id = mark && mark.closest('[data-note-id]')?.getAttribute('data-note-id')
            return id ? goToNote(editor, id, mark.matches('.footnote-number') ? 'ref' : 'note') : false
          },
        },
      }),
    ]
  },
})

export const noteNodes = [FootnoteRef, FootnoteContent, Notes, NoteKeys]
