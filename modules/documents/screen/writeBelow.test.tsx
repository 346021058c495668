import { expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { focusEdge } from './writeBelow'

const table = '<table><tbody><tr><td><p>Total</p></td></tr></tbody></table>'
const notes =
  '<section data-type="notes"><div data-type="footnote-content" data-note-id="a" data-note-type="footnote"><span class="footnote-text">Note</span></div></section>'

it.each<[string, string, string[]]>([
  ['a paragraph', '<p>One</p>', ['One!']],
  ['a list', '<ul><li><p>One</p></li></ul>', ['One!']],
  ['a table', `<p>One</p>${table}`, ['One', 'Total', '!']],
  ['a table, with notes behind it', `<p>One</p>${table}`, ['One', 'Total', '!']],
  ['text side by side', '<div data-type="multi-column"><div data-type="column"><p>One</p></div></div>', ['One', '!']],
])('a click below %s leads to where text goes on', (name, text, blocks) => {
  const editor = openText(`<section>${text}</section>${name.includes('notes') ? notes : ''}`, {
    element: document.createElement('div'),
  })
  const written = () => editor.state.doc.child(0).content.content.map(({ textContent }) => textContent)
  focusEdge(editor, true)
  editor.view.dispatch(editor.state.tr.insertText('!'))
  expect(written()).toEqual(blocks)
  // A second click writes no further line.
  focusEdge(editor, true)
  expect(written()).toEqual(blocks)
  editor.destroy()
})
