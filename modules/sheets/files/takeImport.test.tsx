/*
 * Checks the sizes that bookOf works out: columns as wide as a long date or a large number below
 * the first rows, and rows as high as their lines.
 */
import { expect, it } from 'vitest'
import { bookOf } from './takeImport'

it('makes room for days, large numbers far down and several lines', () => {
  const date = { numberFormat: 'date', dateFormat: 'DDDD D MMMM YYYY' } as const
  const cells = {
    A2: { value: 46237, format: date },
    B2: { value: 'Glaze\nand clay\nfrom Bergen' },
    C2: { value: 5 },
    C900: { value: 123_456_789_012 },
  }
  const found = { name: 'Firings', cells, rowCount: 900, columnCount: 3, colWidths: {}, rowHeights: {} }
  const customs = { locale: 'en', currency: 'NOK' }
  const [sheet] = bookOf([found], 'Sheet 1', customs).sheets
  const { 0: day = 0, 2: number = 0 } = sheet?.colWidths ?? {}
  expect(day).toBeGreaterThan(150)
  expect(number).toBeGreaterThan(90)
  expect(sheet?.rowHeights[1]).toBeGreaterThan(48)
  // Widths of the file stay, unless a number would not fit.
  const [own] = bookOf([{ ...found, colWidths: { 0: 40, 1: 30 } }], 'Sheet 1', customs).sheets
  // The date is a number, so its column grows from 40; the text beside it leaves 30 as it is.
  expect(own?.colWidths).toMatchObject({ 0: day, 1: 30 })
})
