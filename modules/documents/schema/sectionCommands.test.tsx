import { expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { insertPageBreak } from './sectionCommands'

const table = '<table><tbody><tr><td><p>Total</p></td></tr></tbody></table>'

it.each([
  ['between two lines', '<p>One</p><p>Two</p>', 'One', ['paragraph', 'horizontalRule', 'paragraph']],
  [
    'behind the table in which somebody writes',
    `<p>One</p>${table}`,
    'Total',
    ['paragraph', 'table', 'horizontalRule', 'paragraph'],
  ],
  [
    'before what follows a table',
    `<p>One</p>${table}<p>Two</p>`,
    'Total',
    ['paragraph', 'table', 'horizontalRule', 'paragraph'],
  ],
])('a page begins %s, where one goes on writing', (_, text, line, parts) => {
  const editor = openText(`<section>${text}</section>`, { element: document.createElement('div') })
  editor.state.doc.descendants((node, place) => {
    if (node.isText && node.text === line) editor.commands.setTextSelection(place + line.length)
  })
  insertPageBreak(editor)
  editor.view.dispatch(editor.state.tr.insertText('!'))
  const blocks = editor.state.doc.child(0).children
  expect(blocks.map(({ type }) => type.name)).toEqual(parts)
  expect(blocks[parts.indexOf('horizontalRule') + 1]?.textContent).toMatch(/^!/)
  editor.destroy()
})
