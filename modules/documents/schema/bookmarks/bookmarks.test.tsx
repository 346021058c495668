import { expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { bookmarksOf, deleteBookmark, goToBookmark, setBookmark } from './bookmarks'

it('names a place once, keeps it with the text, and takes the name away', () => {
  const open = (text: string) => openText(text, { element: document.createElement('div') })
  const editor = open('<p>Clay</p><p>Kiln</p>')
  for (const [position, name] of [
    [2, 'Start'],
    [11, 'Start'],
    [2, 'Clay'],
  ] as const) {
    editor.commands.setTextSelection(position)
    setBookmark(editor, name)
  }
  const again = open(writeText(editor.state.doc))
  expect(bookmarksOf(again.state.doc)).toEqual([
    { name: 'Clay', position: 2 },
    { name: 'Start', position: 11 },
  ])
  expect([goToBookmark(again, 'Start'), again.state.selection.from]).toEqual([true, 11])
  expect([deleteBookmark(again, 'Start'), deleteBookmark(again, 'Start')]).toEqual([true, false])
  expect(goToBookmark(again, 'Start')).toBe(false)
  for (const one of [editor, again]) one.destroy()
})
