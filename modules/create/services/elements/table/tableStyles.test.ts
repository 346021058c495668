import { expect, it } from 'vitest'
import type { TableConfig } from '~/modules/create/services/page/element'
import { applyTableStylePreset, tableStylePresets, withHeader } from './tableStyles'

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
