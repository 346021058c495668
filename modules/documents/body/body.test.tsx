import type { Editor } from '@tiptap/core'
import { afterEach, expect, it, vi } from 'vitest'
import { allowFilling } from '~/modules/documents/schema/formFields'
import { moveItems, splitItem } from '~/modules/documents/schema/listCommands'
import { drawAt, drawRest, mountBeginning } from '~/modules/documents/schema/sectionView'
import { insertSectionBreak } from '~/modules/documents/schema/sectionCommands'
import { documentBlocks } from '~/modules/documents/services/documentBlocks'
import { normalizeDocumentTree, spaceAdjacentBlocks } from './normalizeTree'
import { openText, safeSetContent } from './openText'
import { countWordsOf, firstLineOf, writeText } from './writeText'

let editor: Editor
afterEach(() => editor.destroy())

function open(text: string) {
  editor = openText(text, { element: document.createElement('div') })
}
const plain = () => writeText(editor.state.doc).replaceAll(/ data-block-id="\w+"/g, '')
/** Puts the caret behind these words. */
function after(words: string) {
  editor.state.doc.descendants((node, at) => {
    const found = node.isText ? (node.text?.indexOf(words) ?? -1) : -1
    if (found >= 0) editor.commands.setTextSelection(at + found + words.length)
  })
}
const press = (key: string) =>
  editor.view.someProp('handleKeyDown', (handle) => handle(editor.view, new KeyboardEvent('keydown', { key })))

it.each([
  ['plain text', 'Cone 6 & up', '<section><p>Cone 6 &amp; up</p></section>'],
  ['nothing', '', '<section><p></p></section>'],
  [
    'its own markup',
    '<section data-orientation="landscape"><h1>Glazes</h1><p data-indent="1" style="padding-inline-start: 0.5in;">Pine</p></section>',
    '<section data-orientation="landscape"><h1>Glazes</h1><p data-indent="1" style="padding-inline-start: 0.5in;">Pine</p></section>',
  ],
  [
    'lists within lists',
    '<ul><li>Clay<ol><li>Sieve</li></ol></li><li>Fire</li></ul>',
    /^<section><ul data-list-levels="[^>]+><li><p>Clay<\/p><\/li><li data-list-level="1"><p>Sieve<\/p><\/li><li><p>Fire<\/p>/,
  ],
  [
    'links that run something',
    '<p><a href="javascript:alert(1)" onclick="alert(1)">Glaze</a></p>',
    '<section><p>Glaze</p></section>',
  ],
])('reads and writes %s', (_, stored, written) => {
  open(stored)
  if (written instanceof RegExp) expect(plain()).toMatch(written)
  else expect(plain()).toBe(written)
  const once = writeText(editor.state.doc)
  safeSetContent(editor, once)
  expect(writeText(editor.state.doc)).toBe(once)
})

it('names a letter by a line that says the same to everybody', () => {
  const field = '<span data-merge="field" data-name="name">Name</span>'
  open(`<section><p>Dear ${field},</p><p>Our kiln is open.</p></section>`)
  expect(firstLineOf(editor.state.doc)).toBe('Our kiln is open.')
  open(`<section><p>Dear ${field},</p></section>`)
  expect(firstLineOf(editor.state.doc)).toBe('Letter')
})

it('holds a long text in pieces that nobody notices', () => {
  const text = `<section>${Array.from({ length: 700 }, (_, line) => `<p>Line ${line}</p>`).join('')}</section>`
  open(text)
  const { doc } = editor.state
  expect(doc.children.map(({ childCount, attrs }) => [childCount, attrs.continues])).toEqual([
    [234, false],
    [234, true],
    [232, true],
  ])
  expect([writeText(doc), countWordsOf(doc), firstLineOf(doc)]).toEqual([text, 1400, 'Line 0'])

  after('Line 233')
  expect(press('Delete')).toBe(true)
  expect(plain()).toContain('<p>Line 233Line 234</p><p>Line 235</p>')
  editor.commands.undo()
  editor.commands.setTextSelection(editor.state.doc.child(0).nodeSize + 2)
  expect(press('Backspace')).toBe(true)
  expect(plain()).toContain('<p>Line 233Line 234</p><p>Line 235</p>')
})

it('shows the beginning of a long text first, and has all of it for whoever reads or changes it meanwhile', () => {
  const lines = Array.from({ length: 700 }, (_, line) => `Line ${line} of what is to be known about kilns.`)
  const text = `<section>${lines.map((line) => `<p>${line}</p>`).join('')}</section>`
  editor = openText(text)
  const place = document.createElement('div')
  const leave = mountBeginning(editor, place)
  const shown = () => Array.from(place.querySelectorAll('p'), (line) => line.textContent)
  expect(shown()).toEqual(lines.slice(0, shown().length))
  expect(shown().length).toBeLessThan(500)
  expect(writeText(editor.state.doc)).toBe(text)

  after('Line 0')
  editor.commands.insertContent('!')
  after('Line 699')
  editor.commands.insertContent('!')
  const changed = lines.map((line) => line.replace(/^(Line (0|699)) /, '$1! '))
  expect(writeText(editor.state.doc)).toBe(`<section>${changed.map((line) => `<p>${line}</p>`).join('')}</section>`)
  drawRest(editor)
  expect(shown()).toEqual(changed)
  leave()
  editor.mount(place)
  expect(shown()).toEqual(changed)
})

it('shows a change of a long text first where somebody looks', () => {
  let look: IntersectionObserverCallback = () => {}
  const watcher = { observe: () => {}, disconnect: () => {} } as unknown as IntersectionObserver
  vi.stubGlobal('IntersectionObserver', function Watcher(told: IntersectionObserverCallback) {
    look = told
    return watcher
  })
  const tell = (target: Element, isIntersecting: boolean) =>
    look([{ target, isIntersecting } as IntersectionObserverEntry], watcher)
  editor = openText(`<section>${Array.from({ length: 900 }, (_, line) => `<p>Line ${line}</p>`).join('')}</section>`)
  const place = document.createElement('div')
  const leave = mountBeginning(editor, place)
  drawRest(editor)
  const pieces = () => Array.from(place.querySelectorAll('section'))
  const boldIn = () => pieces().map((piece) => piece.querySelectorAll('strong').length)
  for (const [index, piece] of pieces().entries()) {
    piece.style.containIntrinsicBlockSize = `${1000 + index}px`
    tell(piece, index === 0)
  }
  const all = [225, 225, 225, 225]

  editor.chain().selectAll().toggleBold().run()
  expect(boldIn()).toEqual([225, 0, 0, 0])
  expect(pieces()[2]?.textContent).toContain('Line 460')
  expect(writeText(editor.state.doc).match(/<strong>/g)).toHaveLength(900)
  // Somebody scrolls there before its turn.
  tell(pieces()[2]!, true)
  expect(boldIn()).toEqual([225, 0, 225, 0])
  drawAt(editor, editor.state.doc.content.size - 3)
  expect(boldIn()).toEqual([225, 0, 225, 225])
  editor.commands.insertContentAt(editor.state.doc.child(0).nodeSize + 2, 'New ')
  drawRest(editor)
  expect(boldIn()).toEqual(all)
  expect(pieces()[1]?.textContent).toMatch(/^New Line 225Line 226/)
  expect(pieces()[1]?.style.containIntrinsicBlockSize).toBe('1001px')

  editor.commands.undo()
  editor.commands.undo()
  drawRest(editor)
  expect(boldIn()).toEqual([0, 0, 0, 0])
  leave()
  vi.unstubAllGlobals()
})

it.each([
  ['before a line', 'One', 1, 'One | Two, Three'],
  ['within a line', 'Tw', 0, 'One, Tw | o, Three'],
  ['behind the last line', 'Three', 0, 'One, Two, Three | '],
])('begins a section %s and leaves no empty one behind', (_, words, lines, text) => {
  open('<p>One</p><p>Two</p><p>Three</p>')
  after(words)
  editor.commands.setTextSelection(editor.state.selection.from + 2 * lines)
  insertSectionBreak(editor)
  const sections = editor.state.doc.children.map((section) => section.children.map((line) => line.textContent))
  expect(sections.map((section) => section.join(', ')).join(' | ')).toBe(text)
})

it('moves the items of a list, and ends it on an empty one', () => {
  open('<ol><li>Clay</li><li>Glaze</li></ol><p>Fire</p>')
  after('Glaze')
  moveItems(editor, 1)
  splitItem(editor)
  expect(plain()).toContain('<li data-list-level="1"><p>Glaze</p></li><li data-list-level="1"><p></p></li></ol>')
  splitItem(editor)
  splitItem(editor)
  expect(plain()).toBe(
    '<section><ol><li><p>Clay</p></li><li data-list-level="1"><p>Glaze</p></li></ol><p></p><p>Fire</p></section>',
  )
})

it.each([
  ['paragraph', '-', 'bulletList'],
  ['paragraph', '3.', 'orderedList'],
  ['heading', '1.', undefined],
  ['taskItem', '-', undefined],
])('makes a list of a %s that begins with "%s"', (around, sign, list) => {
  const line = {
    paragraph: '<p>Z</p>',
    heading: '<h1>Z</h1>',
    taskItem: '<ul data-type="taskList"><li data-type="taskItem">Z</li></ul>',
  }[around]
  open(`<p>Kiln</p>${line}`)
  after('Z')
  const { from } = editor.state.selection
  editor.view.dispatch(editor.state.tr.insertText(sign, from - 1, from))
  const end = editor.state.selection.from
  const isTaken = editor.view.someProp('handleTextInput', (handle) =>
    handle(editor.view, end, end, ' ', () => editor.state.tr),
  )
  expect(isTaken ?? false).toBe(list !== undefined)
  expect(editor.state.selection.$from.node(2).type.name).toBe(
    list ?? { heading: 'heading', taskItem: 'taskList' }[around],
  )
  expect(editor.state.selection.$from.node(2).attrs.start ?? 1).toBe(sign === '3.' ? 3 : 1)
})

it('takes a text apart into blocks, and puts it together from them', () => {
  const text =
    '<section><h2 style="text-align: center;">Glazes</h2><p data-indent="1" style="padding-inline-start: 0.5in;">Cone <strong>6</strong>, ' +
    '<span style="font-size: 14pt; color: red;">hot</span></p>' +
    '<ol data-list-scheme="legal" class="list-scheme-legal"><li><p>Sieve</p></li><li data-list-level="1"><p>Twice</p></li></ol>' +
    '<ul data-type="taskList"><li data-checked="true" data-type="taskItem"><p>Clay</p></li></ul>' +
    '<table><tbody><tr><th colspan="2"><p>Ash</p></th></tr></tbody></table><p></p></section>'
  open(text)
  const before = plain()
  const blocks = documentBlocks(editor.getJSON())
  expect(blocks.slice(2, 4)).toMatchObject([
    { type: 'orderedList', items: [{ text: 'Sieve' }, { text: 'Twice', level: 1 }] },
    { type: 'taskList', items: [{ text: 'Clay', checked: true }] },
  ])
  editor.destroy()
  open(JSON.stringify(blocks))
  expect(plain()).toBe(before)
})

it('keeps numbers and ticks of the lists within older lists', () => {
  const items = [{ text: 'Clay', children: [{ text: 'Sieve' }], childrenType: 'orderedList' }]
  open(JSON.stringify([{ type: 'bulletList', items }]))
  expect(plain()).toMatch(/data-list-levels="[^"]*disc[^"]*lower-alpha/)
})

it('gives blocks names that stay theirs', () => {
  open('<h2 data-block-id="one">Clay</h2><h2 data-block-id="one">Glaze</h2><h2>Fire</h2>')
  const ids = editor.state.doc.firstChild?.children.map(({ attrs }) => attrs.blockId)
  expect(ids?.[0]).toBe('one')
  expect(new Set(ids).size).toBe(3)
  editor.chain().setTextSelection(4).splitBlock().run()
  const parted = editor.state.doc.firstChild?.children.map(({ attrs }) => attrs.blockId)
  expect(parted).toEqual(['one', expect.any(String), ids?.[1], ids?.[2]])
  expect(new Set(parted).size).toBe(4)
})

it('undoes nothing where nothing is left to redo, with Caps Lock on', () => {
  open('<p>Clay</p>')
  editor.commands.insertContentAt(6, ' and glaze')
  const keys = { key: 'z', keyCode: 90, ctrlKey: true, shiftKey: true, cancelable: true, bubbles: true }
  editor.view.dom.dispatchEvent(new KeyboardEvent('keydown', keys))
  expect(plain()).toContain('Clay and glaze')
})

it('leaves room to write beside tables and pictures', () => {
  const [table, line] = [{ type: 'table' }, { type: 'paragraph' }]
  const doc = (...content: object[]) => ({ type: 'doc', content })
  const section = (...content: object[]) => ({ type: 'section', content })
  const crowded = doc(section(table, table), section(table))
  expect(spaceAdjacentBlocks(crowded)).toEqual(doc(section(line, table, line, table), section(line, table)))
  const roomy = doc(section(line, table, line))
  expect(normalizeDocumentTree(roomy)).toBe(roomy)
  expect(normalizeDocumentTree(doc())).toMatchObject(doc(section(line)))
})

it('fills in the fields of a form, and leaves the text around them alone', () => {
  const text =
    '<section><p>Fired <span data-form-field="checkbox">☐</span> on <span data-form-field="date"></span></p></section>'
  open(text)
  allowFilling(editor, true)
  editor.setEditable(false)
  const [box, day] = editor.view.dom.querySelectorAll('input')
  if (box) box.checked = true
  if (day) day.value = '2027-03-01'
  for (const field of [box, day]) field?.dispatchEvent(new Event('change'))
  expect(writeText(editor.state.doc)).toMatch(/data-checked="true"[^>]*>☑<.*data-value="2027-03-01"/)
  editor.commands.undo()
  editor.commands.undo()
  expect(writeText(editor.state.doc)).toBe(text)
})

it('begins lists and tables at the side from which they are read, also while their first word is typed', () => {
  open(
    '<ul><li>Clay</li></ul><ul><li>24 ساعة</li></ul><table><tbody><tr><td>שם</td></tr></tbody></table><ol><li></li></ol>',
  )
  const sides = () =>
    Array.from(editor.view.dom.querySelectorAll('ul, ol, table'), (block) =>
      block.closest('[dir]')?.getAttribute('dir'),
    )
  expect(sides()).toEqual([undefined, 'rtl', 'rtl', undefined])
  editor.commands.insertContentAt(editor.state.doc.content.size - 4, 'اسم')
  expect(sides().at(-1)).toBe('rtl')
})
