import { afterAll, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { correctionsFor } from '~/packages/core/languages/commonSlips'
import { selectWordAtCaret, wordAt } from './words'

const editor = openText('<p>Teh glöd, see https://kiln.example/a?b=1 now</p>', {
  element: document.createElement('div'),
})
afterAll(() => editor.destroy())

it.each([
  ['Teh', 'en', ['The']],
  ['TEH', 'en-US', ['THE']],
  ['adress', 'en-GB', ['address']],
  ['adress', 'no', ['adresse']],
  ['adress', 'sv', []],
  ['idag', 'nb', ['i dag']],
  ['idag', 'sv', []],
  ['agressive', 'fr', []],
  ['neighbor', 'en-GB-u-fw-mon', ['neighbour']],
  ['neighbor', 'en-US', []],
  ['gl', 'en', []],
  ['constructor', 'en', []],
])('offers for "%s" in %s %j', (word, language, meant) => expect(correctionsFor(word, language)).toEqual(meant))

it('takes words whole, and addresses with all of their signs', () => {
  expect([wordAt(editor, 3)?.word, wordAt(editor, 8)?.word]).toEqual(['Teh', 'glöd'])
  editor.commands.setTextSelection(24)
  expect(selectWordAtCaret(editor)).toBe(true)
  const { from, to } = editor.state.selection
  expect(editor.state.doc.textBetween(from, to)).toBe('https://kiln.example/a?b=1')
})
