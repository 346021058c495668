import { expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'

it.each<[string, KeyboardEventInit, 'all' | number, string]>([
  ['to the end', { key: 'End', ctrlKey: true }, 4, 'OneTwoThree!'],
  ['to the beginning', { key: 'Home', ctrlKey: true }, 17, '!OneTwoThree'],
  ['on to the end', { key: 'End', ctrlKey: true, shiftKey: true }, 4, 'On!'],
  ['behind all that was selected', { key: 'ArrowRight' }, 'all', 'OneTwoThree!'],
  ['before all that was selected', { key: 'ArrowLeft' }, 'all', '!OneTwoThree'],
])('keys lead %s, also where sections between are not drawn', (_, keys, from, written) => {
  const text = '<section><p>One</p></section><section><p>Two</p></section><section><p>Three</p></section>'
  const editor = openText(text, { element: document.createElement('div') })
  if (from === 'all') editor.commands.selectAll()
  else editor.commands.setTextSelection(from)
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', { ...keys, bubbles: true, cancelable: true }))
  editor.view.dispatch(editor.state.tr.insertText('!'))
  expect(editor.getText({ blockSeparator: '' })).toBe(written)
  editor.destroy()
})

it('goes on below a table with which the text ends', () => {
  const table = '<table><tbody><tr><td><p>Total</p></td></tr></tbody></table>'
  const editor = openText(`<section><p>One</p>${table}</section>`, { element: document.createElement('div') })
  const keys = { key: 'End', ctrlKey: true, bubbles: true, cancelable: true }
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', keys))
  editor.view.dispatch(editor.state.tr.insertText('!'))
  expect(editor.state.doc.child(0).lastChild?.textContent).toBe('!')
  editor.destroy()
})
