import type { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { finderOf } from '~/modules/documents/schema/findNodes'
import { captionInsertRange } from './captionPlace'
import { nextCaptionNumberText, planCaptions, usualNumbering } from './captionPlan'
import { collectTocEntries, tocEntryPosition } from './contents'
import { readReferences } from './documentReferences'
import { refreshCaptionsAndReferences } from './refreshReferences'

let editor: Editor
afterEach(() => editor.destroy())

function open(text: string) {
  editor = openText(text, { element: document.createElement('div') })
  return editor.state.doc
}
const caption = (id: string, words = `: ${id}`, label = 'Figure') =>
  `<p data-type="caption" data-caption-id="${id}" data-label="${label}"><span class="doc-caption-text">${words}</span></p>`
const reference = (id: string, kind: string, format: string) =>
  `<p><span data-type="cross-reference" data-target-id="${id}" data-target-kind="${kind}" data-ref-format="${format}">then</span></p>`
const byChapter = readReferences({ captionNumbering: { Figure: { includeChapter: true, chapterLevel: 1 } } })
const plain = readReferences({})

it('numbers each kind of caption for itself, and anew in each chapter where that is wanted', () => {
  const doc = open(
    `${caption('z')}<h1>A</h1>${caption('a')}<h2>A.1</h2>${caption('t', '', 'Table')}${caption('b')}<h1>B</h1>${caption('c')}`,
  )
  const numbers = (settings: typeof plain) => planCaptions(doc, settings).map(({ fieldText }) => fieldText)
  expect(numbers(plain)).toEqual(['Figure 1', 'Figure 2', 'Table 1', 'Figure 3', 'Figure 4'])
  expect(numbers(byChapter)).toEqual(['Figure 1', 'Figure 1.1', 'Table 1', 'Figure 1.2', 'Figure 2.1'])
  const [, second] = planCaptions(doc, plain)
  expect(nextCaptionNumberText(doc, plain, 'Figure', second?.pos ?? 0)).toBe('2')
  expect(nextCaptionNumberText(doc, byChapter, 'Figure', doc.content.size)).toBe('2.2')
  const roman = { ...plain, captionNumbering: { Figure: { ...usualNumbering, format: 'I' } } }
  expect(numbers(roman)[3]).toBe('Figure III')
})

it('keeps numbers, references and tables of figures current, and the last words of what led to something deleted', () => {
  open(
    [
      reference('b', 'caption', 'labelNumber'),
      reference('b', 'caption', 'aboveBelow'),
      caption('a'),
      caption('b'),
      reference('b', 'caption', 'full'),
      reference('b', 'caption', 'aboveBelow'),
      reference('gone', 'caption', 'full'),
      reference('b', 'caption', 'page'),
      reference('h', 'heading', 'headingNumber'),
      '<div data-type="table-of-figures" data-label="Figure"></div>',
      '<h1>One</h1><h2 data-block-id="h">Deep</h2>',
    ].join(''),
  )
  const { tr } = editor.state
  expect(refreshCaptionsAndReferences(tr, plain, { measurePages: false })).toBe(true)
  editor.view.dispatch(tr)
  const words = finderOf('crossReference')(editor.state.doc).map(({ node }) => node.attrs.text)
  expect(words).toEqual(['Figure 2', 'below', 'Figure 2: b', 'above', 'then', 'then', '1.1'])
  const [table] = finderOf('tableOfFigures')(editor.state.doc)
  expect(table?.node.attrs.entries.map(({ text }: { text: string }) => text)).toEqual(['Figure 1: a', 'Figure 2: b'])
  expect(refreshCaptionsAndReferences(editor.state.tr, plain, { measurePages: false })).toBe(false)

  const written = writeText(editor.state.doc)
  editor.destroy()
  editor = openText(written)
  expect(writeText(editor.state.doc)).toBe(written)
})

it('gives a copied caption a name of its own', () => {
  open(caption('a') + caption('a'))
  const { tr } = editor.state
  refreshCaptionsAndReferences(tr, plain, { measurePages: false })
  const [first, second] = planCaptions(tr.doc, plain)
  expect(first?.captionId).toBe('a')
  expect(second?.captionId).not.toBe('a')
})

it('lists headings with their pages, keeps a page that is not known, and leads to the right one of two', () => {
  const doc = open('<h1>Firing</h1><h2>Slowly</h2><h4>Deep</h4><h1></h1><h1>Firing</h1>')
  const pages = [3, 0, 0, 7]
  const entries = collectTocEntries(doc, () => pages.shift() ?? 0, 3, [
    { text: 'Slowly', level: 2, page: 5, headingId: null },
  ])
  expect(entries.map(({ text, level, page }) => [text, level, page])).toEqual([
    ['Firing', 1, 3],
    ['Slowly', 2, 5],
    // No page yet.
    ['Firing', 1, 0],
  ])
  const withoutNames = entries.map((entry) => ({ ...entry, headingId: null }))
  for (const list of [entries, withoutNames])
    expect(doc.resolve(tocEntryPosition(doc, list, 2, 3) ?? 0).start()).toBe(doc.content.size - 8)
  expect(tocEntryPosition(doc, entries, 9, 3)).toBeUndefined()
})

it('puts a caption beside the table around the caret, and otherwise beside the whole list', () => {
  open('<p>a</p><table><tbody><tr><td><p>b</p></td></tr></tbody></table><ul><li><p>c</p></li></ul>')
  const { doc } = editor.state
  const ranges = ['b', 'c'].map((words) => {
    doc.descendants((node, at) => {
      if (node.text === words) editor.commands.setTextSelection(at)
    })
    const { before, after } = captionInsertRange(editor.state)
    return [doc.nodeAt(before)?.type.name, after - before === doc.nodeAt(before)?.nodeSize]
  })
  expect(ranges).toEqual([
    ['table', true],
    ['bulletList', true],
  ])
})
