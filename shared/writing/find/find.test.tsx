import { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { textKit } from '~/shared/writing/editor/textKit'
import { replaceAllMatches, replaceCurrentMatch, searchOf, searchText } from './findInText'

let editor: Editor
afterEach(() => editor.destroy())

function write(content: string): void {
  editor = new Editor({ element: document.createElement('div'), extensions: textKit(), content, injectCSS: false })
}
const places = () => searchOf(editor.state)?.matches.map(({ from, to }) => editor.state.doc.textBetween(from, to))

it.each([
  [{ query: 'glaze' }, ['Glaze', 'glaze', 'glaze']],
  [{ query: 'glaze', matchCase: true }, ['glaze', 'glaze']],
  [{ query: 'glaze', wholeWords: true }, ['Glaze', 'glaze']],
  [{ query: 'a.b' }, []],
  [{ query: '' }, undefined],
])('finds %o', (rules, found) => {
  write('<p>Glaze the <b>gl</b>aze</p><p>aXb glazes</p>')
  searchText(editor, rules)
  expect(places()).toEqual(found)
})

it('lets new words look as the old ones did, and goes on to the next match', () => {
  write('<p><b>glaze</b> and <a href="https://halden.example">glaze</a> and glaze</p>')
  searchText(editor, { query: 'glaze' })
  replaceCurrentMatch(editor, 'glaze coat')
  expect(editor.getHTML()).toContain('<strong>glaze coat</strong> and <a')
  expect(searchOf(editor.state)).toMatchObject({ current: 1 })
  replaceCurrentMatch(editor, 'enamel')
  expect(editor.getHTML()).toMatch(/<a [^>]*>enamel<\/a> and glaze/)
})

it('replaces all in one step of undo', () => {
  write('<p>glaze</p><p>glaze, glaze</p>')
  searchText(editor, { query: 'glaze' })
  expect(replaceAllMatches(editor, 'enamel')).toBe(3)
  expect(editor.getText()).toBe('enamel\n\nenamel, enamel')
  editor.commands.undo()
  expect(editor.getText()).toBe('glaze\n\nglaze, glaze')
})

it('scrolls to what was found while somebody types beside the text', async () => {
  write('<p>The shop opens.</p><p>The kiln is hot.</p>')
  const shown: (string | null)[] = []
  Element.prototype.scrollIntoView = function show() {
    shown.push(this.textContent)
  }
  searchText(editor, { query: 'kiln', matchCase: false, wholeWords: false })
  await expect.poll(() => shown).toEqual(['kiln'])
})
