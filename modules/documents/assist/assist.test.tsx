import type { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { compareWords } from '~/modules/documents/suggestions/compareWords'
import { insertBelow, rewritePassage } from './passage'

let editor: Editor | undefined
afterEach(() => editor?.destroy())

it('compares two texts word by word', () => {
  const sign = { added: '+', removed: '-' }
  const pieces = compareWords('a b  c', 'a c d').map(
    ({ value, added, removed }) => (added ? sign.added : removed ? sign.removed : '') + value,
  )
  expect(pieces).toEqual(['a ', '-b ', 'c ', '+d '])
})

it.each([
  ['窯をゆっくり温めてから、待ちます。', '窯をゆっくり冷めてから、待ちます。'],
  ['เปิดเตาช้าๆ แล้วรอ', 'เปิดเตาเร็วๆ แล้วรอ'],
  ['慢慢加热窑炉，然后等待。', '慢慢加热窑炉，等待。'],
])('changes only a word in "%s", which has no spaces', (before, after) => {
  const pieces = compareWords(before, after)
  const join = (without: 'added' | 'removed') => pieces.map((piece) => (piece[without] ? '' : piece.value)).join('')
  expect([join('added'), join('removed')]).toEqual([before, after])
  expect(pieces.filter(({ added, removed }) => !added && !removed).length).toBeGreaterThan(3)
  editor = openText(`<p><strong>${before}</strong></p>`, { element: document.createElement('div') })
  editor.view.dispatch(rewritePassage(editor.state, { from: 2, to: 2 + before.length }, after))
  expect(writeText(editor.state.doc)).toBe(`<section><p><strong>${after}</strong></p></section>`)
})

const bold = 'Fire the <strong>old kiln</strong> slowly, then wait.'
it.each([
  ['Fire the old kiln, then wait.', 'Fire the <strong>old kiln,</strong> then wait.'],
  ['Fire the old kiln slowly, then wait.', bold],
  ['Fire the old kiln slowly,', 'Fire the <strong>old kiln</strong> slowly,'],
  [
    'Then fire the old kiln slowly, then wait. Done.',
    'Then fire the <strong>old kiln</strong> slowly, then wait. Done.',
  ],
  ['Fire the old kiln very slowly, then wait.', 'Fire the <strong>old kiln</strong> very slowly, then wait.'],
  ['Fire slowly, then wait.', 'Fire slowly, then wait.'],
])('puts "%s" in the place of a paragraph, and keeps the looks of what stays', (next, written) => {
  editor = openText(`<p>${bold}</p><p>Rest</p>`, { element: document.createElement('div') })
  const { doc } = editor.state
  editor.view.dispatch(
    rewritePassage(editor.state, { from: 2, to: 2 + (doc.firstChild?.firstChild?.content.size ?? 0) }, next),
  )
  expect(writeText(editor.state.doc)).toBe(`<section><p>${written}</p><p>Rest</p></section>`)
})

it('puts more lines and fewer lines in the place of some', () => {
  editor = openText('<p>Clay</p><p>Glaze</p>', { element: document.createElement('div') })
  const all = () => ({ from: 2, to: (editor?.state.doc.content.size ?? 0) - 2 })
  editor.view.dispatch(rewritePassage(editor.state, all(), 'Clay\n\nSlip\nGlaze'))
  expect(writeText(editor.state.doc)).toBe('<section><p>Clay</p><p>Slip</p><p>Glaze</p></section>')
})

it('sets off the words that an answer sets off', () => {
  editor = openText('<p>Clay</p>', { element: document.createElement('div') })
  editor.view.dispatch(insertBelow(editor.state, { from: 2, to: 6 }, 'Fire **slowly**\nThen <wait>'))
  expect(writeText(editor.state.doc)).toBe(
    '<section><p>Clay</p><p>Fire <strong>slowly</strong></p><p>Then &lt;wait&gt;</p></section>',
  )
})
