import { expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { changeTextBox, deleteTextBox, textBoxAt } from './textBoxNode'

it.each([
  ['without a fill', 'data-fill-color=""', { fillColor: '' }, /background: transparent/],
  ['without a line', 'data-border-style="none" data-border-width="4"', { borderWidth: 4 }, /border: none/],
  ['as usual', 'data-width="wide" data-wrap="beside"', { width: 240, wrap: 'infront' }, /background: #ffffff/],
  ['with foreign rules', 'data-border-color="red; position: fixed"', {}, /border: 1px solid #000000/],
])('reads and writes a text box %s', (_, stored, attributes, style) => {
  const text = `<p>Kiln</p><div data-type="text-box" ${stored}><div class="aw-textbox-body"><p>Hot</p></div></div><p>End</p>`
  const editor = openText(text, { element: document.createElement('div') })
  editor.commands.setTextSelection(10)
  expect(textBoxAt(editor.state)?.attributes).toMatchObject(attributes)
  expect(writeText(editor.state.doc)).toMatch(style)
  changeTextBox(editor, { wrap: 'square' })
  expect(textBoxAt(editor.state)?.attributes.wrap).toBe('square')
  deleteTextBox(editor)
  expect(editor.state.doc.textContent).toBe('KilnEnd')
  editor.destroy()
})
