import type { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { columnsAt, flattenColumns, setColumns } from './setColumns'

let editor: Editor
afterEach(() => editor.destroy())
const open = (...lines: string[]) => {
  const text = lines.map((line) => `<p>${line}</p>`).join('')
  editor = openText(text, { element: document.createElement('div') })
}
/** Each column as its lines, beside the lines of the text. */
const shape = () => {
  const { doc } = editor.state
  const lines = (node: typeof doc): unknown[] =>
    node.children.map((child) => (child.isTextblock ? child.textContent : lines(child)))
  return lines(doc.child(0))
}

it('spreads chosen lines over columns in their order, and takes them out again', () => {
  open('Clay', 'Glaze', 'Fire', 'Kiln')
  editor.commands.setTextSelection({ from: 3, to: 16 })
  setColumns(editor, 2)
  expect(shape()).toEqual([[['Clay', 'Glaze'], ['Fire']], 'Kiln'])
  const { from, to } = editor.state.selection
  expect(editor.state.doc.textBetween(from, to, '|')).toBe('lay|Glaze|F')
  const stored = writeText(editor.state.doc)
  setColumns(editor, 3)
  expect([shape(), columnsAt(editor.state)]).toEqual([[[['Clay'], ['Glaze'], ['Fire']], 'Kiln'], 3])
  setColumns(editor, 1)
  expect(shape()).toEqual(['Clay', 'Glaze', 'Fire', 'Kiln'])
  editor.destroy()
  editor = openText(stored, { element: document.createElement('div') })
  flattenColumns(editor)
  expect(shape()).toEqual(['Clay', 'Glaze', 'Fire', 'Kiln'])
})

it('fills columns evenly by how much is written', () => {
  const long = 'Fire slowly. '.repeat(40).trim()
  open(long, 'Clay', 'Glaze', 'Kiln')
  editor.commands.selectAll()
  setColumns(editor, 2)
  expect(shape()).toEqual([[[long], ['Clay', 'Glaze', 'Kiln']], ''])
})

it('begins new columns where nothing is chosen, with a line in each', () => {
  open('Clay')
  setColumns(editor, 2)
  editor.view.dispatch(editor.state.tr.insertText('Glaze'))
  expect(shape()).toEqual(['Clay', [['Glaze'], ['']], ''])
  flattenColumns(editor)
  expect(shape()).toEqual(['Clay', 'Glaze', ''])
})
