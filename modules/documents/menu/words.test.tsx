import { afterAll, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { correctionsFor } from './commonSlips'
import { selectWordAtCaret, wordAt } from './words'

const editor = openText('<p>Teh glöd, see https://kiln.example/a?b=1 now</p>', {
  element: document.createElement('div'),
})
afterAll(() => editor.destroy())

it.each([
  ['Teh', ['The']],
  ['TEH', ['THE']],
  ['adress', ['address', 'adresse']],
  ['gl', []],
  ['constructor', []],
])('offers for "%s" %j', (word, meant) => expect(correctionsFor(word)).toEqual(meant))

it('takes words whole, and addresses with all of their signs', () => {
  expect([wordAt(editor, 3)?.word, wordAt(editor, 8)?.word]).toEqual(['Teh', 'glöd'])
  editor.commands.setTextSelection(24)
  expect(selectWordAtCaret(editor)).toBe(true)
  const { from, to } = editor.state.selection
  expect(editor.state.doc.textBetween(from, to)).toBe('https://kiln.example/a?b=1')
})
