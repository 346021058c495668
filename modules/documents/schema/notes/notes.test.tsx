import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { afterEach, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { collectNotes, noteFormats, planNoteNumbers } from './notePlan'
import { renumberNotes } from './noteNodes'

let editor: Editor
afterEach(() => editor.destroy())

const mark = (id: string, type = 'footnote') =>
  `<sup data-type="footnote-ref" data-note-id="${id}" data-note-type="${type}"></sup>`
const note = (id: string, type = 'footnote') =>
  `<div data-type="footnote-content" data-note-id="${id}" data-note-type="${type}"><span class="footnote-text">About ${id}</span></div>`

/** A text of these paragraphs, in which "a" to "c" are footnotes and "x" to "z" endnotes. */
function open(...paragraphs: string[]) {
  const kind = (id: string) => (id > 'm' ? 'endnote' : 'footnote')
  const ids = Array.from(paragraphs.join(''))
  const text = paragraphs.map((line) => `<p>Line ${Array.from(line, (id) => mark(id, kind(id))).join('')}</p>`).join('')
  const notes = ids.map((id) => note(id, kind(id))).join('')
  editor = openText(`<section>${text}</section><section data-type="notes">${notes}</section>`, {
    element: document.createElement('div'),
  })
  renumberNotes(editor, {})
}
const labels = () =>
  collectNotes(editor.state.doc)
    .refs.map(({ node }) => node.attrs.label)
    .join(' ')
const notes = () =>
  collectNotes(editor.state.doc)
    .contents.map(({ node }) => `${node.attrs.label} ${node.textContent}`)
    .join(', ')

it('numbers footnotes and endnotes by themselves, and keeps them', () => {
  open('ax', 'b')
  expect([labels(), notes()]).toEqual(['1 i 2', '1 About a, 2 About b, i About x'])
  const written = writeText(editor.state.doc)
  editor.destroy()
  editor = openText(written)
  expect(writeText(editor.state.doc)).toBe(written)
})

it('moves a note with its paragraph, and gives a copy a note of its own', () => {
  open('a', 'b')
  const { doc } = editor.state
  const line = doc.child(0).child(0)
  editor.view.dispatch(editor.state.tr.delete(1, 1 + line.nodeSize))
  expect(notes()).toBe('1 About b')
  editor.view.dispatch(editor.state.tr.insert(1 + line.nodeSize, line))
  expect(notes()).toBe('1 About b, 2 About a')
  editor.view.dispatch(editor.state.tr.insert(1, line))
  expect(notes()).toBe('1 About a, 2 About b, 3 About a')
  expect(new Set(collectNotes(editor.state.doc).refs.map(({ node }) => node.attrs.noteId)).size).toBe(3)
})

it('takes what notes say along to another document, also with the whole text', () => {
  open('a', 'bx')
  editor.commands.selectAll()
  const { dom } = editor.view.serializeForClipboard(editor.state.selection.content())
  editor.destroy()
  open('c')
  editor.view.pasteHTML(dom.innerHTML)
  expect(notes()).toBe('1 About a, 2 About b, 3 About c, i About x')
  // It stands on the same page: no section of its own comes along.
  expect(editor.state.doc.childCount).toBe(2)
  expect(writeText(editor.state.doc)).not.toContain('data-note-text')
})

it('begins anew on each page where somebody wants that', () => {
  open('a', 'b', 'c')
  const settings = {
    ...defaultPageSettings,
    footnoteNumbering: 'restart-page',
    footnoteStartAt: 3,
    footnoteFormat: 'a',
  }
  const pages = new Map([['a', 0], ['b', 1], ['c', 1]]) // prettier-ignore
  renumberNotes(editor, { settings, pages })
  expect(labels()).toBe('c c d')
  const { plan } = planNoteNumbers(editor.state.doc, { settings, pageOfNote: () => undefined })
  expect(plan.map(({ noteNumber }) => noteNumber)).toEqual([1, 2, 3])
})

it('keeps notes apart from the text when keys are pressed at their edges', () => {
  open('a')
  const press = (key: string) =>
    editor.view.someProp('handleKeyDown', (handle) => handle(editor.view, new KeyboardEvent('keydown', { key })))
  const before = editor.state.doc
  const at = (collectNotes(before).contents[0]?.position ?? 0) + 1
  editor.view.dispatch(editor.state.tr.setSelection(TextSelection.create(before, at)))
  expect(press('Backspace')).toBe(true)
  editor.view.dispatch(editor.state.tr.setSelection(TextSelection.create(before, before.child(0).nodeSize - 2)))
  expect(press('Delete')).toBe(true)
  expect(editor.state.doc.eq(before)).toBe(true)
})

it.each([
  ['a', 28, 'ab'],
  ['I', 1994, 'MCMXCIV'],
  ['*', 6, '††'],
])('writes numbers as %s', (format, number, written) => {
  open('')
  expect(noteFormats[format]?.(number)).toBe(written)
})
