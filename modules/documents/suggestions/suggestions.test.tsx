import type { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { openText, safeSetContent } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { replaceAllMatches, searchText } from '~/shared/writing/find/findInText'
import { settleSuggestions, suggestionAt, suggestionsIn } from './suggestions'
import { stepToSuggestion, TrackChanges } from './trackChanges'

let editor: Editor
afterEach(() => editor.destroy())

function open(text: string) {
  editor = openText(text, { element: document.createElement('div'), extensions: [TrackChanges] })
  suggestAs('Maya')
}
function suggestAs(name: string) {
  Object.assign(editor.storage.trackChanges, { enabled: true, author: { id: name, name } })
}
/** What is added stands in +…+, what is crossed out in -…-. */
const seen = () =>
  writeText(editor.state.doc)
    .replaceAll(/<span data-suggestion-insert[^>]*>(.*?)<\/span>/g, '+$1+')
    .replaceAll(/<span data-suggestion-delete[^>]*>(.*?)<\/span>/g, '-$1-')
    .replaceAll(/<\/?section>| data-block-id="\w+"/g, '')

function choose(words: string, isBehind = false) {
  editor.state.doc.descendants((node, at) => {
    const found = node.isText ? (node.text?.indexOf(words) ?? -1) : -1
    if (found < 0) return
    const to = at + found + words.length
    editor.commands.setTextSelection({ from: isBehind ? to : at + found, to })
  })
}
const press = (key: string) =>
  editor.view.someProp('handleKeyDown', (handle) => handle(editor.view, new KeyboardEvent('keydown', { key })))
const type = (words: string) => editor.view.dispatch(editor.state.tr.insertText(words))
const settle = (isAccepted: boolean, which = suggestionsIn(editor.state.doc)) =>
  editor.view.dispatch(settleSuggestions(editor.state, which, isAccepted))

it('crosses out letter after letter, passes over what is crossed out, and goes on in the line before', () => {
  open('<p>Clay 👩‍🌾</p><p>Fire</p>')
  choose('Fire', true)
  for (let times = 0; times < 2; times += 1) press('Backspace')
  expect(seen()).toBe('<p>Clay 👩‍🌾</p><p>Fi-re-</p>')
  choose('re', true)
  for (let times = 0; times < 4; times += 1) press('Backspace')
  expect(seen()).toBe('<p>Clay -👩‍🌾-</p><p>-Fire-</p>')
  expect(suggestionsIn(editor.state.doc)).toHaveLength(2)
  press('Delete')
  press('Delete')
  expect(seen()).toBe('<p>Clay -👩‍🌾-</p><p>-Fire-</p>')
})

it('brings no words back that were crossed out where they come from', () => {
  open('<p>Kiln:</p>')
  editor.storage.trackChanges.enabled = false
  choose('Kiln:', true)
  editor.view.pasteHTML('<p>fire <span data-suggestion-delete="">slowly</span>twice</p>')
  expect(seen()).toBe('<p>Kiln:fire twice</p>')
})

it('keeps the old text, whatever is entered in its place', () => {
  open('<p>Fire the kiln slowly</p><p>Then <code>wait</code></p>')
  choose('slowly')
  type('twice')
  expect(seen()).toBe('<p>Fire the kiln -slowly-+twice+</p><p>Then <code>wait</code></p>')
  // One's own suggestion is simply changed.
  press('Backspace')
  expect(seen()).toContain('+twic+')
  choose('wait')
  editor.view.pasteHTML('<p>rest</p><p>a day</p>')
  expect(seen()).toContain('<p>Then <code>-wait-</code>+rest+</p><p>+a day+</p>')

  suggestAs('Jonas')
  const { doc } = editor.state
  editor.commands.setTextSelection({ from: 7, to: doc.content.size - 2 })
  editor.commands.deleteSelection()
  expect(editor.state.doc.textContent).toBe(doc.textContent)
  settle(false)
  expect(seen()).toBe('<p>Fire the kiln slowly</p><p>Then <code>wait</code></p>')
  editor.chain().selectAll().deleteSelection().run()
  expect(seen()).toBe('<p>-Fire the kiln slowly-</p><p>-Then -<code>-wait-</code></p>')
})

it('leads from old words that were settled to the new ones in their place, then to the next line', () => {
  open('<p>Fire for 30 hours</p><p>Wait for 3 days</p>')
  choose('3 days')
  type('4 days')
  choose('30')
  type('45')
  editor.commands.setTextSelection(1)
  const decided: string[] = []
  while (suggestionsIn(editor.state.doc).length > 0) {
    stepToSuggestion(editor, 1)
    const { doc, selection } = editor.state
    decided.push(doc.textBetween(selection.from, selection.to))
    settle(true, [suggestionAt(doc, selection.from)!])
  }
  expect(decided).toEqual(['30', '45', '3 days', '4 days'])
})

it('suggests each of several changes that one command makes, and rejects them all', () => {
  open('<p>Ash and clay</p><p>Clay and ash</p>')
  const { tr } = editor.state
  editor.view.dispatch(tr.insertText('iron', 25, 28).insertText('Iron', 2, 5))
  const both = '<p>-Ash-+Iron+ and clay</p><p>Clay and -ash-+iron+</p>'
  expect(seen()).toBe(both)
  settle(false)
  expect(seen()).toBe('<p>Ash and clay</p><p>Clay and ash</p>')
})

it('finds what it suggested to replace only once', () => {
  open('<p>Ash and clay, ash</p>')
  searchText(editor, { query: 'ash' })
  expect(replaceAllMatches(editor, 'iron')).toBe(2)
  expect(replaceAllMatches(editor, 'iron')).toBe(0)
  expect(seen()).toBe('<p>-Ash-+iron+ and clay, -ash-+iron+</p>')
})

it('accepts words across lines as one, with the lines that held nothing else, and takes all of it back', () => {
  open('<p>Clay</p><p>Glaze</p><ul><li>Ash</li><li>Iron</li></ul><p>Fire</p>')
  choose('Glaze')
  const { from } = editor.state.selection
  choose('Fire')
  editor.commands.setTextSelection({ from, to: editor.state.selection.from + 2 })
  editor.commands.deleteSelection()
  expect(suggestionsIn(editor.state.doc)).toHaveLength(1)
  choose('Clay', true)
  type('!')
  editor.commands.setBold()
  const before = seen()
  settle(true)
  expect(seen()).toBe('<p>Clay!</p><p>re</p>')
  editor.commands.undo()
  expect(seen()).toBe(before)
  expect(suggestionsIn(editor.state.doc)).toHaveLength(2)
})

it('takes nothing for a suggestion that was not written here', () => {
  open('<p>Clay and glaze</p>')
  choose('glaze')
  editor.storage.trackChanges.enabled = false
  editor.commands.deleteSelection()
  editor.storage.trackChanges.enabled = true
  editor.commands.undo()
  choose('Clay')
  editor.commands.toggleBold()
  expect(seen()).toBe('<p><strong>Clay</strong> and glaze</p>')
  safeSetContent(editor, '<p>Iron</p>')
  expect(seen()).toBe('<p>Iron</p>')
})

it('joins lines that were parted while suggesting, and no others', () => {
  open('<p>Clay</p><p>Glaze</p>')
  choose('Gla', true)
  editor.commands.splitBlock()
  press('Backspace')
  editor.commands.joinBackward()
  expect(seen()).toBe('<p>Clay</p><p>Glaze</p>')
  choose('Clay', true)
  press('Delete')
  expect([seen(), editor.state.selection.$from.parentOffset]).toEqual(['<p>Clay</p><p>Glaze</p>', 0])
})
