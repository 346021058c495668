import type { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { dressText, HeldLook, holdLook } from './heldLook'

let editor: Editor
afterEach(() => editor.destroy())

const brand = { heading: 'Fraunces', body: 'Work Sans', accent: '#33483f' }

function open(text: string) {
  editor = openText(text, { element: document.createElement('div'), extensions: [HeldLook] })
}
const styles = () =>
  Array.from(
    new DOMParser().parseFromString(writeText(editor.state.doc), 'text/html').querySelectorAll('h1, p'),
    (line) =>
      Array.from(line.querySelectorAll<HTMLElement>('span, mark'), ({ localName, style }) =>
        [localName, style.fontFamily.split(',')[0]?.replaceAll(/['"]/g, ''), style.fontSize, style.color]
          .join(' ')
          .trim(),
      ).join(' | '),
  )

it('refuses other fonts and colours, whoever asks, and keeps all else', () => {
  open('<h1>News</h1><p>Plain words</p>')
  holdLook(editor, ['font', 'size', 'color'], brand)
  editor.commands.selectAll()
  const before = writeText(editor.state.doc)
  for (const change of [
    () => editor.commands.setColor('#ff0000'),
    () => editor.commands.setFontSize('40pt'),
    () => editor.commands.setHighlight({ color: '#ff0000' }),
  ]) {
    change()
    expect(writeText(editor.state.doc)).toBe(before)
  }
  editor.commands.toggleBold()
  expect(writeText(editor.state.doc)).toContain('<strong>')
})

it('dresses what is pasted and typed like the rest', () => {
  open('<h1>News</h1><p>Plain</p>')
  holdLook(editor, ['font', 'size', 'color'], brand)
  editor.commands.insertContentAt(editor.state.doc.content.size - 2, [
    { type: 'text', text: ' loud', marks: [{ type: 'textStyle', attrs: { color: '#ff0000', fontSize: '40pt' } }] },
    { type: 'text', text: ' marked', marks: [{ type: 'highlight', attrs: { color: '#ff0000' } }] },
  ])
  expect(styles()[1]).toBe('span Work Sans')
})

it('fixes only what the template says, and begins with the brand without fixing it', () => {
  open('<h1>News</h1><p>Plain</p>')
  holdLook(editor, ['color'], brand)
  editor.commands.insertContentAt(editor.state.doc.content.size - 2, {
    type: 'text',
    text: ' large',
    marks: [{ type: 'textStyle', attrs: { color: '#ff0000', fontSize: '40pt' } }],
  })
  expect(styles()[1]).toBe('span  40pt')
  holdLook(editor, [], undefined)
  const { tr } = editor.state
  dressText(tr, 0, tr.doc.content.size, brand, ['font', 'size', 'color'])
  editor.view.dispatch(tr)
  expect(styles()[0]).toMatch(/^span Fraunces {2}(#33483f|rgb\(51, 72, 63\))$/)
  editor.commands.selectAll()
  editor.commands.setColor('#ff0000')
  expect(styles().join(' ')).toMatch(/#ff0000|rgb\(255, 0, 0\)/)
})
