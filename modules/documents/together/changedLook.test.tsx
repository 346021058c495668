import type { ChainedCommands } from '@tiptap/core'
import { Transform } from '@tiptap/pm/transform'
import { expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { changedLook } from './changedLook'

it.each<[string, boolean, (chain: ChainedCommands) => ChainedCommands]>([
  ['bold', true, (chain) => chain.selectAll().toggleBold()],
  ['headings', true, (chain) => chain.selectAll().setNode('heading', { level: 2 })],
  ['as many other letters', false, (chain) => chain.insertContentAt({ from: 2, to: 4 }, 'Oo')],
  ['a quote around it', false, (chain) => chain.selectAll().toggleBlockquote()],
  ['nothing', false, (chain) => chain.selectAll()],
])('tells a change of the look alone from all others: %s', (_, isLook, change) => {
  const editor = openText('<p>Fire <em>slowly</em></p><p>Wait</p>', { element: document.createElement('div') })
  const { tr, doc } = editor.state
  let seen: Transform = new Transform(doc)
  editor.on('transaction', ({ transaction }) => {
    if (transaction.docChanged) seen = transaction
  })
  change(editor.chain()).run()
  const range = changedLook(seen)
  expect(range !== undefined).toBe(isLook)
  if (range) expect(tr.doc.textBetween(range.from, range.to, ' ')).toBe('Fire slowly Wait')
  editor.destroy()
})
