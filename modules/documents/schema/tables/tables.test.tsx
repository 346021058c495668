import type { Editor } from '@tiptap/core'
import { afterEach, expect, it } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { writeText } from '~/modules/documents/body/writeText'
import { placeInCells } from './cellLook'
import {
  distributeTableWidth,
  evenOutColumns,
  selectedGridColumn,
  setRowHeight,
  setSelectedColumnWidth,
  setTableColumnWidths,
} from './tableSizes'

let editor: Editor
afterEach(() => editor.destroy())

/** A table of these rows, each cell as "text", "text>2" over two columns or "text^2" over two rows; the caret is in "x". */
function open(...rows: string[]) {
  const cell = (written: string) => {
    const [text, columns] = written.split('>')
    const [name, height] = (text ?? '').split('^')
    return `<td colspan="${columns ?? 1}" rowspan="${height ?? 1}">${name}</td>`
  }
  const body = rows.map((row) => `<tr>${row.split(' ').map(cell).join('')}</tr>`).join('')
  editor = openText(`<p>Kiln</p><table>${body}</table>`, { element: document.createElement('div') })
  editor.state.doc.descendants((node, at) => {
    if (node.text === 'x') editor.commands.setTextSelection(at)
  })
}

/** The width of each cell, row by row. */
const widths = () => {
  const found: string[] = []
  editor.state.doc.descendants((node) => {
    if (node.type.name === 'tableRow') found.push(node.children.map(({ attrs }) => attrs.colwidth?.join('+')).join(' '))
  })
  return found
}

it('gives columns their widths, also below a cell that spans rows', () => {
  open('a^2 b c', 'x d')
  setTableColumnWidths(editor, [100, 100])
  expect(widths()).toEqual(['100 100 48', '100 48'])
  expect(selectedGridColumn(editor)).toBe(1)
  setSelectedColumnWidth(editor, 20)
  expect(widths()).toEqual(['100 48 48', '48 48'])
})

it('finds the column of a cell beside one that spans two', () => {
  open('a>2 x', 'b c d')
  expect(selectedGridColumn(editor)).toBe(2)
  setTableColumnWidths(editor, [60, 70, 80])
  setSelectedColumnWidth(editor, 90)
  expect(widths()).toEqual(['60+70 90', '60 70 90'])
})

it.each([
  [[100, 100, 200], 500, '125 125 250'],
  [[100, 100, 100], 100, '48 48 48'],
  [[100, 100, 100], 500, '166 167 167'],
])('spreads %j over %i', (before, total, after) => {
  open('x b c')
  setTableColumnWidths(editor, before)
  distributeTableWidth(editor, total)
  expect(widths()[0]?.split(' ').sort()).toEqual(after.split(' ').sort())
  evenOutColumns(editor)
  const even = (widths()[0] ?? '').split(' ').map(Number)
  expect(Math.max(...even) - Math.min(...even)).toBeLessThanOrEqual(1)
})

it('adds a row with Tab in the last cell', () => {
  open('a b', 'c x')
  const press = new KeyboardEvent('keydown', { key: 'Tab' })
  editor.view.someProp('handleKeyDown', (handle) => handle(editor.view, press))
  expect(widths()).toHaveLength(3)
  editor.commands.insertContent('next')
  expect(writeText(editor.state.doc)).toMatch(/next<\/p><\/td><td[^>]*><p><\/p><\/td><\/tr><\/tbody>/)
})

it('makes a row higher and centres a cell, and keeps both', () => {
  open('x b', 'c d')
  setRowHeight(editor, '1.2cm')
  placeInCells(editor, 'middle', 'center')
  const written = writeText(editor.state.doc)
  expect(written).toContain('<tr data-row-height="1.2cm" style="height: 1.2cm; --doc-row-h: 1.2cm;">')
  expect(written).toMatch(/<td[^>]*vertical-align: middle[^>]*><p style="text-align: center;">x/)
  editor.destroy()
  editor = openText(written)
  expect(writeText(editor.state.doc)).toBe(written)
})

it.each([
  ['data-row-height="32px" style="height: 9px"', '32px'],
  ['style="min-height: 32px"', '32px'],
  ['style="height: 0px"', null],
  ['data-row-height="auto"', null],
  ['data-row-height="1px; position: fixed"', null],
])('reads the height of a row with %s', (attributes, height) => {
  editor = openText(`<table><tr ${attributes}><td>Ash</td></tr></table>`)
  expect(editor.state.doc.child(0).child(1).child(0).attrs.rowHeight).toBe(height)
})
