import { expect, it } from 'vitest'
import type { TableConfig } from '~/shared/drawing/page/element'
import {
  applyTableStyle,
  applyTableStylePreset,
  brandTableStyle,
  paintTable,
  tableStylePresets,
  withHeader,
} from './tableStyles'

const table: TableConfig = {
  cells: [
    [{ text: 'a' }, { text: 'b' }],
    [{ text: 'c' }, { text: 'd', backgroundColor: '#ffd166' }],
  ],
  headerRow: true,
  headerColumn: true,
}

it('styles the headers, the corner as part of the row, and leaves other cells as they are', () => {
  const { headerRowStyle, headerColumnStyle } = tableStylePresets.ink ?? {}
  const { cells } = applyTableStylePreset(table, 'ink')
  expect(cells[0]?.[0]).toMatchObject({ text: 'a', ...headerRowStyle })
  expect(cells[1]?.[0]).toMatchObject({ text: 'c', ...headerColumnStyle })
  expect(cells[1]?.[1]).toEqual({ text: 'd', backgroundColor: '#ffd166' })
  expect(applyTableStylePreset(table, 'unknown')).toBe(table)
})

it('gives back the look of a header with it, except for the corner of the other one', () => {
  const { cells } = withHeader(applyTableStylePreset(table, 'ink'), 'headerRow', false)
  expect(cells[0]?.[1]).toEqual({ text: 'b' })
  expect(cells[0]?.[0]?.backgroundColor).toBeUndefined()
  expect(cells[1]?.[0]).toMatchObject(tableStylePresets.ink?.headerColumnStyle ?? {})
})

it('keeps a colour of its own when headers change, and takes it away with them', () => {
  const painted = paintTable(applyTableStylePreset({ ...table, headerColumn: false }, 'ink'), 'header', '#ecdcc6')
  const look = { backgroundColor: '#ecdcc6', textColor: '#121a2b' }
  expect(withHeader(painted, 'headerColumn', true).cells[0]?.[1]).toMatchObject(look)
  expect(withHeader(painted, 'headerRow', false).cells[0]?.[1]).toEqual({ text: 'b' })
  expect(applyTableStylePreset(paintTable(painted, 'lines', '#33483f'), 'lines')).toMatchObject({
    borderColor: '#cbd5e1',
    outerBorderColor: undefined,
  })
})

it('keeps the colours that it took of the brand, and leads with one that is seen on the page', () => {
  const style = brandTableStyle(['#14171f', '#b9563a'], '#14171f')!
  expect(style.headerRowStyle).toMatchObject({ backgroundColor: '#b9563a', textColor: '#ffffff' })
  const plain = applyTableStyle({ ...table, headerColumn: false }, 'brand', style)
  expect(withHeader(plain, 'headerColumn', true).cells[1]?.[0]).toMatchObject(style.headerColumnStyle!)
  expect(brandTableStyle([])).toBeUndefined()
})
