import { expect, it } from 'vitest'
import { copiedCells, withTexts } from './lines'

it('takes copied cells from a place on, with as many lines as they need', () => {
  const texts = copiedCells('Plate\t"48 ""net"""\nBowl\t24.50\n') ?? []
  const write = (text: string, cell?: { text: string; isBold?: boolean }) => ({ ...cell, text })
  const rows = [[{ text: 'Prices' }, { text: 'x', isBold: true }]]
  expect(withTexts(rows, texts, { row: 0, column: 1 }, write)).toEqual([
    [{ text: 'Prices' }, { text: 'Plate', isBold: true }, { text: '48 "net"' }],
    [{ text: '' }, { text: 'Bowl' }, { text: '24.50' }],
  ])
  expect(copiedCells('One line\n')).toBeUndefined()
})
